/*
 * Checks the waybill rules and texts with tables of cases, where a row holds a waybill or typed
 * input and the text expected for it. The steps come first, with the back end's `can` set against
 * the rules by status, then the reasons why a step is blocked. After these come cargo, route and
 * address texts, and finally the notes and checks about money.
 */
import { expect, it } from 'vitest'
import { formatYuanGrouped } from '@/core/format/numbers'
import * as waybills from './waybill'
import type { WaybillStep } from './waybill'

/**
 * The expected texts below list the allowed steps in this order, so reordering the array breaks
 * them.
 */
const STEPS: WaybillStep[] = [
  'grab',
  'pickup',
  'deliver',
  'receipt',
  'choosePayment',
  'confirmDeliver',
  'editFreight',
  'cancel',
]

// true and false in `can` win over the status, so even a cancelled waybill can allow 'grab'; null,
// 0 and 1 are ignored and the rule decides. A `needReceipt` of '0' has to count as no, although a
// non-empty string is truthy. A `freightId` rules out choosing a payment method.
it.each([
  [{ status: 'PENDING_ACCEPT' }, 'grab editFreight cancel'],
  [{ status: 'ACCEPTED' }, 'pickup choosePayment editFreight cancel'],
  [{ status: 'PICKED_UP' }, 'deliver choosePayment editFreight cancel'],
  [{ status: 'DELIVERED' }, 'choosePayment confirmDeliver editFreight cancel'],
  [{ status: 'COMPLETED' }, 'choosePayment'],
  [{ status: 'COMPLETED', transportType: 'LONG_HAUL', needReceipt: 1, freightId: 7 }, 'receipt'],
  [{ status: 'COMPLETED', transportType: 'LONG_HAUL', needReceipt: '0', freightId: 7 }, ''],
  [{ status: 'COMPLETED', transportType: 'IN_MARKET', needReceipt: 1, paymentMethod: 'OFFLINE' }, ''],
  [{ status: 'CANCELLED' }, ''],
  [{ status: 'ON_HOLD' }, 'editFreight cancel'], // a status that the app doesn't know
  [
    { status: 'DELIVERED', paymentMethod: 'MONTHLY', can: { confirmDeliver: false, cancel: null } },
    'editFreight cancel',
  ],
  [{ status: 'CANCELLED', can: { grab: true } }, 'grab'],
  [{ status: 'COMPLETED', can: { choosePayment: 0, cancel: 1 } }, 'choosePayment'], // neither true nor false
  [null, ''],
])('%j allows: %s', (waybill, steps) => {
  expect(STEPS.filter((step) => waybills.waybillCan(waybill, step)).join(' ')).toBe(steps)
})

// The order of the checks shows here: a cancelled waybill gives that reason before any other. In
// the last row the status alone would allow the edit; `can` forbids it, and the `freightId`
// supplies the reason.
it.each<[WaybillStep, object, string]>([
  ['pickup', { status: 'ACCEPTED' }, ''],
  ['pickup', { status: 'CANCELLED' }, '商户已取消这一单'],
  ['pickup', { status: 'PICKED_UP' }, '运单现在是「运输中」，这一步不能再做'],
  ['choosePayment', { status: 'PICKED_UP', paymentMethod: 'MONTHLY' }, '付款方式已定为企业月结'],
  ['editFreight', { status: 'PICKED_UP', freightId: 7, can: { editFreight: false } }, '运费已结算，不能修改'],
])('explains why the step %s of %j is not possible: "%s"', (step, waybill, text) => {
  expect(waybills.stepBlockedReason(waybill, step)).toBe(text)
})

// `formatWeight` keeps a zero, so '0.0' reads 0吨. Leaving out a weight of 0 is up to `weightText`,
// which the cargo cases below cover.
it.each([
  ['2.50', '2.5吨'],
  ['3.0', '3吨'],
  ['10', '10吨'],
  ['0.0', '0吨'],
  [' ', ''],
  [null, ''],
])('shows the weight %j as "%s"', (weight, text) => {
  expect(waybills.formatWeight(weight)).toBe(text)
})

// The waybill's own `packageUnit` wins over the unit passed in, so 筐 stays in both texts. A weight
// of 0 or 待定 is left out.
it.each([
  [{ cargoName: '西瓜', weightTon: '12.0', packageCount: 30 }, '西瓜 12吨 30箱', '西瓜 12吨 30件'],
  [{ cargoName: '西瓜', weightTon: 0, packageCount: 5, packageUnit: '筐' }, '西瓜 5筐', '西瓜 5筐'],
  [{ cargoName: '西瓜', weightTon: '待定' }, '西瓜', '西瓜'],
  [{}, '', ''],
])('summarises the cargo of %j as "%s", or as "%s" if packages are 件', (waybill, text, otherText) => {
  expect(waybills.cargoText(waybill)).toBe(text)
  expect(waybills.cargoText(waybill, '件')).toBe(otherText)
  // Deriving the summary this way works only while no cargo name in the table contains a space.
  expect(waybills.cargoSummary(waybill)).toBe(text.replaceAll(' ', ' · '))
})

