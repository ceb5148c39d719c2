/*
 * Checks which page design an order gets and how the keys of that design become the sections on
 * its page. The request for a design is mocked and reset before each test, so queued answers and
 * call counts don't carry over.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { fetchDiyPage } from '@/api/diy'
import { fetchSectionKeys, layoutOf, pageTypeOf, withoutJump } from './sections'

vi.mock('@/api/diy')
const designed = vi.mocked(fetchDiyPage)

beforeEach(() => void designed.mockReset())

it.each([
  { sourceType: 1, type: 71 },
  { sourceType: 5, type: 76 },
  { sourceType: 9, type: 70 },
  { type: 70 },
  { sourceType: 1, agreementId: 4501, type: 75 },
])('uses the page design $type', ({ type, ...order }) => {
  expect(pageTypeOf({ id: 1, ...order })).toBe(type)
})

it('falls back to the design for all orders, and loads each design once', async () => {
  // The failed request for design 73 counts as an empty design, so design 70 is asked next. Of its
  // three items, the banner and the one without a type are dropped.
  designed.mockRejectedValueOnce(new Error('offline'))
  designed.mockResolvedValueOnce([{ type: 'banner' }, {}, { type: 'orderGoods' }])
  expect(await fetchSectionKeys(73)).toEqual(['orderGoods'])
  expect(designed.mock.calls).toEqual([[{ pageType: 73 }], [{ pageType: 70 }]])

  // 70 is itself the design for all orders, so there is no second type to try after an answer
  // without usable keys.
  designed.mockReset().mockResolvedValue([{ type: 'banner' }])
  expect(await fetchSectionKeys(70)).toEqual([])
  expect(designed).toHaveBeenCalledOnce()
})

it.each([
  { keys: [], first: 'orderBidProcess', count: 9, hasWaybillHead: true },
  { keys: ['orderLogistics'], first: 'orderBidProcess', count: 9, hasWaybillHead: true },
  { keys: ['orderInfo', 'orderGoods'], first: 'orderInfo', count: 2, hasWaybillHead: false },
  { keys: ['orderGoods', 'orderLogistics'], first: 'orderGoods', count: 1, hasWaybillHead: true },
])('shows $count sections for $keys', ({ keys, first, count, hasWaybillHead }) => {
  const layout = layoutOf(keys)
  expect([layout.sections[0], layout.sections.length]).toEqual([first, count])
  expect(layout.hasWaybillHead).toBe(hasWaybillHead)
})

it('keeps the suggested agreement above the goods if it is on screen already', () => {
  const { sections } = layoutOf(['orderGoods', 'orderAgreementGuide', 'orderInfo'])
  // The defaults are recognised by identity, not by content: layoutOf([]) returns that very array.
  // Any other list on screen leaves the design's order as it is.
  expect(withoutJump(sections, layoutOf([]).sections)).toEqual(['orderAgreementGuide', 'orderGoods', 'orderInfo'])
  expect(withoutJump(sections, ['orderGoods'])).toEqual(sections)
})
