import type { Message } from '@/api/messages'
import type { OrderView } from '@/api/orders'
import { ORDER_SOURCE } from '@/domain/trade-const'
import { resolveDates, timeText } from '../dates'
import { perMarket, isSameId, type Market } from '../market'
import { tillpayNews } from '../tillpay/seed-news'
import { notices } from './notices'

export interface InboxMessage extends Message {
  createTime: string
  userId: number
  sourceModule: string
}

/** A message to all users in `to`. */
export interface News extends Omit<InboxMessage, 'id' | 'userId' | 'read'> {
  to: readonly number[]
}

const FIRST_ID = 9701
/** When the back end starts, all messages that are older than this have been read. */
const FRESH_HOURS = 6

const OWN_NEWS: News[] = [
  {
    to: [101],
    title: '企业资料变更已通过',
    content: '申请事项：变更开户银行\n审批结果：通过',
    sourceModule: 'dispatch',
    businessType: 'WORKFLOW',
    createTime: '-55m',
  },
  {
    to: [108],
    title: '【质检】检测仪检定即将到期',
    content: '仪器：农残速测仪 2 号\n到期：{+20d}',
    sourceModule: 'quality',
    businessType: 'QUALITY',
    eventCode: 'quality.cert.expiring',
    createTime: '-90m',
  },
  {
    to: [111],
    title: '入驻申请已受理',
    content: '申请企业：丰屿湾安禾鲜菜行\n审核通过后即可发布和交易，请留意消息。',
    sourceModule: 'dispatch',
    createTime: '-120m',
  },
]

export const messages = perMarket(seedMessages)

/**
 * Sends a message to each of the users in `to`:
 * `notify(market, { to: staffOf(market, order.sellerTenantCode), title: '…', sourceModule: 'buy' })`.
 */
export function notify(market: Market, { to, ...news }: Omit<News, 'createTime'>): void {
  for (const userId of to) {
    messages(market).unshift({ id: market.nextId(), ...news, createTime: timeText(), userId, read: false })
  }
}

/** The messages from before the back end started, derived from the sample records. */
function seedMessages(market: Market): InboxMessage[] {
  const fresh = timeText(new Date(market.start.getTime() - FRESH_HOURS * 3_600_000))
  return [
    ...resolveDates(OWN_NEWS, market.start),
    ...orderNews(market),
    ...waybillNews(market),
    ...qualityNews(market),
    ...financeNews(market),
    ...noticeNews(market),
    ...tillpayNews(market),
  ]
    .flatMap(({ to, ...news }) => to.map((userId) => ({ ...news, userId, read: news.createTime < fresh })))
    .map((message, index) => ({ id: FIRST_ID + index, ...message }))
}

/** The `userId` of everybody who can act for a company. */
export function staffOf({ people }: Market, tenantCode: string): number[] {
  return people.filter(({ tenants }) => tenants.includes(tenantCode)).map(({ userId }) => userId)
}

export function withRole({ people }: Market, role: string): number[] {
  return people.filter(({ roles }) => roles.includes(role)).map(({ userId }) => userId)
}

function lines(facts: Record<string, string | undefined>): string {
  const filled = Object.entries(facts).filter(([, value]) => value)
  return filled.map(([label, value]) => `${label}：${value}`).join('\n')
}

export function goodsText({ items }: Market['orders'][number]): string {
  return items.map(({ variety, quantity, unit }) => `${variety} ${quantity}${unit}`).join('、')
}

function yuan(amount: number): string {
  return `￥${amount.toFixed(2)}`
}

/**
 * The message for a step that was taken at `createTime`. No message if this is undefined: the step has not happened
 * yet.
 */
function newsAt(createTime: string | undefined, news: Omit<News, 'createTime'>): News[] {
  return createTime ? [{ ...news, createTime }] : []
}

type Order = Market['orders'][number]

/** The fields of an order that store the times of its steps. */
export type OrderMoment = 'createTime' | 'confirmTime' | 'payTime' | 'deliveryTime' | 'receiptTime' | 'cancelTime'

/** Titles of the messages that the other side gets about an order, by the step and by the side that has taken it. */
const ORDER_NEWS: Readonly<Record<OrderMoment, Partial<Record<OrderView, string>>>> = {
  createTime: { buy: '有新订单待确认', sell: '有新的交付待确认' },
  confirmTime: { buy: '买家已确认成交', sell: '卖家已接单' },
  payTime: { buy: '买家已付款', sell: '卖家已登记收款' },
  deliveryTime: { sell: '卖家已发货' },
  receiptTime: { buy: '买家已收货' },
  cancelTime: { buy: '买家取消了订单', sell: '卖家取消了订单' },
}

