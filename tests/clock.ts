import { beforeEach, vi } from 'vitest'

/** Starts each test at 5 in the morning, so that midnight never passes while it runs. */
function beginDay() {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 11, 31, 5), shouldAdvanceTime: true })
}

beginDay()
beforeEach(beginDay)
