/*
 * Checks how a quote's codes and flags become a status with its tag class, and how the other side
 * is named from fields that may be missing or repeat each other.
 */
import { expect, it } from 'vitest'
import { partyText, quoteStatus } from './quote-texts'

// Text and tone are joined by a space, so a status without a tone ends in one. Code 4 is 已完成 with
// `go` for a listing, but gets no tone for a demand.
it.each([
  { quote: { sourceKind: 'product', quoteStatus: 1, unitPrice: 3, statusText: '待选' }, status: '待确认 wait' },
  { quote: { sourceKind: 'product', quoteStatus: 1, unitPrice: 3, canConfirmQuote: false }, status: '待商户确认 wait' },
  { quote: { sourceKind: 'product', quoteStatus: 1, unitPrice: 0, canConfirmQuote: false }, status: '待商户报价 wait' },
  { quote: { sourceKind: 'product', quoteStatus: 1, canConfirmQuote: true }, status: '待你确认 wait' },
  { quote: { sourceKind: 'product', quoteStatus: 4 }, status: '已完成 go' },
  { quote: { sourceKind: 'product', quoteStatus: 9, statusText: '仲裁中' }, status: '仲裁中 ' },
  { quote: { quoteStatus: 2, statusText: '已选中' }, status: '已选中 go' },
  { quote: { quoteStatus: 4, statusText: '已撤回' }, status: '已撤回 ' },
])('shows the status of $quote as "$status"', ({ quote, status }) => {
  const { text, tone } = quoteStatus({ id: 1, ...quote })
  expect(`${text} ${tone}`).toBe(status)
})

// 林晓禾 is both contact fields in the first row but appears once. The shop counts only when nothing
// else is known.
it.each([
  {
    row: { partyCompany: '禾汀鲜配', partyName: '林', partyContact: '林晓禾', contactName: '林晓禾', region: '石家庄' },
    text: '禾汀鲜配 · 林晓禾 · 石家庄',
  },
  { row: { buyerName: '林晓禾', partyContact: '林晓禾', shopName: '秦记' }, text: '林晓禾' },
  { row: { shopName: '秦记' }, text: '秦记' },
  { row: {}, text: '—' },
])('shows the other side as "$text"', ({ row, text }) => {
  expect(partyText(row)).toBe(text)
})
