/*
 * Checks the running totals that `withBalances` adds to four rows. Today is fixed at 2026-12-31,
 * so the results do not depend on the clock.
 */
import { expect, it } from 'vitest'
import { ALL_FLOWS } from '@/domain/tillpay-flows'
import { withBalances } from './balances'

/**
 * The second row has no amount and counts as 0: 500, 500 - 200 = 300, 300 - 0 = 300, 300 - 100 =
 * 200.
 */
const ROWS = [{ id: 1, amount: 200 }, { id: 2 }, { id: 3, amount: 100 }, { id: 4, amount: 200 }]

it.each([
  ['all payments', 500, {}, [500, 300, 300, 200]],
  ['before the account has loaded', undefined, {}, []],
  ['a period that ends today', 500, { period: 'custom', begin: '2026-12-01', end: '2026-12-31' }, [500, 300, 300, 200]],
  ['a period without an end', 500, { period: 'custom', begin: '2026-12-01' }, [500, 300, 300, 200]],
  ['a period that ended before today', 500, { period: 'custom', end: '2026-12-30' }, []],
] as const)('calculates the balances: %s', (_, received, range, balances) => {
  const rows = withBalances(ROWS, received, { ...ALL_FLOWS, ...range }, '2026-12-31')
  // A row without a balance adds nothing to the list.
  expect(rows.flatMap(({ balance }) => balance ?? [])).toEqual(balances)
  expect(rows).toHaveLength(ROWS.length)
})
