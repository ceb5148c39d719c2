/*
 * Checks the inbound form without a page: its rules, the weight of a line, the remembered ratios,
 * the specs to store and the request body. The cases start from one valid form and change a few
 * fields of it, so a message can be traced to that change.
 */
import { expect, it } from 'vitest'
import { validate } from '@/core/form/validators'
import {
  INBOUND_RULES,
  type InboundForm,
  inboundItems,
  type InboundLine,
  newInbound,
  newLine,
  newSpecs,
  rememberRatios,
  lastRatio,
  weightOf,
} from './form'

const APPLES: InboundLine = { ...newLine(), cargoName: '红富士苹果', quantity: '100', unitName: '箱', ratio: '20' }
const FORM: InboundForm = {
  ...newInbound(),
  place: { locationId: 6105, whId: 1, label: '1号冷藏库 · A01仓 · A01-4' },
  lines: [APPLES],
}

// Where a case breaks two fields, the expected message shows which check comes first: the place
// before the lines, and the quantity before the ratio.
it.each<[string, Partial<InboundForm>]>([
  ['', {}],
  ['请选择入库位置', { place: null, lines: [newLine()] }],
  ['请选择品类', { lines: [APPLES, newLine()] }],
  ['「红富士苹果」的数量需大于 0', { lines: [{ ...APPLES, quantity: '0', ratio: '' }] }],
  ['请填写 1箱 折合多少斤', { lines: [{ ...APPLES, ratio: '' }] }],
])('checks the form: "%s"', (message, change) => {
  expect(validate({ ...FORM, ...change }, INBOUND_RULES).message).toBe(message)
})

it.each([
  ['3', '吨', '2000', 6000],
  ['0.1', '箱', '3', 0.3],
  ['3', '箱', '25', 75],
  ['2', '箱', '', 0],
])('calculates the weight of %s %s with %s 斤 each: %d', (quantity, unitName, ratio, weight) => {
  expect(weightOf({ ...APPLES, quantity, unitName, ratio })).toBe(weight)
})

// The 1900 for a tonne is ignored on reading, because lastRatio looks in its fixed table first.
// The 筐 line has no quantity, which ends the loop, so the valid 袋 line after it is not stored
// either.
it('remembers the weight of a package, but never changes that of a tonne', () => {
  expect(lastRatio('箱')).toBe('')
  rememberRatios([
    { ...APPLES, ratio: '25' },
    { ...APPLES, unitName: '吨', ratio: '1900' },
    { ...APPLES, unitName: '筐', quantity: '' },
    { ...APPLES, unitName: '袋' },
  ])
  expect(['箱', '吨', '筐', '袋', '斤'].map(lastRatio)).toEqual(['25', '2000', '', '', '1'])
})

it('sends the typed values, and null for empty fields', () => {
  const typed = { specText: ' 80mm ', originName: '陕西省延安市', batchNo: ' ' }
  const [item] = inboundItems({ ...FORM, lines: [{ ...APPLES, ...typed }] })
  expect(item).toEqual({
    cargoName: '红富士苹果',
    cargoCategory: null,
    specText: '80mm',
    originName: '陕西省延安市',
    batchNo: null,
    quantity: 100,
    unitName: '箱',
    ratio: 20,
    baseQuantity: 2000,
    locationId: 6105,
  })
})

// Specs are trimmed before they are compared. Duplicates stay in the result, so '80mm' comes back
// twice.
it('returns the typed specs that were not offered', () => {
  const lines = ['80mm', '统货', '', '80mm '].map((specText) => ({ ...newLine(), specText }))
  expect(newSpecs(lines, ['统货'])).toEqual(['80mm', '80mm'])
})
