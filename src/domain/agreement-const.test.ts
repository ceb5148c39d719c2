/*
 * Checks that a status is found by number or text, and that empty or unknown codes get the
 * fallback label and the tone "done".
 */
import { expect, it } from 'vitest'
import { AGREEMENT_STATUS_OPTIONS, agreementStatusTone, optionLabel } from './agreement-const'

it.each([
  [2, '生效中', 'ok'],
  ['2', '生效中', 'ok'],
  [0, '协商中', 'go'],
  ['', '未知', 'done'],
  [null, '未知', 'done'],
  [9, '未知', 'done'],
])('reads the status %j as "%s"', (status, label, tone) => {
  expect(optionLabel(AGREEMENT_STATUS_OPTIONS, status, '未知')).toBe(label)
  expect(agreementStatusTone(status)).toBe(tone)
})
