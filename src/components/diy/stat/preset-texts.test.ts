/*
 * Checks the days of the presets against a fixed date, in the order of `STAT_DATE_PRESETS`.
 */
import { expect, it } from 'vitest'
import { STAT_DATE_PRESETS } from '@/domain/stat-presets'
import { presetRange } from './preset-texts'

it('calculates the days of each preset', () => {
  // Months count from 0, so this is 11 March.
  const today = new Date(2025, 2, 11)
  expect(STAT_DATE_PRESETS.map(({ days }) => presetRange(days, today))).toEqual([
    '2025-03-11',
    '2025-03-10',
    '2025-03-09 至 2025-03-11',
    '2025-03-05 至 2025-03-11',
    '2025-02-10 至 2025-03-11',
    '全部',
  ])
})
