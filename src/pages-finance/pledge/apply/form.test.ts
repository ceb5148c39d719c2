/*
 * Checks the form logic for a pledge without a page: which values a chosen warrant or product puts
 * into the form, how the loan is estimated, what is sent, and how rates and terms read. The cases
 * spread small changes over one shared warrant, product and blank form, so each case names just
 * what differs. A change to these shared values shifts the expected sums below.
 */
import { describe, expect, it } from 'vitest'
import type { FinanceProduct, PledgeableWarrant } from '@/api/finance-loans'
import {
  estimateOf,
  patchForProduct,
  patchForWarrant,
  pledgeBody,
  type PledgeForm,
  rateText,
  formFrom,
  termText,
} from './form'

const warrant: PledgeableWarrant = { warrantNo: 'CD1', valuationPrice: 5, baseQuantity: 1000 }
const product: FinanceProduct = { productId: 8101, maxRatio: 0.8 }
const blank: PledgeForm = { warrantNo: '', productId: '', amount: '', price: '', ratio: '', basis: '' }

describe('choosing a warrant and a product', () => {
  // The ratio of the warrant wins. With null the form falls back to the product's maxRatio, so 0.8
  // becomes '80'.
  it.each([
    { pledgeRatio: 0.65, ratio: '65' },
    { pledgeRatio: null, ratio: '80' },
  ])('preselects them if there is only one of each, with a ratio of $ratio %', ({ pledgeRatio, ratio }) => {
    const form = formFrom({ warrants: [{ ...warrant, pledgeRatio }], products: [product] })
    expect(form).toMatchObject({ warrantNo: 'CD1', productId: 8101, ratio })
  })

  // The warrant here has no ratio of its own, so its patch empties that field too. The product
  // would bring 80, but the typed 60 stays.
  it('clears sums that were typed for another warrant, but keeps a typed ratio for another product', () => {
    expect(patchForWarrant(warrant)).toEqual({ warrantNo: 'CD1', price: '', amount: '', ratio: '' })
    expect(patchForProduct(product, '60')).toEqual({ productId: 8101, ratio: '60' })
  })
})

// The warrant is worth 5 × 1000 = 5000, and the usual ratio of 0.7 makes that 3500. With the typed
// values it is 2.05 × 1000 = 2050, and 2050 × 0.641 = 1314.05. A price of '0' counts as typed,
// since it is a string that is not empty.
it.each([
  { name: 'by the usual ratio', of: {}, typed: {}, estimate: 3500 },
  { name: 'by the ratio of the warrant', of: { pledgeRatio: 0.57 }, typed: {}, estimate: 2850 },
  { name: 'up to what the bank lends', of: { financeLimit: 3000 }, typed: {}, estimate: 3000 },
  { name: 'without a limit if the limit is 0', of: { financeLimit: 0 }, typed: {}, estimate: 3500 },
  { name: 'at a typed price of 0', of: {}, typed: { price: '0' }, estimate: 0 },
  {
    name: 'at the typed price and ratio',
    of: { pledgeRatio: 0.5 },
    typed: { price: '2.05', ratio: '64.1' },
    estimate: 1314.05,
  },
])('estimates the loan $name', ({ of, typed, estimate }) => {
  expect(estimateOf({ ...blank, ...typed }, { ...warrant, ...of })).toBe(estimate)
})

it('sends the ratio as a fraction, and leaves out empty fields', () => {
  // The round trip through JSON drops keys that are undefined, as happens when a body is
  // serialized.
  const sent = (typed: Partial<PledgeForm>) => JSON.parse(JSON.stringify(pledgeBody({ ...blank, ...typed })))
  expect(sent({ warrantNo: 'CD1', productId: 8101, basis: ' ' })).toEqual({ warrantNo: 'CD1', productId: 8101 })
  expect(sent({ amount: '30000', price: '1.90', ratio: '64.1' })).toMatchObject({
    amount: '30000',
    price: '1.90',
    ratio: 0.641,
  })
})

it.each([
  [{ rateMin: 4.8, rateMax: '5.6' }, '年化 4.80% ~ 5.60%'],
  [{ rateMin: 3.5 }, '年化 3.50% ~ —%'],
  [{ rateMin: null, rateMax: '' }, '利率面议'],
])('reads the rate %o as "%s"', (rate, text) => expect(rateText({ ...product, ...rate })).toBe(text))

// Commas of both widths and spaces separate the months, also in a mixture.
it.each([
  [' 3,6，12 ', '3/6/12 个月'],
  ['3, 6 12', '3/6/12 个月'],
  [' ', '—'],
  [null, '—'],
])('reads the term "%s" as "%s"', (termMonths, text) => expect(termText({ ...product, termMonths })).toBe(text))
