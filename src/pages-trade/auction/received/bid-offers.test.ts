/*
 * Checks the order of auctions in the picker, the tags of a bid, the count line, and the refresh
 * of an auction from its bids. The cases pass plain objects with just the fields that matter, and
 * nothing is loaded or rendered.
 */
import { expect, it } from 'vitest'
import type { AuctionRecord } from '@/api/auctions'
import { bidOffers, countText, sortForPicker, updateFromBids } from './bid-offers'

it('lists auctions that wait for a decision first, then those with bids', () => {
  // `later` has fewer bidders than `bidders` but comes first: beyond having some or none, the
  // number doesn't count, and the later start wins.
  const auctions = [
    { id: 'no bidders', bidStatus: 2, bidderCount: 0, startTime: '2026-12-31 09:00' },
    { id: 'bidders', bidStatus: 2, bidderCount: 2, startTime: '2026-12-31 08:00' },
    { id: 'later', bidStatus: 2, bidderCount: 1, startTime: '2026-12-31 10:00' },
    { id: 'over', bidStatus: 5 },
    { id: 'to decide', bidStatus: 3 },
  ]
  expect(sortForPicker(auctions).map(({ id }) => id)).toEqual(['to decide', 'later', 'bidders', 'no bidders', 'over'])
})

// In the last case, status 4 turns a bid that is still marked as leading into 未中标, which lists
// leave out.
it.each<[Partial<AuctionRecord>, cards: string, rows: string, bidStatus?: number]>([
  [{}, '未读 未中标', '未读'],
  [{ isRead: 1, isLeading: 1, triggeredDelay: 1 }, '当前领先 延时出价', '当前领先 延时'],
  [{ isRead: 1, isLeading: 1, isWinner: 1 }, '已中标', '已中标'],
  [{ isRead: 1, isRejected: 1 }, '未中标 已作废', '已作废'],
  [{ isRead: 1, isLeading: 1 }, '未中标', '', 4],
])('tags the bid %o with "%s" on a card, and "%s" in a list', (bid, cards, rows, bidStatus) => {
  const [offer] = bidOffers([{ id: 1, ...bid }], { id: 2, bidStatus }, 'tender', 'best')
  expect(offer!.tags.map(({ text }) => text).join(' ')).toBe(cards)
  // The default applies only to a missing `short`. An empty one stays empty and is filtered out,
  // which is how a list hides a tag that a card shows.
  const short = offer!.tags.map(({ text, short = text }) => short)
  expect(short.filter(Boolean).join(' ')).toBe(rows)
})

it('counts the bids, and says which side makes them', () => {
  expect(countText([{ id: 1 }], 'tender')).toBe('共 1 条供方出价 · 低者优')
  expect(countText([], 'auction')).toBe('共 0 条买家出价')
})

const BID = { id: 2, isLeading: 1, bidPrice: 3.24 }

// In the third case, price and end come from different bids: 3.24 from the leading one, 04:31:10
// from the other. The two times also differ in format, with a space or a T.
it.each<[bids: AuctionRecord[], now: object]>([
  [[], { currentPrice: 3.2, endTime: '2026-12-31 04:30:00' }],
  [[BID], { currentPrice: 3.24, endTime: '2026-12-31 04:30:00' }],
  [[{ id: 3, newEndTime: '2026-12-31T04:31:10' }, BID], { currentPrice: 3.24, endTime: '2026-12-31T04:31:10' }],
])('updates the auction from the bids %o to %o', (bids, now) => {
  const auction = { id: 1, bidStatus: 2, currentPrice: 3.2, endTime: '2026-12-31 04:30:00' }
  expect(updateFromBids(auction, bids)).toMatchObject(now)
})
