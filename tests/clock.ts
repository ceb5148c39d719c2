import { beforeEach, vi } from 'vitest'

/** Each test begins in the morning: midnight never falls into one, nor between what it has reckoned and what it does. */
function beginDay() {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 11, 31, 5), shouldAdvanceTime: true })
}

beginDay()
beforeEach(beginDay)
