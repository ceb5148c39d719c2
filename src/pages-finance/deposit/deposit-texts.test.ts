/*
 * Checks how the two sides' statuses combine into one tag.
 */
import { expect, it } from 'vitest'
import { depositStatus } from './deposit-texts'

// A blank side is ignored, but two blank sides do not count as settled.
it.each([
  ['20', '20', '已结算'],
  [20, null, '已结算'],
  ['', '20', '已结算'],
  ['20', '10', '处理中'], // the buyer still waits for their money
  ['10', '10', '处理中'],
  [null, null, '处理中'],
])('shows a deposit with status %s for the seller and %s for the buyer as %s', (sellerStatus, buyerStatus, text) => {
  expect(depositStatus({ depositId: 1, sellerStatus, buyerStatus }).text).toBe(text)
})
