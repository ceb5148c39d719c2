/*
 * Pins down how prices, quantities and expiry dates of agreements are worded, above all at the
 * edges: zero, missing values and the last day that still gets a warning.
 */
import { describe, expect, it } from 'vitest'
import { expiryText, priceText, quantityText, unitPrice } from './agreement-texts'

describe('prices and quantities', () => {
  // Zero is a real price; only a missing one becomes a dash.
  it.each([
    { price: 0, text: '￥0.00' },
    { price: '2.8', text: '￥2.80' },
    { price: null, text: '—' },
  ])('shows the price $price as $text', ({ price, text }) => {
    expect(priceText(price)).toBe(text)
  })

  it('shows the unit even if the price is missing', () => {
    expect(unitPrice(undefined, '斤')).toEqual({ text: '—/斤' })
  })

  // At most three decimals remain, so 2.0004 becomes 2. Text that is no number stays as it is.
  it.each([
    { quantity: 12.5, text: '12.5' },
    { quantity: '1.50', text: '1.5' },
    { quantity: 2.0004, text: '2' },
    { quantity: 0, text: '0' },
    { quantity: '不限', text: '不限' },
    { quantity: '', text: '—' },
  ])('shows the quantity $quantity as $text', ({ quantity, text }) => {
    expect(quantityText(quantity)).toBe(text)
  })
})

// The warning covers 0 to 30 days, both included. Status 2, the default here, is the active one:
// with status 3, even 5 days give no text.
it.each([
  { days: -1, text: '已过期' },
  { days: 0, text: '今天到期' },
  { days: 30, text: '还剩 30 天到期' },
  { days: 31, text: '' },
  { days: null, text: '' },
  { days: 5, status: 3, text: '' },
])('warns $days days before the end, with status $status: "$text"', ({ days, status = 2, text }) => {
  expect(expiryText({ agreementId: 1, agreementMode: 1, agreementStatus: status, expireInDays: days })).toBe(text)
})
