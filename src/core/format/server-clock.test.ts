/*
 * Checks the offset between the two clocks under fake timers, which hold Date.now() still until a
 * test moves it. The offset lives in the module and outlasts a test, so each clock test first sets
 * it anew. Parsing date-times doesn't touch that offset.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { parseTimeMs, serverNow, syncServerClock } from './server-clock'

describe('the server clock', () => {
  const now = new Date(2026, 11, 31, 4, 30).getTime()

  beforeEach(() => {
    vi.useFakeTimers({ now })
  })
  afterEach(() => {
    vi.useRealTimers()
  })

  it('continues from the last time that the server sent, whatever the phone shows', () => {
    syncServerClock(now + 90_000)
    vi.advanceTimersByTime(1000)
    expect(serverNow()).toBe(now + 91_000)
    syncServerClock(String(now))
    expect(serverNow()).toBe(now)
  })

  it('is not changed by a slow answer that agrees with it', () => {
    syncServerClock(now + 3_600_000)
    const sentAt = Date.now()
    vi.advanceTimersByTime(4000)
    // Sent at 0 s and answered at 4 s, this time allows offsets from 3,596,500 to 3,600,500 ms.
    // The 3,600,000 already held lies between, so it stays.
    syncServerClock(now + 3_600_500, sentAt)
    expect(serverNow()).toBe(now + 3_604_000)
    // The clock is an hour off, so it is set. The back end is taken to have read `now` in the middle of the 4 s.
    syncServerClock(now, sentAt)
    expect(serverNow()).toBe(now + 2000)
  })

  it.each([0, -5, '', null, undefined, 'soon', Infinity])('ignores the invalid time %o', (time) => {
    syncServerClock(now + 60_000)
    syncServerClock(time)
    expect(serverNow()).toBe(now + 60_000)
  })
})

// The expected times are built from local parts, so the rows hold whatever zone the machine is in.
// NaN can be compared because toBe uses Object.is.
it.each([
  { time: '2026-12-31 04:30:00', ms: new Date(2026, 11, 31, 4, 30).getTime() },
  { time: ' 2026-12-31T04:30:07.123Z ', ms: new Date(2026, 11, 31, 4, 30, 7).getTime() },
  { time: '2026-12-31T04:30:07Z', ms: new Date(2026, 11, 31, 4, 30, 7).getTime() },
  { time: '2026-12-31T04:30:07+08:00', ms: new Date(2026, 11, 31, 4, 30, 7).getTime() },
  { time: '2026-12-31', ms: new Date(2026, 11, 31).getTime() },
  { time: 1_700_000_000_000, ms: 1_700_000_000_000 },
  { time: '', ms: NaN },
  { time: null, ms: NaN },
  { time: '面议', ms: NaN },
])('reads $time', ({ time, ms }) => {
  expect(parseTimeMs(time)).toBe(ms)
})
