import { expect, it } from 'vitest'
import { withNumbers } from './numbers'

interface Order {
  status?: number | null
  bizNo?: string | null
  items?: { isSale?: number | null; batchNo?: string | null }[] | null
}

it.each<{ given: unknown; order: Order | null }>([
  { given: null, order: null },
  { given: { status: '0', bizNo: '0012' }, order: { status: 0, bizNo: '0012' } },
  { given: { status: 3, items: null }, order: { status: 3, items: null } },
  {
    given: { status: null, items: [{ isSale: '1', batchNo: '7' }, { isSale: true }, { isSale: '' }] },
    order: { status: null, items: [{ isSale: 1, batchNo: '7' }, { isSale: 1 }, { isSale: '' as never }] },
  },
])('converts $given to $order', async ({ given, order }) => {
  const answer = Promise.resolve(given as Order | null)
  expect(await withNumbers(answer, { status: true, isSale: true })).toEqual(order)
})

it('keeps text that is no number, and returns the same page object', async () => {
  const page = { rows: [{ status: '待定' as never }], total: 1, hasMore: false }
  expect(
    await withNumbers(Promise.resolve<{ rows: Order[]; total: number }>(page), { status: true, isSale: true }),
  ).toBe(page)
})
