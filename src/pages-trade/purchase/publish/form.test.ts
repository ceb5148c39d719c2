/*
 * Checks what happens to a purchase form on its way from stored values to the form, through the
 * rules, into the request body, and into and out of drafts. Many cases spread a few typed fields
 * over `FILLED`, so that each shows the effect of just those fields. Days that must lie before or
 * after today are computed from the current day; the fixed dates belong to code that only formats
 * or parses them.
 */
import { describe, expect, it } from 'vitest'
import type { StoredPurchase } from '@/api/purchase-form'
import { validate } from '@/core/form/validators'
import { dayAfter, dayText } from '@/core/format/days'
import { treeOf } from '@/store/category-tree'
import { KEEP_VISIBILITY, audienceBody } from '../../audience'
import { deliveryTimeText, parseDeliveryTime, quickDeliveryTimes } from './delivery-time'
import { draftOf, formFromDraft } from './draft'
import {
  formFrom,
  LONG_TERM,
  newForm,
  PURCHASE_RULES,
  type PurchaseForm,
  replacePastDates,
  purchaseBody,
  UNLIMITED,
} from './form'

/**
 * Passes `PURCHASE_RULES` as it stands: a limited spot demand with a variety, a category, a unit
 * and a quantity above 0. The spaces around the variety show that `purchaseBody` trims it.
 */
const FILLED: PurchaseForm = { ...newForm(), varietyText: ' 油麦菜 ', categoryId: 10010104, unitId: 1, quantity: '800' }

describe('sends', () => {
  // Each case lists only the fields that matter, since `toMatchObject` ignores the others. In the
  // long term, 12.5 months are rounded to 13, and the price that was left empty is sent as null,
  // where a spot demand would send 0.
  it.each<[what: string, typed: Partial<PurchaseForm>, sent: object]>([
    ['a plain demand', {}, { varietyText: '油麦菜', quantity: 800, listPrice: null, grade: null, agreementMonths: 0 }],
    ['its last day', { validUntil: '2027-01-02' }, { validUntil: '2027-01-02 23:59:59' }],
    ['no last day', { validUntil: '' }, { validUntil: null }],
    ['no limit, with a quantity typed before', { quantityMode: UNLIMITED }, { quantity: 0 }],
    [
      'a long term',
      { purchaseMode: LONG_TERM, agreementMonths: '12.5', expectSupplyPeriod: 2 },
      { agreementMonths: 13, expectExecPrice: null, expectSupplyPeriod: 2 },
    ],
  ])('%s', (_, typed, sent) => {
    expect(purchaseBody({ ...FILLED, ...typed })).toMatchObject(sent)
  })

  // A user id is present in each case. So visibility 1 shows that ids left from an earlier choice
  // are not sent, and `KEEP_VISIBILITY` that neither field is.
  it.each([
    { visibility: KEEP_VISIBILITY, sent: {} },
    { visibility: 1, sent: { visibility: 1, visibleUserIds: [] } },
    { visibility: 2, sent: { visibility: 2, visibleUserIds: [103] } },
  ])('the audience $visibility as $sent', ({ visibility, sent }) => {
    expect(audienceBody({ ...FILLED, visibility, visibleUserIds: [103] })).toEqual(sent)
  })
})

// An empty message means that the form is valid. 0.4 months count as missing, because they round
// to 0.
it.each<[typed: Partial<PurchaseForm>, error: string]>([
  [{}, ''],
  [{ varietyText: ' ' }, '请填写采购品种'],
  [{ categoryId: null }, '请选择所属类目（要选到最末一级品种）'],
  [{ quantity: '0' }, '「限量」模式下采购数量必须大于 0'],
  [{ quantity: '', quantityMode: UNLIMITED }, ''],
  [{ unitId: null }, '请选择单位'],
  [{ purchaseMode: LONG_TERM }, '长协采购必须填写期望合约期(月)'],
  [{ purchaseMode: LONG_TERM, agreementMonths: '0.4' }, '长协采购必须填写期望合约期(月)'],
  [{ purchaseMode: LONG_TERM, agreementMonths: '12' }, ''],
])('checks %o: "%s"', (typed, error) => {
  expect(validate({ ...FILLED, ...typed }, PURCHASE_RULES).message).toBe(error)
})

