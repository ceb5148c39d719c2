/*
 * Checks the texts that the contract page shows: the terms from the contract's own fields, those
 * from the JSON in `terms`, the signatures and the state. Values come as numbers or as strings and
 * may be missing, so the tables mix these forms.
 */
import { expect, it } from 'vitest'
import type { LeaseContract } from '@/api/warehouse-leases'
import { isOpenTerm, moneyTerms, signatureText, signingText, stateText, termRows } from './lease-terms'

const lease = (values: Partial<LeaseContract>): LeaseContract => ({ leaseId: 1, ...values })

// The last column lists the terms to highlight. A deposit of '0' has a text but is still open, and
// pay cycle 9 counts as missing because it has no label. Unit 8 has none either, so the rent reads
// just "120".
it.each<[Partial<LeaseContract>, string[], string[]]>([
  [{}, ['未填', '未填', '未填'], ['租金', '押金', '付款方式']],
  [
    { rentAmount: '3000.00', rentUnit: 1, depositAmount: '0', payCycle: 9 },
    ['3000 元/月', '不收押金', '未填'],
    ['押金', '付款方式'],
  ],
  [{ rentAmount: 120, rentUnit: 8, depositAmount: 500, payCycle: '3' }, ['120', '500 元', '半年付'], []],
])('shows rent, deposit and payment cycle of %j', (values, texts, open) => {
  const terms = moneyTerms(lease(values))
  expect(Object.values(terms)).toEqual(texts)
  expect(Object.keys(terms).filter((name) => isOpenTerm(name, lease(values)))).toEqual(open)
})

// A rent of 0 and an empty number are left out. "6.50" becomes 6.5, but 约六 is no number and stays
// as it is. The JSON text "null" gives no rows.
it.each([
  [{ warehouse: '1号库', location: 'A03', rent: 5000, rentUnit: 1 }, ['1号库', 'A03', '5000 元/月']],
  [{ rent: 0, cargoCategory: '脐橙', expectQty: '6.50', qtyUnit: '吨', demandNo: '' }, ['脐橙', '6.5 吨']],
  [{ expectQty: '约六', qtyUnit: '吨', demandNo: 'QZ1' }, ['约六 吨', 'QZ1']],
  [null, []],
])('reads the terms %j', (terms, texts) => {
  expect(valuesOf(JSON.stringify(terms))).toEqual(texts)
})

it('ignores terms that cannot be parsed', () => {
  expect(['', null, '租金面议'].map(valuesOf)).toEqual([[], [], []])
})

/**
 * Drops the labels, and also the empty values, since `flatMap` adds nothing for `[]`.
 */
function valuesOf(terms: string | null) {
  return termRows({ terms }).flatMap(([, value]) => value || [])
}

// A time that cannot be parsed is shown as it came. Without a time, the separator disappears, too.
it.each([
  ['2026-12-31T04:30:05', '秦家旺 · 12-31 04:30'],
  ['今天上午', '秦家旺 · 今天上午'],
  [null, '秦家旺'],
])('shows who signed, and when: %s', (signTime, text) => {
  expect(signatureText({ signerName: '秦家旺', signTime })).toBe(text)
})

// The order of the checks matters. In the last case the user has signed, but the lease status 3
// wins in both texts. Without a role, the user is no party, whatever else is missing.
it.each([
  [{ contractStatus: '2', iSigned: true, myRole: 'A' }, '合同已生效', '等对方签署'],
  [{ contractStatus: 1, iSigned: true, myRole: 'A' }, '你已签署，等对方签署', '等对方签署'],
  [{ contractStatus: 1, myRole: 'B', rentAmount: '3000' }, '待双方签署', '现在不能签署'],
  [{ contractStatus: 1, myRole: 'B' }, '待双方签署', '等出租方填写租金'],
  [{}, '待双方签署', '你不是签约方'],
  [{ contractStatus: 1, leaseStatus: '3', iSigned: true, myRole: 'A' }, '合同不在签署中', '现在不能签署'],
])('shows the state of %j: %s', (values, state, hindrance) => {
  expect([stateText(lease(values)), signingText(lease(values))]).toEqual([state, hindrance])
})
