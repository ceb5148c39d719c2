/*
 * Checks the arithmetic, the validation and the request body of a stock adjustment. The cases vary
 * two lines: `leek`, a product without a count, and `counted`, the same product with a count and a
 * reason.
 */
import { expect, it } from 'vitest'
import { adjustmentBody, changeText, lineError, lineOf, newAdjustment, newLine, totalChange } from './form'

/**
 * The book stock '10.100' becomes the number 10.1, and the missing average cost becomes '0', which
 * is also the start value of `costPrice`.
 */
const leek = lineOf({ id: 7, productName: '韭菜', unit: '斤', currentQty: '10.100', avgCost: null })
const counted = { ...leek, currentQty: '10.3', reason: '漏记进货' }

// '10.10' equals the book stock in value though not as text, so it shows no change. A dash means
// that there is nothing to compare: either the count or the product is missing.
it.each([
  [counted, '+0.2斤'],
  [{ ...leek, currentQty: '0' }, '-10.1斤'],
  [{ ...leek, currentQty: '10.10' }, '无变动'],
  [leek, '—'],
  [{ ...newLine(), currentQty: '5' }, '—'],
])('for %o, shows the change %s', (line, text) => {
  expect(changeText(line)).toBe(text)
})

it('adds up the changes of all counted lines', () => {
  // 0.2 from `counted` plus 1.1 from 11.2 − 10.1. The line without a count adds nothing.
  expect(totalChange([counted, leek, { ...leek, currentQty: '11.2' }])).toBe('+1.3')
})

// In the last case, a count of '0' is valid because the text isn't empty, and an empty cost is
// allowed.
it.each([
  [newLine(), 'productId'],
  [{ ...counted, reason: null }, 'reason'],
  [{ ...counted, currentQty: '' }, 'currentQty'],
  [{ ...counted, currentQty: '-5' }, 'currentQty'],
  [{ ...counted, costPrice: '-1' }, 'costPrice'],
  [{ ...counted, costPrice: '', currentQty: '0' }, undefined],
])('for %o, reports an error in the field %s', (line, field) => {
  expect(lineError(line)?.[0]).toBe(field)
})

it('sends no cost if the user has cleared it', () => {
  const { items } = adjustmentBody({ ...newAdjustment(), lines: [counted, { ...counted, costPrice: '' }] })
  // The cost '0' is a filled text and is sent as the number 0, while the cleared cost leaves out
  // the key.
  expect(items).toEqual([
    { productId: 7, currentQty: 10.3, costPrice: 0, reason: '漏记进货' },
    { productId: 7, currentQty: 10.3, reason: '漏记进货' },
  ])
})
