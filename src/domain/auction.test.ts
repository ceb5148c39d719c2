/*
 * Each row runs an auction through `auctionTimes` and then `auctionStatusLine`, with both clock
 * readings fixed so that the expected countdown is exact.
 */
import { expect, it } from 'vitest'
import { auctionStatusLine, auctionTimes } from './auction'

const ANSWERED = new Date('2026/12/31 04:00:00').getTime()

// Elapsed time is rounded down: 2.9 s after loading, 107 s left become 105, or 00:01:45. Time to
// the start is rounded up: 599.5 s read 00:10:00.
it.each([
  { statusKey: 'running', remainSeconds: 90061, after: 0, line: '距结束 1天 01:01:01' },
  { statusKey: 'running', remainSeconds: 107, after: 2.9, line: '距结束 00:01:45' },
  { statusKey: 'running', remainSeconds: 107, after: 107, line: '已截止' },
  { statusKey: 'running', remainSeconds: 0, after: 0, line: '距结束 已结束' },
  { statusKey: 'pending', startTime: '2026-12-31T04:10:00', after: 0.5, line: '距开始 00:10:00' },
  { statusKey: 'pending', startTime: '2026-12-31 03:59:00', after: 0, line: '距开始 即将开拍' },
  { statusKey: 'pending', after: 0, line: '距开始 即将开拍' },
  { statusKey: 'deal', statusText: '已成交', after: 0, line: '已成交' },
  { statusKey: 'ended', startTime: '2026-12-30 05:30:00', after: 0, line: '05:30' },
])('shows "$line" for a $statusKey auction, $after s after it was loaded', ({ after, line, ...auction }) => {
  const times = auctionTimes(auction, ANSWERED, ANSWERED + after * 1000)
  expect(auctionStatusLine(auction, times)).toBe(line)
})
