/*
 * Checks how the terms of an agreement are worded, and the reason shown to a broker who can't
 * sign.
 */
import { expect, it } from 'vitest'
import { signedTerms, waitingText } from './terms'

it.each([
  [0.015, '1.5%'],
  [0.0715, '7.15%'],
  [0.1234, '12.34%'],
  [0.1, '10%'],
  [0, '0%'],
  [undefined, '0%'],
])('shows a commission of %s as %s', (commissionRate, text) => {
  // The rate is a share: 0.0715 is multiplied by 100 and shown as 7.15%. A missing rate counts as
  // 0.
  expect(signedTerms({ commissionRate }).佣金比例).toBe(text)
})

it.each([
  { merchantName: '青垄禾', signStatus: 1, text: '' },
  { merchantName: '青垄禾', signStatus: 2, text: '' },
  { merchantName: '青垄禾', signStatus: 3, text: '已解除合作，等待企业重新邀请' },
  { signStatus: 4, text: '已拒绝签约，等待企业重新邀请' },
  { signStatus: 1, text: '' }, // invited, but the company is not named
  { text: '等待企业邀请' }, // neither an invitation nor a company
])('explains for $merchantName in state $signStatus why the broker cannot sign: "$text"', ({ text, ...status }) => {
  // States 3 and 4 give their reason whether or not a company is named.
  expect(waitingText(status)).toBe(text)
})
