/*
 * Checks how the query of the order list becomes a view, a first tab and the filter for the back
 * end. The three functions build on each other: `viewOf` feeds `firstTab`, and both results feed
 * `filterOf`.
 */
import { expect, it } from 'vitest'
import { canPick, filterOf, firstTab, viewOf } from './views'

it.each([
  ['', '', 'all', '0', { orderStatus: '4', payStatus: '0' }],
  ['2', '3', 'all', '3', { payStatus: '3' }],
  ['1', '1', 'draft', '', { orderStatuses: '1,2' }],
  ['3', '', 'confirm', '', { orderStatus: '3' }],
  ['4', '1', 'settle', '1', { orderStatus: '4', payStatus: '1' }],
  ['4', '4', 'settle', '0', { orderStatus: '4', payStatus: '0' }],
])('chooses view, tab and filter for status "%s" and payStatus "%s"', (status, payStatus, view, tab, filter) => {
  expect(viewOf(status)).toBe(view)
  // A `payStatus` without a tab of its own falls back to the first tab: '4' gives '0'.
  expect(firstTab(viewOf(status), payStatus)).toBe(tab)
  expect(filterOf(viewOf(status), tab)).toEqual(filter)
})

it('filters drafts by status, and paid orders by invoice', () => {
  expect(filterOf('draft', '2')).toEqual({ orderStatus: '2' })
  expect(filterOf('all', '3', '9')).toEqual({ payStatus: '3', invoiceStatus: '9' })
  // The invoice status '9' is dropped here, because only paid orders are filtered by invoice.
  expect(filterOf('all', '2', '9')).toEqual({ orderStatus: '4', payStatus: '2' })
})

it('lets the user pick unpaid orders only', () => {
  expect(['0', '1', '2', '3'].filter((tab) => canPick('settle', tab))).toEqual(['0', '2'])
  expect(canPick('all', '0')).toBe(false)
})
