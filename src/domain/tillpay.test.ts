/*
 * Checks the page that follows each onboarding status, and how amounts in fen are written in yuan.
 */
import { expect, it } from 'vitest'
import { fenToYuanGrouped, fenToYuanText, tillpayNextRoute } from './tillpay'

// HOME leads brokers to their own page and others to home/index, even without a role. An unknown
// or missing step leads to the face page.
it.each([
  { status: { nextStep: 'BANK_CARD', roleType: 'BROKER' }, page: 'onboarding/bank' },
  { status: { nextStep: 'HOME', roleType: 'BROKER' }, page: 'broker/home' },
  { status: { nextStep: 'HOME', roleType: 'FARMER' }, page: 'home/index' },
  { status: { nextStep: 'HOME' }, page: 'home/index' },
  { status: { nextStep: 'SOMETHING_NEW' }, page: 'onboarding/face' },
  { status: {}, page: 'onboarding/face' },
  { status: null, page: 'onboarding/face' },
])('goes on to $page for $status', ({ status, page }) => {
  expect(tillpayNextRoute(status)).toBe(`/pages-tillpay/${page}`)
})

// 0 is an amount, but null and text give ''. flowAmountText needs that '' to fall back to 0.00.
it.each([
  { fen: 123456, plain: '￥1234.56', grouped: '￥1,234.56' },
  { fen: '5', plain: '￥0.05', grouped: '￥0.05' },
  { fen: 0, plain: '￥0.00', grouped: '￥0.00' },
  { fen: null, plain: '', grouped: '' },
  { fen: '面议', plain: '', grouped: '' },
])('writes $fen fen as $plain', ({ fen, plain, grouped }) => {
  expect([fenToYuanText(fen), fenToYuanGrouped(fen)]).toEqual([plain, grouped])
})
