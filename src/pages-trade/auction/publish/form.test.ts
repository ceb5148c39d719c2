/*
 * Checks the form's logic without a screen: default times, validation, the request body, and
 * filling the form from a stored auction, a listing or a draft. Most cases start from `FILLED`, a
 * valid form, and change just the fields in question. The units come from the demo back end's
 * data, so the ids and ratios here must match that file.
 */
import { describe, expect, it } from 'vitest'
import type { StartedAuction } from '@/api/auctions'
import { validate } from '@/core/form/validators'
import { dayAfter } from '@/core/format/days'
import { treeOf } from '@/store/category-tree'
import type { PickedProduct } from '@/utils/page-result'
import units from '../../../../demo-backend/data/units.json'
import { draftOf, formFromDraft } from './draft'
import { type AuctionForm, auctionRules, copyFrom, formFrom, newForm, auctionBody, patchForProduct } from './form'

const [JIN, BOX] = [1, 4]

/**
 * The spaces around the name are deliberate: the body and the draft's title trim them, while a
 * restored draft keeps them. The times are taken from the real clock on loading, so the start lies
 * about half an hour ahead.
 */
const FILLED: AuctionForm = {
  ...newForm(units),
  productName: ' 麒麟瓜 头茬 ',
  categoryId: 10020501,
  quantity: '6000',
  startPrice: '1.8',
  stepPrice: '0.05',
}

// 10:07:30 plus 30 minutes is cut to 10:37, then rounded up to the next five minutes, 10:40. The
// second case does the same across midnight and the new year.
it.each([
  { now: new Date(2026, 11, 31, 10, 7, 30), startAt: '2026-12-31 10:40', endAt: '2026-12-31 12:40' },
  { now: new Date(2026, 11, 31, 23, 58), startAt: '2027-01-01 00:30', endAt: '2027-01-01 02:30' },
])('suggests beginning at $startAt', ({ now, ...times }) => {
  expect(newForm(units, now)).toMatchObject({ ...times, unitId: JIN, unitRatio: '0.5' })
})

// An empty error means the form is valid. Where two fields are wrong, as in the second row, the
// first rule's message counts. A start price of 0 is allowed, but a quantity or step of 0 is not.
it.each<[typed: Partial<AuctionForm>, error: string]>([
  [{}, ''],
  [{ categoryId: null, productName: '' }, '请选择所属类目（要选到最末一级品种）'],
  [{ unitId: BOX, unitRatio: '' }, '请填写「1 箱 = 多少公斤/斤」'],
  [{ quantity: '0' }, '请填写挂牌总量（大于 0）'],
  [{ startPrice: '' }, '请填写起拍价'],
  [{ startPrice: '0' }, ''],
  [{ stepPrice: '0' }, '请填写最小加价幅度（大于 0）'],
  [{ startAt: `${dayAfter(1)} ` }, '请选择竞价开始时间'],
  [{ startAt: `${dayAfter(-1)} 04:30` }, '开始时间不能早于当前时间，请选当前或之后的时间'],
  [{ endAt: '' }, '请选择竞价截止时间'],
  [{ endAt: FILLED.startAt }, '截止时间必须晚于开始时间'],
  [{ depositRequired: 1 }, '开启保证金就必须填写保证金金额'],
])('checks %o: "%s"', (typed, error) => {
  expect(validate({ ...FILLED, ...typed }, auctionRules('auction', units)).message).toBe(error)
})

it('leaves it to the back end whether an auction that has begun can still be changed', () => {
  // The same text is passed as the original start, which is why a time that has passed is accepted
  // here but refused in the table above.
  const startAt = `${dayAfter(-1)} 04:30`
  expect(validate({ ...FILLED, startAt }, auctionRules('auction', units, startAt)).message).toBe('')
})

describe('the request body', () => {
  // The round trip through JSON drops keys that are `undefined`, so the tests see what is really
  // sent; `null` stays.
  const sent = (typed: Partial<AuctionForm>, mode: 'auction' | 'tender' = 'auction') =>
    JSON.parse(JSON.stringify(auctionBody({ ...FILLED, ...typed }, mode)))

  it('has no delivery address for an auction, and no ceiling price for a tender', () => {
    const typed = { originText: '山东寿光', deliveryAddrText: '藁城区', ceilPrice: '3' }
    expect(sent(typed)).toMatchObject({ bidMode: 1, productName: '麒麟瓜 头茬', originText: '山东寿光', ceilPrice: 3 })
    expect(sent(typed)).not.toHaveProperty('deliveryAddrText')
    expect(sent(typed, 'tender')).toMatchObject({ bidMode: 2, deliveryAddrText: '藁城区', deliveryTimeText: null })
    expect(Object.keys(sent(typed, 'tender'))).not.toEqual(expect.arrayContaining(['ceilPrice']))
  })

  it('has terms for a deposit and for late bids only if there are any', () => {
    // Emptied fields differ: the threshold falls back to 120 seconds, but the longest delay and
    // the forfeit become 0.
    const typed = { depositAmount: '500', delayThresholdSec: '', maxDelaySec: '' }
    expect(sent({ ...typed, depositRequired: 1 })).toMatchObject({
      depositAmount: 500,
      breachForfeit: 0,
      depositRule: null,
      delayThresholdSec: 120,
      maxDelaySec: 0,
    })
    const plain = sent({ ...typed, extendRule: 0 })
    for (const field of ['depositAmount', 'breachForfeit', 'delayThresholdSec', 'maxDelaySec']) {
      expect(plain).not.toHaveProperty(field)
    }
  })
})

