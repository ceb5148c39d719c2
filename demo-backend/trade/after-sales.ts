/*
 * Opens after-sales cases on orders, answers them for the other side, and shows them. A case is
 * kept in two parts: its type, status and log are in cases, while reason, amount and time are in
 * the order's afterSale, joined by afterSaleId. Opening a case writes both parts and schedules
 * answer, which later changes the same case object and the order. The detail page puts the two
 * parts together again.
 */
import { Hono } from 'hono'
import type { AfterSale, AfterSaleLog, NewAfterSale } from '@/api/after-sales'
import type { OrderView } from '@/api/orders'
import type { Tour, Write } from '../app'
import { datedNumber, timeText } from '../dates'
import { fullAddress, ok, refuse } from '../envelope'
import { doOnce } from '../idempotency'
import { companyOf, type Market, perMarket, isSameId } from '../market'
import { scheduleSteps } from '../scheduled-steps'
import type { Demo } from '../session'
import { cancelIfRefunded, stepsOf } from './order-steps'
import { tenantCodeOf, type DemoOrder, applyStep, orderToChange, ownOrder, refund } from './orders'

/**
 * A type added here needs an entry in ANSWERS too, because answer looks it up without a fallback.
 */
const TYPES: Readonly<Record<string, string>> = { 1: '退款', 2: '换货', 3: '争议' }
const STATES: Readonly<Record<string, string>> = { 10: '待处理', 30: '平台介入中', 40: '已退款', 70: '已完成' }
/** The other side's answer to each of `TYPES`, and the status of the case after it. */
const ANSWERS: Readonly<Record<string, readonly [string, string]>> = {
  1: ['同意退款', '40'],
  2: ['同意换货', '70'],
  3: ['同意和解', '70'],
}

export const TOUR: Tour[] = [
  { url: '/pages-trade/order/after-sale?id=4011&view=buy', as: '02' },
  { url: '/pages-trade/order/after-sale?id=4011&view=sell', as: '01', note: '卖方' },
  { url: '/pages-trade/order/after-sale', as: '02', note: '没有订单' },
  { url: '/pages-trade/order/after-sale-detail?id=4601', as: '26', note: '争议中' },
  { url: '/pages-trade/order/after-sale-detail?id=4602', as: '06', note: '已退款' },
  { url: '/pages-trade/order/review?id=4011&view=buy', as: '02' },
  { url: '/pages-trade/order/review?id=4011&view=sell', as: '01', note: '卖方' },
]

export const WRITES: Write[] = [
  {
    url: '/pages-trade/order/after-sale?id=4011&view=buy',
    as: '02',
    fill: { 退款金额: '23', 原因说明: '少了十把' },
    tap: ['提交申请'],
    // Looks at two steps only, so later steps of the order don't disturb the comparison.
    look: (market) => stepsOf(market, 4011).slice(0, 2),
    result: [920, '申请退款'],
  },
  {
    url: '/pages-trade/order/review?id=4011&view=sell',
    as: '01',
    tap: ['提交评价'],
    look: (market) => market.orders.find(({ id }) => id === 4011)?.reviews?.length,
    result: 1,
  },
]

/** An after-sales case. Its reason, amount and time are in the order. */
interface Case {
  afterSaleId: number
  type: string
  status: string
  /**
   * Set once a refund has been agreed; exchanges and disputes have none.
   */
  refundNo?: string
  /**
   * Paths within the demo back end. The detail route turns them into full addresses for the host
   * of the request.
   */
  evidence?: readonly string[]
  logs: AfterSaleLog[]
}

/**
 * These samples hold half of each case. The order with the same afterSaleId must exist in the
 * market, or the detail page can't show them.
 */
const cases = perMarket((): Case[] => [
  {
    afterSaleId: 4601,
    type: '3',
    status: '30',
    evidence: ['app/trade/after-sale/evidence/beans.PNG', 'places/paper.svg'],
    logs: [
      { logId: 1, actionName: '不同意', operatorNickName: '符亚明', createTime: '-1d 10:25', remark: '装车时是好的' },
      { logId: 2, actionName: '平台介入', operatorName: '市场客服', createTime: '-1d 11:00' },
    ],
  },
  {
    afterSaleId: 4602,
    type: '1',
    status: '40',
    refundNo: 'TK{-3}602',
    logs: [{ logId: 3, actionName: '同意退款', operatorNickName: '葛长顺', createTime: '-3d 12:10' }],
  },
])

export const routes = new Hono<Demo>()