it('sends stored values back unchanged when a demand is edited', () => {
  // The fields set here differ from the defaults of `formFrom`, such as 0 against 1 for
  // `contactHidden`, so a value lost on the way would show. The quantity is stored as text with
  // decimals and must come back as the number 800.
  const stored: StoredPurchase = {
    ...purchaseBody({ ...FILLED, listPrice: '2.3', deliveryType: 2, contactHidden: 0, remark: '早上五点前到' }),
    quantity: '800.000',
  }
  expect(purchaseBody(formFrom(stored))).toEqual({ ...stored, quantity: 800 })
})

// Yesterday's expiry becomes tomorrow and yesterday's delivery time is removed, while today counts
// as not yet past. Free text has no day to compare, so it stays.
it.each([
  { before: [dayAfter(-1), `${dayAfter(-1)} 04:30 前`], after: [dayAfter(1), ''] },
  { before: [dayText(), `${dayText()} 前`], after: [dayText(), `${dayText()} 前`] },
  { before: ['', '每周一、四上午'], after: ['', '每周一、四上午'] },
])('publishes $before again as $after', ({ before: [validUntil, deliveryTimeText], after }) => {
  const form = replacePastDates({ ...FILLED, validUntil: validUntil!, deliveryTimeText: deliveryTimeText! })
  expect([form.validUntil, form.deliveryTimeText]).toEqual(after)
})

// Without a date at the start nothing is read, not even the hour in "当天 04:30 前".
it.each([
  { text: '2027-01-02 04:30 前', day: '2027-01-02', hour: '04:30' },
  { text: '2027-01-02 前', day: '2027-01-02', hour: '' },
  { text: '当天 04:30 前', day: '', hour: '' },
  { text: '每周一、四上午', day: '', hour: '' },
])('reads "$text" as "$day" "$hour"', ({ text, day, hour }) => {
  expect(parseDeliveryTime(text)).toEqual({ day, hour })
})

it('writes the delivery time as text', () => {
  expect(deliveryTimeText({ day: '', hour: '04:30' })).toBe('当天 04:30 前')
  // Month 11 is December, so the later choices must cross into the next year.
  expect(quickDeliveryTimes(new Date(2026, 11, 31, 4, 5)).map(({ value }) => value)).toEqual([
    '2026-12-31 04:05 前',
    '2026-12-31 前',
    '2027-01-01 前',
    '2027-01-02 前',
  ])
})

describe('drafts', () => {
  // The path of this leaf supplies "蔬菜 · 白萝卜" in the summary; the `categoryId` of the form is not
  // looked up.
  const [category] = treeOf([{ id: 1, name: '蔬菜', children: [{ id: 2, name: '白萝卜' }] }]).leaves
  const about = { category, unitName: '斤', step: 1 }

  it('have a summary of the goods', () => {
    const form = { ...FILLED, grade: '一级', quantity: '400.0' }
    expect(draftOf(form, about)).toMatchObject({ title: '油麦菜', summary: '蔬菜 · 白萝卜 · 一级\n限量 · 400斤' })
  })

  it('are not created from the default address alone', () => {
    expect(draftOf({ ...newForm(), deliveryAddrText: '丰屿湾市场 B12' }, about)).toBeNull()
  })

  it('replace the values of the form, except for those that they lack', () => {
    // Null counts as lacking, so the unit stays 1, but '' is a value and clears the address.
    const form = formFromDraft({ varietyText: '白萝卜', deliveryAddrText: '', unitId: null }, FILLED)
    expect(form).toMatchObject({ varietyText: '白萝卜', deliveryAddrText: '', unitId: 1 })
  })
})
