import { expect, it } from 'vitest'
import { ALL_FLOWS } from '@/domain/tillpay-flows'
import { withBalances } from './balances'

const ROWS = [{ id: 1, amount: 200 }, { id: 2 }, { id: 3, amount: 100 }, { id: 4, amount: 200 }]

it.each([
  ['all flows', 500, {}, [500, 300, 300, 200]],
  ['until the account has answered', undefined, {}, []],
  ['days up to today', 500, { period: 'custom', begin: '2026-12-01', end: '2026-12-31' }, [500, 300, 300, 200]],
  ['days from one on', 500, { period: 'custom', begin: '2026-12-01' }, [500, 300, 300, 200]],
  ['days that are over', 500, { period: 'custom', end: '2026-12-30' }, []],
] as const)('reads the balances off the money received: %s', (_, received, range, balances) => {
  const rows = withBalances(ROWS, received, { ...ALL_FLOWS, ...range }, '2026-12-31')
  expect(rows.flatMap(({ balance }) => balance ?? [])).toEqual(balances)
  expect(rows).toHaveLength(ROWS.length)
})