routes.post('/app/trade/order/after-sale', async (c) => {
  const request = await c.req.json<NewAfterSale>()
  // The checks and changes all run inside doOnce, so that a request sent twice doesn't open a
  // second case or schedule a second answer.
  await doOnce(c, request, () => {
    const { type, reason } = request
    const { market, order, by } = orderToChange(c, request.orderId, 'canAfterSale')
    // The amount counts for refunds only. For an exchange or a dispute it is stored as 0, whatever
    // the request says.
    const refundAmount = type === '1' ? Number(request.amount) : 0
    if (by.side === 'sell' && type !== '3') refuse('卖方只能发起争议')
    // Written as a negated condition so that NaN, from an amount that isn't a number, is refused
    // as well. With 50 paid, 50 passes, while 0 and 50.01 don't.
    if (type === '1' && !(refundAmount > 0 && refundAmount <= order.paidAmount)) refuse('退款金额不正确')
    if (!reason.trim()) refuse('请填写原因说明')

    const afterSale = { afterSaleId: market.nextId(), reason, refundAmount, createTime: timeText() }
    // The case and the order's afterSale share this id, which is their only link.
    const opened: Case = { afterSaleId: afterSale.afterSaleId, type, status: '10', logs: [] }
    cases(market).push(opened)
    const title = type === '3' ? '发起争议' : `申请${TYPES[type]}`
    // A dispute sets the flag to 1. Other types keep the order's present value, so they don't end
    // a dispute that is already there.
    applyStep(market, order, by, { title, remark: reason }, { afterSale, disputed: type === '3' ? 1 : order.disputed })
    // The answer comes from the side opposite to the one that opened the case. The closure keeps
    // the stored case object itself, so the changes made in answer show up in cases.
    scheduleSteps(market, () => answer(market, order, by.side === 'buy' ? 'sell' : 'buy', opened))
  })
  return ok(c, null)
})

/** Answers a case for the other side, since the app has no page for that. */
function answer(market: Market, order: DemoOrder, side: OrderView, opened: Case): void {
  const [title, status] = ANSWERS[opened.type]!
  const operatorNickName = companyOf(market, tenantCodeOf(order, side))?.contactUserName
  opened.status = status
  opened.logs.push({ logId: market.nextId(), actionName: title, operatorNickName, createTime: timeText() })
  // An exchange or a settled dispute moves no money: it clears the dispute flag and ends here.
  // Only refunds go on.
  if (opened.type !== '1') return applyStep(market, order, { side }, { title }, { disputed: 0 })
  opened.refundNo = datedNumber('TK', opened.afterSaleId)
  // The refund is booked before cancelIfRefunded, which has to judge the order with this refund
  // included.
  refund(market, order, { side }, title, order.afterSale!.refundAmount)
  cancelIfRefunded(market, order, { side })
}

routes.get('/app/trade/after-sale/detail', (c) => {
  const { market } = c.var
  // The id arrives as text while afterSaleId is a number, hence isSameId instead of a plain
  // comparison.
  const id = c.req.query('id')
  const found = cases(market).find(({ afterSaleId }) => isSameId(afterSaleId, id)) ?? refuse('售后单不存在')
  const { afterSaleId, type, status, evidence = [], refundNo, logs } = found
  // A case doesn't know its order, so the orders are searched for the one that carries this case.
  const about = market.orders.find(({ afterSale }) => afterSale?.afterSaleId === afterSaleId)
  // Going through ownOrder ties access to the case to access to the order. If no order carries the
  // case, ownOrder gets undefined.
  const { order } = ownOrder(c, about?.id)
  const { reason, refundAmount, createTime } = order.afterSale!
  return ok<AfterSale>(c, {
    afterSaleNo: `SH${afterSaleId}`,
    orderNo: order.bizNo,
    typeText: TYPES[type],
    status,
    statusText: STATES[status],
    amount: refundAmount,
    refundNo,
    newOrderNo: undefined,
    rejectReason: undefined,
    arbitrationResult: undefined,
    applyTime: createTime,
    reason,
    evidence: evidence.map((path) => fullAddress(c.req.url, path)).join(', '),
    logs,
  })
})

/**
 * The app shows evidence as a picture if its URL ends in .png, .jpg or the like, but not in .svg. So this path
 * redirects to a drawing.
 */
routes.get('/app/trade/after-sale/evidence/beans.PNG', (c) => c.redirect(fullAddress(c.req.url, 'goods/cowpea.svg')))
