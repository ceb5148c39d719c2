/*
 * Checks the wording of the bottom bar note, one table row per role and waybill state. Text and
 * hint are compared as one joined string, and the colors are left out.
 */
import { expect, it } from 'vitest'
import { barNote } from './bar-notes'

const READ_ONLY = '全盘订单监控视角只读'
const LATER = '调度干预（改派司机 / 强制完结）将在后续版本开放'

it.each([
  ['driver', { status: 'DELIVERED' }, '已送达 · 待商户确认后完结'],
  ['driver', { status: 'COMPLETED', freight: 40 }, '订单交易已完成 运费 ￥40.00 待商户选择支付方式'],
  [
    'driver',
    { status: 'COMPLETED', paymentMethod: 'OFFLINE', freight: 1300 },
    '订单交易已完成 运费 ￥1,300.00 线下现结，已结清',
  ],
  ['driver', { status: 'ACCEPTED' }, '当前状态暂无可执行的司机端操作 若状态刚变化，下拉页面即可刷新重试'],
  ['merchant', { status: 'COMPLETED', paymentMethod: 'OFFLINE' }, '运单已完结，运费已结算'],
  ['merchant', { status: 'COMPLETED', paymentMethod: 'MONTHLY', freightId: 8102 }, '运单已完结，运费已结算'],
  ['merchant', { status: 'COMPLETED', paymentMethod: 'MONTHLY' }, '运单已完结，运费已计入企业月结账单'],
  ['merchant', { status: 'CANCELLED' }, '当前状态暂无商户端可执行操作'],
  ['admin', { status: 'PICKED_UP' }, `${READ_ONLY} ${LATER}`],
  ['auto', { status: 'COMPLETED' }, READ_ONLY],
] as const)('shows this note to the %s for %o: %s', (role, waybill, note) => {
  const { text, hint } = barNote({ id: 1, ...waybill }, role)
  // Merchant notes have no hint and a closed waybill gives other roles an empty one. Without the
  // filter, join would leave a trailing space in both cases.
  expect([text, hint].filter(Boolean).join(' ')).toBe(note)
})
