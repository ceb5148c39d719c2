/*
 * Checks two texts and figures of an agreement's card in the list: what the user has to do next,
 * and how far the progress bar is filled. Each case adds a few fields to a minimal agreement.
 */
import { expect, it } from 'vitest'
import { filledPart, todoText } from './card-texts'

const agreement = { agreementId: 1, agreementMode: 1 }

// A missing `mySigned` gives no text, since just an explicit false asks for a signature. Inside
// `latestTerm`, `mine` tells who proposed the version; the outer `mine` decides who is asked to
// make it final.
it.each([
  { is: { agreementStatus: 1, mySigned: false }, text: '待你签' },
  { is: { agreementStatus: 1, mySigned: true }, text: '' },
  { is: { agreementStatus: 1 }, text: '' },
  { is: { agreementStatus: 0, latestTerm: { termStatus: 0, mine: false } }, text: '待你确认' },
  { is: { agreementStatus: 0, latestTerm: { termStatus: 0, mine: true } }, text: '' },
  { is: { agreementStatus: 0, latestTerm: { termStatus: 1, mine: false } }, text: '' },
  { is: { agreementStatus: 0, latestTerm: { termStatus: 1, mine: false }, mine: true }, text: '待你定稿' },
  { is: { agreementStatus: 0, latestTerm: { termStatus: 2, mine: false } }, text: '' },
  { is: { agreementStatus: 0, latestTerm: { termStatus: 2, mine: true } }, text: '待你修改' },
  { is: { agreementStatus: 0, pendingMyAccept: true }, text: '待你应约' },
  { is: { agreementStatus: 0, latestTerm: null }, text: '' },
  { is: { agreementStatus: 2, mySigned: false }, text: '' },
])('says what the user has to do about $is: "$text"', ({ is, text }) => {
  expect(todoText({ ...agreement, ...is })).toBe(text)
})

// Rates can be texts or missing, and are kept from 0 to 100 so that the bar never overflows: 130
// fills 100, -1 fills 0.
it.each([
  { rate: 130, part: 100 },
  { rate: '11.7', part: 11.7 },
  { rate: -1, part: 0 },
  { rate: null, part: 0 },
])('fills the bar for a rate of $rate to $part percent', ({ rate, part }) => {
  expect(filledPart({ ...agreement, agreementStatus: 2, fulfillRate: rate })).toBe(part)
})
