/*
 * Checks the facts of a statement that is missing, has no end date or has a count.
 */
import { expect, it } from 'vitest'
import { statementFacts } from './statement-texts'

// A count of 0 shows as 0, a missing one as a dash.
it.each([
  [undefined, ['—', '0.00', '—']],
  [{ settleNo: 'JS1', periodStart: '2026-12-01 00:00:00', totalAmount: '1000.1' }, ['2026-12-01 ~ —', '1,000.10', '—']],
  [
    { settleNo: 'JS1', periodStart: '2026-12-01', periodEnd: '2026-12-07', recordCount: 0 },
    ['2026-12-01 ~ 2026-12-07', '0.00', '0'],
  ],
])('shows the statement %o as %o', (statement, texts) => {
  expect(Object.values(statementFacts(statement))).toEqual(texts)
})
