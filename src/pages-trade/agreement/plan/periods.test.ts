/*
 * Checks what a user may do in a delivery period and what the page shows about it. The answers
 * depend on the agreement and the period together, so the cases override fields of one shared
 * pair. That pair is an agreement in force at market prices, seen by the seller, with an open
 * period that has no price yet.
 */
import { expect, it } from 'vitest'
import type { Agreement, AgreementPlan } from '@/api/agreements'
import { canConfirm, canPropose, namesBasePrice, periodName, planRows, priceFormFrom } from './periods'

const AGREEMENT: Agreement = {
  agreementId: 4501,
  agreementStatus: 2,
  agreementMode: 2,
  mySide: 'SELLER',
  unitName: '斤',
}
const PLAN: AgreementPlan = { planId: 1, planStatus: 0, planQty: 7500, actualQty: '0.000' }

// Statuses 2 and 5 close a period to new prices, while 4 does not. Fixed prices (mode 1) and
// agreements not in force rule out proposals whatever the period's status.
it.each<[Partial<Agreement>, number, boolean]>([
  [{}, 0, true],
  [{ agreementMode: 3 }, 4, true],
  [{ agreementMode: 1 }, 0, false],
  [{ agreementStatus: 4 }, 1, false],
  [{}, 2, false],
  [{}, 5, false],
])('lets the user propose a price under %o in status %i: %s', (agreement, planStatus, isAllowed) => {
  expect(canPropose({ ...AGREEMENT, ...agreement }, { ...PLAN, planStatus })).toBe(isAllowed)
})

// The seller is side 1 and everybody else counts as side 2, so PLATFORM can confirm what side 1
// proposed. Side 0 or none means that there is no proposal, and a missing `priceConfirmed` counts
// as not confirmed.
it.each<[Partial<Agreement>, Partial<AgreementPlan>, boolean]>([
  [{}, { priceProposeSide: 2, priceConfirmed: 0 }, true],
  [{}, { priceProposeSide: 1 }, false],
  [{}, { priceProposeSide: 0 }, false],
  [{}, {}, false],
  [{}, { priceProposeSide: 2, priceConfirmed: 1 }, false],
  [{ agreementStatus: 4 }, { priceProposeSide: 2 }, false],
  [{ mySide: 'BUYER' }, { priceProposeSide: 1 }, true],
  [{ mySide: 'PLATFORM' }, { priceProposeSide: 1 }, true],
])('lets the user confirm a price under %o for %o: %s', (agreement, plan, isAllowed) => {
  expect(canConfirm({ ...AGREEMENT, ...agreement }, { ...PLAN, ...plan })).toBe(isAllowed)
})

// PLATFORM has no side here, unlike when confirming. With `initiatorSide` missing as well, two
// undefined values must not count as a match.
it.each<[Partial<Agreement>, boolean]>([
  [{ initiatorSide: 1 }, true],
  [{ initiatorSide: 2 }, false],
  [{ initiatorSide: 2, mySide: 'BUYER' }, true],
  [{ initiatorSide: 2, mySide: 'PLATFORM' }, false],
  [{ mySide: 'PLATFORM' }, false],
  [{ initiatorSide: 1, agreementMode: 3 }, false],
])('asks for the market price under %o: %s', (agreement, isAsked) => {
  expect(namesBasePrice({ ...AGREEMENT, ...agreement })).toBe(isAsked)
})

it('lists the data of a period', () => {
  // As an object, a single row can be read by its label; the order of the rows is not checked.
  const rowsOf = (agreement: Partial<Agreement>, plan: Partial<AgreementPlan>) =>
    Object.fromEntries(planRows({ ...AGREEMENT, ...agreement }, { ...PLAN, ...plan }))
  // A price of 0 counts as none, and the note takes the place of a missing market price.
  expect(rowsOf({}, { execPrice: 0, basePriceNote: '近 7 天没有成交' })).toEqual({
    计划量: '7500 斤',
    实际供货: '0 斤',
    本期执行价: '待议定',
    市场基准价: '近 7 天没有成交',
    价格确认: '待确认',
    已开单: '0 单 · —',
  })
  expect(rowsOf({}, { priceProposeSide: 1 }).价格确认).toBe('待买方确认')
  expect(rowsOf({}, { priceProposeSide: 2, priceConfirmed: 1 }).价格确认).toBe('已确认')
  // The period's own unit, 箱, wins over the agreement's 斤.
  expect(rowsOf({}, { settleBasePrice: 2.72, unitName: '箱' }).市场基准价).toBe('￥2.72/箱')
  // At fixed prices the row stays in the list, with undefined as its value.
  expect(rowsOf({ agreementMode: 1 }, { settleBasePrice: 2.72 }).市场基准价).toBeUndefined()
  expect(periodName({ periodName: '', periodNo: 3 })).toBe('第 3 期')
})

it('starts with the price that was proposed, else with the suggested one', () => {
  // The proposed price wins even though another is suggested, and loses its trailing zero.
  expect(priceFormFrom({ ...PLAN, execPrice: '2.70', suggestPrice: 2.6 }).execPrice).toBe('2.7')
  // 0 is no price, so the suggestion is used, rounded to the cent: 2.6012 becomes 2.6.
  expect(priceFormFrom({ ...PLAN, execPrice: 0, suggestPrice: 2.6012 }).execPrice).toBe('2.6')
  expect(priceFormFrom(PLAN)).toEqual({ execPrice: '', basePrice: '', remark: '' })
})
