/*
 * Checks how the quotes for a demand are sorted, tagged and counted, and which state is derived
 * from the demand. Each case builds its quotes with the helpers below, gets a standing from
 * standingOf, and passes it on with the same quotes. Ids are single digits, so a whole order can
 * be written as a string such as 312.
 */
import { expect, it } from 'vitest'
import type { PurchaseDemand } from '@/api/purchases'
import type { DemandQuote } from '@/api/quotes'
import { countText, quoteOffers, standingOf } from './quote-offers'

/**
 * Still open and limited in quantity. Unread quotes are therefore tagged, and a quote with status
 * 6 reads 已结束.
 */
const demand = { id: 1, status: 2, quantityMode: 'limited' }
/**
 * By default a read quote in 斤, and without a price unless one is given. The fields in more come
 * last, so they override the defaults.
 */
const quote = (id: string, unitPrice?: number, unit = '斤', more?: Partial<DemandQuote>): DemandQuote => {
  return { id, partyCompany: id, unitPrice, unit, isRead: 1, quoteStatus: 1, createTime: `2026-12-0${id}`, ...more }
}

/**
 * unitRatio is the kilograms in a box: 44 for 10 kg is 4.40 per kilogram, the same as 2.20 per 斤
 * of half a kilogram.
 */
const boxes = (id: string, price: number, unitRatio?: number) => quote(id, price, '箱', { unitRatio })

// A unitRatio of 1 counts as an unknown weight, so the box at price 1 can't be compared with 斤 and
// comes last. If all quotes are in boxes, the prices per box are compared instead. A withdrawn
// quote keeps its place by price but can't be the lowest. Quotes without a price tie at Infinity
// and keep their given order.
it.each<{ given: string; quotes: DemandQuote[]; order: string; lowest: string }>([
  { given: 'one unit', quotes: [quote('1', 2.3), quote('2', 2.25)], order: '21', lowest: '2' },
  { given: 'boxes of 20 斤 at 2.20 a 斤', quotes: [quote('1', 2.25), boxes('2', 44, 10)], order: '21', lowest: '2' },
  { given: 'boxes of two sizes', quotes: [boxes('1', 44, 10), boxes('2', 60, 20)], order: '21', lowest: '2' },
  { given: 'the same price twice', quotes: [quote('1', 2.2), boxes('2', 44, 10)], order: '12', lowest: '12' },
  { given: 'boxes of no known weight', quotes: [boxes('1', 46), boxes('2', 44)], order: '21', lowest: '2' },
  { given: 'one box of no known weight', quotes: [boxes('1', 1, 1), quote('2', 2.2)], order: '21', lowest: '2' },
  {
    given: 'one withdrawn',
    quotes: [quote('1', 2, '斤', { quoteStatus: 4 }), quote('2', 3)],
    order: '12',
    lowest: '2',
  },
  { given: 'no price', quotes: [quote('1'), quote('2', 0), quote('3', 2.2)], order: '312', lowest: '3' },
  { given: 'no price at all', quotes: [quote('1')], order: '1', lowest: '' },
])('puts the best price first and marks it: $given', ({ quotes, order, lowest }) => {
  const offers = quoteOffers(quotes, standingOf(demand, quotes), 'price')
  expect(offers.map(({ id }) => id).join('')).toBe(order)
  const marked = offers.filter(({ tags }) => tags.some(({ text }) => text === '最低价'))
  expect(marked.map(({ id }) => id).join('')).toBe(lowest)
})

// Once a demand is archived, unread quotes are neither tagged nor counted, as the case with status
// 5 and isRead 0 shows. After a deal, the tag is 最低 instead of 最低价.
it.each<{ demand: PurchaseDemand; quote: Partial<DemandQuote>; tags: string; count: string }>([
  { demand, quote: { isRead: 0 }, tags: '最低价 未读', count: '共 1家 报价 · 1条未读' },
  { demand, quote: { quoteStatus: 4 }, tags: '已撤回', count: '共 1家 报价' },
  { demand, quote: { quoteStatus: 6 }, tags: '已结束', count: '共 1家 报价' },
  { demand: { id: 1, status: 5 }, quote: { quoteStatus: 3, isRead: 0 }, tags: '未中选', count: '共 1家 报价' },
  { demand: { id: 1, status: 5 }, quote: { quoteStatus: 4 }, tags: '已撤回', count: '共 1家 报价' },
  { demand: { id: 1, status: 6 }, quote: { quoteStatus: 5 }, tags: '已过期', count: '共 1家 报价' },
  { demand: { id: 1, status: 4 }, quote: { quoteStatus: 2 }, tags: '已选定', count: '共 1家 报价' },
  { demand: { id: 1, status: 4 }, quote: {}, tags: '最低', count: '共 1家 报价' },
])('tags a quote with "$tags"', ({ demand, quote: more, tags, count }) => {
  const quotes = [quote('1', 2.2, '斤', more)]
  const standing = standingOf(demand, quotes)
  expect(
    quoteOffers(quotes, standing, 'latest')[0]!
      .tags.map(({ text }) => text)
      .join(' '),
  ).toBe(tags)
  expect(countText(quotes, standing)).toBe(count)
})

// An order makes a deal only if the demand is archived, hence the difference between status 3 and
// 5. Without a quantityMode, a missing remainingQuantity means unlimited, but 0 means limited.
it.each<{ demand: Partial<PurchaseDemand>; quote?: Partial<DemandQuote>; standing: object }>([
  { demand: { status: 1 }, standing: { isArchived: false } },
  { demand: { status: 3 }, quote: { quoteStatus: 2, orderId: 9 }, standing: { isArchived: false, isDealt: false } },
  { demand: { status: 4 }, standing: { isArchived: true, isDealt: true } },
  { demand: { status: 5 }, quote: { quoteStatus: 2, orderId: 9 }, standing: { isArchived: true, isDealt: true } },
  { demand: { status: 5 }, quote: { quoteStatus: 2 }, standing: { isArchived: true, isDealt: false } },
  { demand: { quantityMode: 'unlimited' }, standing: { isUnlimited: true } },
  { demand: { quantityMode: 1 }, standing: { isUnlimited: false } },
  { demand: {}, standing: { isUnlimited: true } },
  { demand: { remainingQuantity: 0 }, standing: { isUnlimited: false } },
])('knows what a demand allows: $demand', ({ demand, quote: more, standing }) => {
  // toMatchObject compares only the fields named in the case, so the others may have any value.
  expect(standingOf({ id: 1, ...demand }, more ? [quote('1', 1, '斤', more)] : [])).toMatchObject(standing)
})