export const ORDER_MOMENTS = Object.keys(ORDER_NEWS) as OrderMoment[]

/** The side that usually takes a step of an order. Sample orders don't record who has taken it. */
export function usualSide(moment: OrderMoment, { status, sourceType, initiatorSide }: Order): OrderView {
  if (moment === 'cancelTime') return status === 6 ? 'sell' : 'buy'
  const isPeriodOfSeller = sourceType === ORDER_SOURCE.AGREEMENT && initiatorSide !== 'A'
  const isFromSeller = sourceType === ORDER_SOURCE.STALL || isPeriodOfSeller
  if (moment === 'createTime') return isFromSeller ? 'sell' : 'buy'
  if (moment === 'confirmTime') return isFromSeller ? 'buy' : 'sell'
  return moment === 'deliveryTime' ? 'sell' : 'buy'
}

/**
 * For `notify`: the receivers of a message about an order, and its link to the order. `by` is the side that has done
 * something; the other side gets the message.
 */
export function aboutOrder(market: Market, order: Order, by: OrderView) {
  return {
    to: staffOf(market, by === 'buy' ? order.sellerTenantCode : order.buyerTenantCode),
    sourceModule: 'buy',
    businessType: 'TRADE_ORDER',
    businessId: order.id,
    businessNo: order.bizNo,
  }
}

/** Steps that the other side has to answer. While the order has this status, the message about the step is a to-do. */
const AWAITED: Readonly<Partial<Record<OrderMoment, number>>> = { createTime: 1, deliveryTime: 3 }

export function momentNews(market: Market, order: Order, moment: OrderMoment, by: OrderView): Omit<News, 'createTime'> {
  const facts = { 订单号: order.bizNo, 商品: goodsText(order) }
  const contents: Record<OrderMoment, string> = {
    createTime: `【订单】${lines(facts)}${by === 'buy' ? '请在确认后安排发货。' : '请核对后确认。'}`,
    confirmTime: lines({ ...facts, 金额: yuan(order.amount) }),
    payTime: lines({
      订单号: order.bizNo,
      金额: yuan(order.paidAmount),
      下一步: by === 'buy' && order.status === 2 ? '请备货' : undefined,
    }),
    deliveryTime: lines({ ...facts, 送到: order.deliveryAddr }),
    receiptTime: lines(facts),
    cancelTime: lines({ ...facts, 原因: order.cancelRemark }),
  }
  if (moment === 'createTime' && order.sourceType === ORDER_SOURCE.AUCTION) {
    // Nobody has to confirm this order, since a bid is binding. So the message is no to-do.
    return { ...aboutOrder(market, order, by), title: '【订单】竞拍已成交', content: lines(facts), todoFlag: undefined }
  }
  const awaited = AWAITED[moment]
  const isRejected = moment === 'cancelTime' && order.status === 6
  return {
    ...aboutOrder(market, order, by),
    title: `【订单】${isRejected ? '卖家没有接单' : ORDER_NEWS[moment][by]}`,
    content: contents[moment],
    todoFlag: awaited === undefined ? undefined : order.status === awaited ? '1' : '0',
  }
}

function orderNews(market: Market): News[] {
  return market.orders.flatMap((order) =>
    ORDER_MOMENTS.flatMap((moment) =>
      newsAt(order[moment], momentNews(market, order, moment, usualSide(moment, order))),
    ),
  )
}

type Waybill = Market['waybills'][number]

/** The messages about the steps of a waybill, by the field that stores the time of the step. */
const WAYBILL_NEWS = {
  acceptedAt: { to: 'merchant', title: '司机已接单', eventCode: 'logistics.order.accepted' },
  pickedUpAt: { to: 'merchant', title: '司机已取货', eventCode: 'logistics.order.picked_up' },
  deliveredAt: { to: 'merchant', title: '货物已送达，请确认', eventCode: 'logistics.order.delivered' },
  completedAt: { to: 'driver', title: '运单已完成', eventCode: 'logistics.order.completed' },
  cancelledAt: { to: 'driver', title: '商户取消了运单', eventCode: 'logistics.order.cancelled' },
} as const

/** The fields of a waybill that store the times of its steps. */
export type WaybillMoment = keyof typeof WAYBILL_NEWS

