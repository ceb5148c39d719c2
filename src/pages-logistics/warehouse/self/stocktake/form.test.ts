/*
 * Checks the stocktake form without a page: merging batches into lines, differences, rules and the
 * request body. The lines come from mergeBatches and have a book quantity of 10.1. An empty count
 * means not counted yet, while '0' is a real count; many cases depend on that distinction.
 */
import { expect, it } from 'vitest'
import { validate } from '@/core/form/validators'
import {
  mergeBatches,
  COUNT_RULES,
  type CountForm,
  countedItems,
  type CountLine,
  differenceOf,
  differencesOf,
  updateFromBook,
} from './form'

const BATCH = { stockId: 1, cargoName: '皇冠梨', unitName: '斤', locationId: 6103, availQuantity: '10.1' }
/**
 * With no former lines, mergeBatches gives one uncounted line for the batch.
 */
const [LINE] = mergeBatches([BATCH], []) as [CountLine]
const FORM: CountForm = {
  place: { locationId: 6101, whId: 1, label: '1号冷藏库 · A01仓' },
  lines: [{ ...LINE, actualQty: '10.1' }, LINE],
  remark: '',
}

// Uncounted lines have no difference and pass the check of each line, so a form with nothing else
// gets as far as the last message. A count of '0' passes only with a reason.
it.each<[string, Partial<CountForm>]>([
  ['', {}],
  ['', { lines: [{ ...LINE, actualQty: '0', reasonCode: 4 }] }],
  ['请选择盘点位置', { place: null, lines: [] }],
  ['先「带入账面库存」再提交', { lines: [] }],
  ['「皇冠梨」有差异，请选差异原因', { lines: [LINE, { ...LINE, actualQty: '0' }] }],
  ['至少填一条实盘数量', { lines: [LINE, LINE] }],
])('checks the form: "%s"', (message, change) => {
  expect(validate({ ...FORM, ...change }, COUNT_RULES).message).toBe(message)
})

it.each([
  ['10.3', 0.2],
  ['8.1', -2],
  ['10.1', 0],
  ['', 0],
])('compares a count of "%s" with 10.1 in the books: %d', (actualQty, difference) => {
  expect(differenceOf({ ...LINE, actualQty })).toBe(difference)
})

it('adds up the differences, and names the unit if all share it', () => {
  const counted = ['10.3', '11.4', '8.1', ''].map((actualQty) => ({ ...LINE, actualQty }))
  // 0.2 + 1.3 - 2 = -0.5; the uncounted line adds 0. Even an uncounted line in 吨 takes the shared
  // unit away, as the next check shows.
  expect(differencesOf(counted)).toEqual({ surpluses: 2, shortages: 1, total: '-0.5', unit: '斤' })
  expect(differencesOf([...counted, { ...LINE, unitName: '吨' }]).unit).toBe('')
})

it('adds the batches that are there now, and keeps counted lines with their book quantity', () => {
  const lines = [
    { ...LINE, stockId: '1', actualQty: '9', reasonCode: 2 },
    { ...LINE, stockId: 2, actualQty: '7' }, // no longer in stock
    { ...LINE, stockId: 3, reasonCode: 2 },
  ]
  const batches = [4, 3, 1].map((stockId) => ({ ...BATCH, stockId, availQuantity: 9.5 }))
  const merged = mergeBatches(batches, lines)
  expect(
    merged.map(({ stockId, bookQty, actualQty, reasonCode }) => [stockId, bookQty, actualQty, reasonCode]),
  ).toEqual([
    [4, 9.5, '', null],
    [3, 9.5, '', null],
    ['1', 10.1, '9', 2],
    [2, 10.1, '7', null],
  ])
})

it('refuses a count of a batch that has been moved, until the books are loaded again', () => {
  const moved = { ...BATCH, locationId: 6104, locationNo: 'A01-3' }
  const line = { ...LINE, actualQty: '0', reasonCode: 4 }
  updateFromBook(line, [moved])
  expect(validate({ ...FORM, lines: [line] }, COUNT_RULES).message).toBe('「皇冠梨」已移到 A01-3，请重新带入账面库存')
  // The merge drops the count of a moved batch and starts an empty line at the new location.
  expect(mergeBatches([moved], [line])).toMatchObject([{ locationNo: 'A01-3', actualQty: '' }])
  // Clears the mark of the move, so the count of 0 with its reason is valid again.
  updateFromBook(line, [BATCH]) // the batch has been moved back
  expect(validate({ ...FORM, lines: [line] }, COUNT_RULES).message).toBe('')
})

it('sends only lines that were counted', () => {
  // The second line of the form has no count and is left out. The mark of a move is not sent
  // either.
  expect(countedItems(FORM)).toEqual([
    {
      stockId: 1,
      locationId: 6103,
      locationNo: null,
      cargoName: '皇冠梨',
      batchNo: null,
      unitName: '斤',
      bookQuantity: 10.1,
      actualQuantity: 10.1,
      handleType: 1,
      diffReasonCode: null,
    },
  ])
})
