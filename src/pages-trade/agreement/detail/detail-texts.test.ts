/*
 * Checks the price, the market text, the next step and the possible operations that are derived
 * from an agreement and its terms. The base agreement has status 0 and mode 1, and each case
 * spreads its own fields over it.
 */
import { describe, expect, it } from 'vitest'
import type { Agreement, AgreementTerm } from '@/api/agreements'
import { execPriceOf, marketText, nextStepOf, operationsOf } from './detail-texts'

const agreement: Agreement = { agreementId: 1, agreementStatus: 0, agreementMode: 1, unitName: '斤' }
const term = (termStatus: number, mine: boolean | null): AgreementTerm => ({ termId: 1, termStatus, mine })

// A missing price leaves a dash in mode 1, but a price of 0 in mode 2 means that the price is
// agreed for each period.
it.each([
  { is: { execPrice: 1.2 }, price: { text: '￥1.20', unit: '斤' } },
  { is: { execPrice: null }, price: { text: '—/斤' } },
  { is: { agreementMode: 2, execPrice: 2.8 }, price: { lead: '起议 ', text: '￥2.80', unit: '斤' } },
  { is: { agreementMode: 2, execPrice: 0 }, price: { text: '逐期议定' } },
  { is: { agreementMode: 3 }, price: { text: '逐期议定' } },
])('shows the price of $is', ({ is, price }) => {
  expect(execPriceOf({ ...agreement, ...is })).toEqual(price)
})

// With a sample count of 0 the average of 2.83 must not be shown, and the note takes its place.
it.each([
  { market: { sampleCount: 12, avgPrice: 2.83 }, text: '近期均价 ￥2.83/斤（样本 12 笔 · 近 30 天）' },
  { market: { sampleCount: 0, avgPrice: 2.83, note: '样本太少' }, text: '样本太少' },
  { market: null, text: '暂无同品种近期成交' },
])('describes the market price $market', ({ market, text }) => {
  expect(marketText(market, '斤')).toBe(text)
})

describe('the next step', () => {
  // The first version decides: a pending one in front of a rejected one still waits for the other
  // side. A null in `mine` counts as the other side's version, and pendingMyAccept comes before
  // the signing text of status 1.
  it.each([
    { is: { agreementStatus: 1, pendingMyAccept: true }, terms: [], text: '对方发起后需要你接单，接单后双方议定条款' },
    { is: {}, terms: [], text: '先把关键条款提出来，双方都同意后定稿' },
    { is: {}, terms: [term(0, false)], text: '对方提了一版条款，同意后由发起方定稿' },
    { is: {}, terms: [term(0, null)], text: '对方提了一版条款，同意后由发起方定稿' },
    { is: {}, terms: [term(0, true), term(2, true)], text: '你提的那版等对方确认' },
    { is: {}, terms: [term(1, true)], text: '双方已同意这版条款，由发起方定稿' },
    { is: {}, terms: [term(2, true)], text: '你提的那版被驳回了，改完再提一版' },
    { is: { agreementStatus: 1 }, terms: [], text: '双方各签一次，签完即生效并按供货周期自动拆期' },
    { is: { agreementStatus: 1, mySigned: true }, terms: [], text: '对方签完后合约自动生效，并按供货周期拆期' },
    { is: { agreementStatus: 4 }, terms: [], text: undefined },
  ])('$is with $terms.length versions: $text', ({ is, terms, text }) => {
    expect(nextStepOf({ agreement: { ...agreement, ...is }, terms })?.text).toBe(text)
  })
})

describe('what can be done', () => {
  it.each([
    { is: { agreementStatus: 1, mySide: 'PLATFORM' }, possible: ['canCancel'] },
    { is: { agreementStatus: 2, mySide: 'BUYER' }, possible: ['canTerminate'] },
    { is: { agreementStatus: 2, mySide: 'BUYER', mine: true }, possible: ['canRenew', 'canTerminate', 'note'] },
    { is: { agreementStatus: 3, mySide: 'SELLER' }, possible: ['note'] },
    { is: { agreementStatus: 4, mySide: 'SELLER', mine: true }, possible: [] },
    { is: { agreementStatus: 0 }, possible: [] },
  ])('$is: $possible', ({ is, possible }) => {
    const operations = Object.entries(operationsOf({ ...agreement, ...is }))
    // Keeps the names of the truthy entries, since flatMap drops the empty arrays. toEqual also
    // compares the order, so the table has to list the names in the order of the object's keys.
    expect(operations.flatMap(([name, value]) => (value ? name : []))).toEqual(possible)
  })
})