/**
 * Mixes the shapes the form must cope with: a price with trailing zeros, times with "T" or a
 * space, and a rule stored as text. Missing fields test the defaults.
 */
const STORED: StartedAuction = {
  bidId: 3201,
  productName: '麒麟瓜',
  unitId: BOX,
  unitRatio: 10,
  startPrice: '44.000',
  startTime: '2026-12-31T04:30:00',
  endTime: '2026-12-31 06:30:00',
  extendRule: '0',
  deliveryAddr: '藁城区',
}

it('turns a stored auction into a form, and gives a copy new times', () => {
  expect(formFrom(STORED, units)).toMatchObject({
    unitRatio: '10',
    startPrice: '44',
    ceilPrice: '',
    startAt: '2026-12-31 04:30',
    endAt: '2026-12-31 06:30',
    extendRule: 0,
    delayThresholdSec: '120',
    deliveryAddrText: '藁城区',
  })
  const now = new Date(2027, 0, 1, 8)
  expect(copyFrom(STORED, units, now)).toMatchObject({ startPrice: '44', startAt: '2027-01-01 08:30' })
})

describe('a chosen listing', () => {
  const picked = {
    productId: 2001,
    categoryId: null,
    productName: '崖州苦瓜',
    packageSpec: '',
    specText: '带刺',
    originText: '',
    remark: '',
    unitName: '箱',
    baseUnitRatio: 10,
    quantity: '40.000',
    startPrice: 44,
  } as PickedProduct

  it('fills in its amounts with their unit', () => {
    // Empty texts and the missing category are left out, so the patch cannot wipe what the form
    // already has.
    expect(patchForProduct(picked, units)).toEqual({
      productId: 2001,
      productName: '崖州苦瓜',
      specText: '带刺',
      unitId: BOX,
      unitRatio: '10',
      quantity: '40',
      startPrice: '44',
    })
  })

  it('fills in no amounts if its unit is not offered', () => {
    // Without its unit, 40 would be read as 40 of whatever unit the form has.
    const terms = patchForProduct({ ...picked, unitName: '车' }, units)
    expect(terms).toEqual({ productId: 2001, productName: '崖州苦瓜', specText: '带刺' })
  })
})

describe('drafts', () => {
  const [category] = treeOf([{ id: 1, name: '水果', children: [{ id: 2, name: '西瓜' }] }]).leaves
  const about = { category, unitName: '斤', step: 1 }

  it.each([
    { mode: 'auction' as const, summary: '水果 · 西瓜 · 一级\n6000斤 · 起拍 1.8' },
    { mode: 'tender' as const, summary: '水果 · 西瓜 · 一级\n6000斤 · 限价 1.8' },
  ])('have a summary of the goods: $summary', ({ mode, summary }) => {
    const draft = draftOf({ ...FILLED, grade: '一级' }, { ...about, mode })
    expect(draft).toMatchObject({ title: '麒麟瓜 头茬', summary })
  })

  it('are not created from default values alone', () => {
    // Passing a category here makes no difference: only the form's own fields count as content,
    // and default unit and times do not.
    expect(draftOf(newForm(units), { ...about, mode: 'auction' })).toBeNull()
  })

  it('get new times if theirs have passed', () => {
    const start = newForm(units)
    // Only the start has passed, yet both times are replaced, as they are kept or renewed as a
    // pair.
    const kept = { ...FILLED, startDate: dayAfter(-1), startTime: '04:30', endDate: dayAfter(1), endTime: '04:30' }
    expect(formFromDraft(kept, start, units)).toMatchObject({ startAt: start.startAt, endAt: start.endAt })
  })

  it('are restored as they were, also older ones that contain numbers', () => {
    const { form } = draftOf(FILLED, { ...about, mode: 'auction' })!.payload
    // In "2026-12-31 04:30", the first 10 characters are the day, and the time begins at index 11.
    expect(form).toMatchObject({ startDate: FILLED.startAt.slice(0, 10), endTime: FILLED.endAt.slice(11) })
    expect(formFromDraft(form, newForm(units), units)).toEqual(FILLED)

    // Has no times either, so those of the new form are expected.
    const older = { quantity: 40, unitId: BOX, unitRatio: 10, extendRule: '0' } as object
    const start = newForm(units)
    expect(formFromDraft(older, start, units)).toEqual({
      ...start,
      quantity: '40',
      unitId: BOX,
      unitRatio: '10',
      extendRule: 0,
    })
  })
})
