/*
 * Checks the code sent for both keys in both directions; descending time is the one called
 * "default".
 */
import { expect, it } from 'vitest'
import { tradeSort } from './trade-texts'

it.each([
  ['time', false, 'default'],
  ['time', true, 'dateAsc'],
  ['amount', false, 'amountDesc'],
  ['amount', true, 'amountAsc'],
] as const)('sends the sorting by %s, ascending: %s, as "%s"', (key, ascending, sort) => {
  expect(tradeSort({ key, ascending })).toBe(sort)
})
