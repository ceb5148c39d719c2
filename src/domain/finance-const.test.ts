/*
 * Checks the finance labels and number formats at their edges: codes sent as text, unknown or
 * missing codes, empty amounts and rounding limits.
 */
import { expect, it } from 'vitest'
import {
  EndorseSignStatus,
  formatCompactMoney,
  formatMoney,
  formatQuantity,
  formatRatio,
  riskEventTypeLabel,
  toneStatus,
  WarrantStatus,
} from './finance-const'

it.each([
  [WarrantStatus, 30, '生效在库', 'go'],
  [WarrantStatus, '30', '生效在库', 'go'],
  [WarrantStatus, 31, '—', ''],
  [WarrantStatus, null, '—', ''],
  [EndorseSignStatus, 0, '待签', 'wait'],
])('finds the text and tone of a status by its code, %#', (statuses, code, text, tone) => {
  expect(toneStatus(statuses, code)).toEqual({ text, tone })
})

// 2.675 is stored as slightly less than that, so a plain `toFixed(2)` would give 2.67. 9999.5 is
// still below the limit of 10,000 and is written in full; 12345 is divided to 1.2345 and shown as
// 1.2 万.
it.each([
  [riskEventTypeLabel('OVERDUE'), '逾期未还'],
  [riskEventTypeLabel('overdue'), '风险事件'],
  [riskEventTypeLabel(null), '风险事件'],
  [riskEventTypeLabel('经营异常', '经营异常'), '经营异常'],
  [formatMoney(undefined), '0.00'],
  [formatMoney('1234567.891'), '1,234,567.89'],
  [formatMoney(-0.5), '-0.50'],
  [formatMoney(2.675), '2.68'],
  [formatCompactMoney(9999.5), '9,999.50'],
  [formatCompactMoney(12345), '1.2 万'],
  [formatQuantity(''), '0'],
  [formatQuantity(0.123456), '0.1235'],
  [formatQuantity(1_000_000), '1,000,000'],
  [formatRatio(0.7), '70.00%'],
  [formatRatio(''), '—'],
])('formats labels, amounts and rates: "%s"', (text, expected) => {
  expect(text).toBe(expected)
})
