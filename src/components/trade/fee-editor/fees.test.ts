/*
 * Checks that amounts typed as text add up, with an empty one counting as nothing.
 */
import { expect, it } from 'vitest'
import { feeTotal } from './fees'

it.each([
  { amounts: ['10', '5.5'], total: 15.5 },
  { amounts: ['40', ''], total: 40 },
  { amounts: [], total: 0 },
])('adds $amounts up to $total', ({ amounts, total }) => {
  expect(feeTotal(amounts.map((amount) => ({ feeItemId: 'TOLL', amount })))).toBe(total)
})