// A long haul takes the city as its destination, then the zone, then the detail, and '' counts as
// missing. Only a long haul gets 保定 as its default start; any other waybill without a start leaves
// that side empty.
it.each([
  [{ transportType: 'LONG_HAUL', destZone: '北口冷库' }, '保定 → 北口冷库'],
  [{ transportType: 'LONG_HAUL', originCity: '郑州', destCity: '北京', destZone: '北口冷库' }, '郑州 → 北京'],
  [
    { transportType: 'LONG_HAUL', destCity: '', destDetail: '山东寿光农产品物流园 3 号库' },
    '保定 → 山东寿光农产品物流园 3 号库',
  ],
  [{ transportType: 'IN_MARKET' }, ' → 场内转运'],
  [{ originZone: '果品区', destZone: '3号库' }, '果品区 → 3号库'],
  [null, ''],
])('shows the route of %j as "%s"', (waybill, text) => {
  expect(waybills.waybillRouteText(waybill)).toBe(text)
})

// After 北京, the 市 of 北京市 goes too. After 城南, the 市 stays because 场 follows: it belongs to 市场, not
// to a city's name.
it.each([
  ['果品区', ' 果品区 B06档口', 'B06档口'],
  ['果品区', 'B06档口', 'B06档口'],
  ['果品区', '果品区', ''],
  [null, 'B06档口', 'B06档口'],
  ['北京', '北京市丰台区中央厨房', '丰台区中央厨房'],
  ['城南', '城南市场 B06', '市场 B06'],
  ['果品区', null, ''],
])('after the place "%s", shows the detail "%s" as "%s"', (place, detail, text) => {
  expect(waybills.detailWithoutPlace(place, detail)).toBe(text)
})

// ONLINE has neither a short text in the status line nor a note of its own, so it reads 已结算. The
// last row has no payment method either, but its `freightId` shows that the freight is settled, so
// the driver isn't told to wait for a choice.
it.each([
  ['PICKED_UP', 'OFFLINE', '运输中', ''],
  ['DELIVERED', 'OFFLINE', '待确认', '已送达 · 本单线下现结，已当面结清，待商户确认后完结'],
  ['DELIVERED', null, '待确认', '已送达 · 待商户确认后完结'],
  ['COMPLETED', 'MONTHLY', '已完成 (月结记账)', '运费 ￥420.00 已计入企业月结账单，月末统一核销'],
  ['COMPLETED', 'ONLINE', '已完成', '运费 ￥420.00 已结算'],
  ['COMPLETED', null, '已完成', '运费 ￥420.00 待商户选择支付方式'],
  ['LOST', null, 'LOST', ''],
  ['COMPLETED', 'MONTHLY', '已完成 (月结记账)', '运费 ￥420.00 已计入企业月结账单，月末统一核销', 8102],
  ['COMPLETED', null, '已完成', '运费 ￥420.00 已结算', 8102],
])(
  'shows %s with payment method %s as "%s", and to the driver as "%s"',
  (status, paymentMethod, text, note, freightId?: number) => {
    const waybill = { status, paymentMethod, freight: 420, freightId }
    expect(waybills.waybillStatusLine(waybill)).toBe(text)
    expect(waybills.driverFreightNote(waybill)).toBe(note)
  },
)

// The error and the difference are worked out independently: -5 is an error, yet still differs
// from 30 by 35. 30.004 differs by less than half a cent, which counts as no difference.
it.each([
  ['28', '', '比应付少收 ￥2.00（抹零/折让）'],
  ['1234.5', '', '比应付多收 ￥1,204.50'],
  ['30.004', '', ''],
  ['0', '', '比应付少收 ￥30.00（抹零/折让）'],
  ['', '请输入正确的实收金额', ''],
  ['12a', '请输入正确的实收金额', ''],
  ['-5', '实收金额不能为负数', '比应付少收 ￥35.00（抹零/折让）'],
])('checks "%s" collected for a freight of 30: "%s" "%s"', (typed, error, difference) => {
  expect(waybills.collectedAmountError(typed)).toBe(error)
  // The grouped format is passed in, hence the comma in ￥1,204.50 (1234.5 - 30).
  expect(waybills.collectedDifference(30, typed, formatYuanGrouped)).toBe(difference)
})
