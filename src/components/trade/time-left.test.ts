/*
 * Checks the countdown text in both modes, with and without minutes.
 */
import { expect, it } from 'vitest'
import { timeLeftText } from './time-left'

const MINUTE = 60_000
const HOUR = 60 * MINUTE

// The third column is the text without minutes and defaults to the second. Half a minute still
// shows as 剩1分钟, because minutes never go below 1.
it.each([
  [49 * HOUR, '剩2天1小时'],
  [61 * MINUTE, '剩1小时'],
  [40 * MINUTE, '剩40分钟', '剩0小时'],
  [MINUTE / 2, '剩1分钟', '剩0小时'],
  [0, '已截止'],
  [-HOUR, '已截止'],
])('shows %i ms before the end as %s', (left, text, inHours = text) => {
  const until = '2026-12-31 10:00:00'
  const now = new Date(until).getTime() - left
  expect([timeLeftText(until, now, true), timeLeftText(until, now)]).toEqual([text, inHours])
})

it.each([undefined, '长期'])('shows nothing for the end "%s"', (until) => {
  expect(timeLeftText(until, 0)).toBe('')
})
