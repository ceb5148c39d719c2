/*
 * Checks the difference between a summary that has not loaded and one that lacks figures.
 */
import { expect, it } from 'vitest'
import { summaryTexts } from './finance-home-texts'

// Null gives "—" everywhere, while an empty object gives zeros. Counts that arrive as text become
// numbers.
it.each([
  { summary: null, available: '—', overdue: ['—', false], warrants: ['—', '在库 — · 质押中 —'] },
  { summary: {}, available: '0.00', overdue: [0, false], warrants: [0, '在库 0 · 质押中 0'] },
  {
    summary: { creditAvailable: '76453.44', overduePlans: '1', warrantCount: 2, warrantInStock: 1, warrantPledged: 1 },
    available: '76,453.44',
    overdue: [1, true],
    warrants: [2, '在库 1 · 质押中 1'],
  },
])('for the summary $summary, shows $available as available credit', ({ summary, available, overdue, warrants }) => {
  const { creditAvailable, cells, modules } = summaryTexts(summary)
  expect(creditAvailable).toBe(available)
  // Leaves out the label and compares the value and the flag for overdue instalments.
  expect(cells[2].slice(1)).toEqual(overdue)
  expect([modules[0]!.value, modules[0]!.note]).toEqual(warrants)
})
