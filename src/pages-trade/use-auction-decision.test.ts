/*
 * Checks whether a bid can still be chosen, how bids are ranked, and which company is named as
 * leading.
 */
import { expect, it } from 'vitest'
import type { Auction, AuctionRecord } from '@/api/auctions'
import { canSelect, sortBestFirst, winnerCompany } from './use-auction-decision'

// With status 3, an empty winnerName still leaves the choice open. A winner's name or bid id
// closes it, as do the flags of the bid itself.
it.each<{ auction: Partial<Auction>; bid?: Partial<AuctionRecord>; can: boolean }>([
  { auction: { bidStatus: 1 }, can: false },
  { auction: { bidStatus: 2 }, can: true },
  { auction: { bidStatus: 3, winnerName: '' }, can: true },
  { auction: { bidStatus: 3, winnerName: '秦记蔬菜' }, can: false },
  { auction: { bidStatus: 3, winnerBidId: 9 }, can: false },
  { auction: { bidStatus: 3 }, bid: { isRejected: 1 }, can: false },
  { auction: { bidStatus: 3 }, bid: { isWinner: 1 }, can: false },
  { auction: { bidStatus: 4 }, can: false },
])('lets the starter of $auction choose $bid: $can', ({ auction, bid, can }) => {
  expect(canSelect({ id: 1, ...auction }, { id: 2, ...bid })).toBe(can)
})

/**
 * c and d tie at 10, though one price is text, so the lower seqNo puts d first. b and e have no
 * usable price and come last in both directions, e with seqNo 0 before b with 2.
 */
const bids = [
  { id: 'a', bidPrice: 12, seqNo: 1 },
  { id: 'b', seqNo: 2 },
  { id: 'c', bidPrice: 10, seqNo: 5 },
  { id: 'd', bidPrice: '10.00', seqNo: 3 },
  { id: 'e', bidPrice: '面议', seqNo: 0 },
]

it.each([
  ['a tender', true, 'dcaeb'],
  ['an auction', false, 'adceb'],
])('sorts the best bid of %s first, and bids without a price last', (_, lowerIsBetter, order) => {
  expect(
    sortBestFirst(bids, lowerIsBetter)
      .map(({ id }) => id)
      .join(''),
  ).toBe(order)
})

it('names the company with the leading bid', () => {
  expect(winnerCompany([{ id: 1 }, { id: 2, isLeading: 1, bidderCompany: '秦记蔬菜' }])).toBe('秦记蔬菜')
  expect(winnerCompany([{ id: 1, isLeading: 1 }])).toBe('匿名企业')
  expect(winnerCompany([{ id: 1, bidderCompany: '秦记蔬菜' }])).toBe('')
})