const WAYBILL_MOMENTS = Object.keys(WAYBILL_NEWS) as WaybillMoment[]

/** For `notify`: the receivers of a message about a waybill, and its link to the waybill. */
export function aboutWaybill(market: Market, waybill: Waybill, to: 'merchant' | 'driver') {
  const { tenantCode, driverUserId } = waybill
  return {
    to: to === 'merchant' ? staffOf(market, tenantCode) : driverUserId ? [driverUserId] : [],
    sourceModule: 'logistics',
    businessType: 'LOGISTICS_ORDER',
    businessId: waybill.id,
    businessNo: waybill.orderNo,
  }
}

export function waybillMomentNews(market: Market, waybill: Waybill, moment: WaybillMoment): Omit<News, 'createTime'> {
  const { to, title, eventCode } = WAYBILL_NEWS[moment]
  const driver = market.people.find(({ userId }) => isSameId(userId, waybill.driverUserId))
  const plate = market.vehicles.find(({ vehicleId }) => isSameId(vehicleId, waybill.vehicleId))?.plateNo
  const carrier = { 司机: [driver?.nickName, plate].filter(Boolean).join(' ') }
  const cargo = { 货物: `${waybill.cargoName} ${waybill.weightTon}吨` }
  const contents: Record<WaybillMoment, string> = {
    acceptedAt: lines({ ...carrier, ...cargo }),
    pickedUpAt: lines({ ...carrier, ...cargo }),
    deliveredAt: lines({ ...cargo, 送到: waybill.destDetail }),
    completedAt: lines({ ...cargo, 运费: yuan(waybill.freight) }),
    cancelledAt: lines({ ...cargo, 原因: waybill.cancelReason }),
  }
  const isAwaited = waybill.status === 'DELIVERED'
  return {
    ...aboutWaybill(market, waybill, to),
    title: `【物流】${title}`,
    content: contents[moment],
    eventCode,
    todoFlag: moment === 'deliveredAt' ? (isAwaited ? '1' : '0') : undefined,
  }
}

function waybillNews(market: Market): News[] {
  return market.waybills.flatMap((waybill) =>
    WAYBILL_MOMENTS.flatMap((moment) => newsAt(waybill[moment], waybillMomentNews(market, waybill, moment))),
  )
}

function qualityNews(market: Market): News[] {
  const bookings = market.bookings.map((booking) => ({
    to: staffOf(market, booking.tenantCode),
    title: booking.direction === '1' ? '【质检】入场预约已提交' : '【质检】出场预约已提交',
    content: lines({ 时间: `${booking.bookingDate} ${booking.timeSlot}` }),
    sourceModule: 'quality',
    businessType: 'QUALITY',
    eventCode: 'quality.booking.created',
    businessId: booking.bookingId,
    businessNo: booking.bookingNo,
    createTime: booking.createTime,
  }))
  const results = market.tests
    .filter(({ issued }) => issued)
    .map((test) => ({
      to: staffOf(market, test.tenantCode),
      title: test.testResult === '1' ? '【质检】样品检测合格' : '【质检】样品检测不合格',
      content: lines({ 样品: test.samples.map(({ sampleName }) => sampleName).join('、'), 方法: test.methodName }),
      sourceModule: 'quality',
      businessType: 'QUALITY',
      eventCode: 'quality.test.finished',
      businessId: test.testId,
      businessNo: test.testNo,
      createTime: test.sampleTime,
    }))
  return [...bookings, ...results]
}

function financeNews(market: Market): News[] {
  return market.pledges.flatMap((pledge) =>
    newsAt(pledge.registerTime, {
      to: staffOf(market, pledge.tenantCode),
      title: '【金融】质押贷款已放款',
      content: lines({ 金额: yuan(pledge.pledgeAmount), 到期: pledge.dueDate }),
      sourceModule: 'finance',
      businessType: 'FINANCE',
      eventCode: 'finance.disburse.done',
      businessId: pledge.pledgeId,
      businessNo: pledge.pledgeNo,
    }),
  )
}

/** The market's notices. Everybody who has a role gets them, so newcomers don't. */
function noticeNews(market: Market): News[] {
  const to = market.people.filter(({ roles }) => roles.length).map(({ userId }) => userId)
  return notices(market).map(({ noticeTitle, summary, createTime }) => ({
    to,
    title: noticeTitle,
    content: summary,
    sourceModule: 'dispatch',
    createTime,
  }))
}
