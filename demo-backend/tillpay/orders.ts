/*
 * Holds the rules by which a purchase order moves from draft to completion, and works out the
 * broker's balance from it. The order is created, submitted, confirmed or rejected, and then paid,
 * with the status checked before the stored order changes. payOrder sets waitsSince; after that no
 * timer runs, but currentOrders carries the order through payment, invoice and completion whenever
 * orders are read. Balances aren't stored: flowsOf and accountOf derive them from incomes and
 * orders. The checks rely on refuse not returning, since the lines after them go on with the
 * checked values.
 */
import type { BrokerFundFlow } from '@/api/tillpay-broker'
import type { BrokerOrderInput } from '@/api/tillpay-broker-orders'
import type { TillpayOrder } from '@/api/tillpay-orders'
import { fenToYuanText } from '@/domain/tillpay'
import { INVOICE_STATUS, ORDER_STATUS, PAY_STATUS } from '@/domain/tillpay-order'
import { findFile } from '../common/uploads'
import { datedNumber, timeText } from '../dates'
import { refuse } from '../envelope'
import { companyOf, isSameId, type Market } from '../market'
import { notify } from '../messages/news'
import { type Member, memberOf } from './members'
import { goodsText, incomes, lineOf, type Order, orders, productCode, totalOf } from './seed-orders'

const CHANGED = '订单状态已变化'

// ---- the simulated bank and tax office. Each step happens a minute after the one before.

const STEP_MS = 60_000

/** All orders, latest first, after the simulated bank and tax office have taken the steps that are due. */
export function currentOrders(market: Market): Order[] {
  // Several steps may be due at once if nobody has read the orders for a while. Paid at 10:00 and
  // read at 10:05, an order takes all three: payment (due 10:01), invoice (10:02) and completion
  // (10:03).
  for (const order of orders(market)) while (isDue(order)) takeNextStep(market, order)
  // Sorts a copy, so the stored list keeps its own order. Times are compared as text, and of two
  // equal times the higher id comes first.
  return [...orders(market)].sort((a, b) => b.purchaseTime.localeCompare(a.purchaseTime) || b.id - a.id)
}

/**
 * An order without waitsSince is never due, which is also what ends the loop in currentOrders.
 */
function isDue({ waitsSince }: Order): boolean {
  return waitsSince !== undefined && waitsSince <= timeText(new Date(Date.now() - STEP_MS))
}

function takeNextStep(market: Market, order: Order): void {
  // Counts from the former waiting time and not from now, so a late read yields the same times as
  // a punctual one.
  const next = timeText(new Date(new Date(order.waitsSince!).getTime() + STEP_MS))
  if (order.payStatus === PAY_STATUS.UNDER_WAY) {
    Object.assign(order, { payStatus: PAY_STATUS.PAID, invoiceStatus: INVOICE_STATUS.UNDER_WAY, waitsSince: next })
    notifyAbout(market, order, 'farmer', '货款已到账')
    notifyAbout(market, order, 'broker', '支付成功')
  } else if (order.invoiceStatus === INVOICE_STATUS.UNDER_WAY) {
    const invoiceNo = datedNumber('2613', market.nextId())
    Object.assign(order, { invoiceStatus: INVOICE_STATUS.ISSUED, invoiceNo, waitsSince: next })
    notifyAbout(market, order, 'farmer', '发票已开具')
    notifyAbout(market, order, 'broker', '发票已开具')
  } else {
    // Neither payment nor invoice is under way any more, so this is the last step, and clearing
    // waitsSince stops the chain.
    Object.assign(order, { orderStatus: ORDER_STATUS.COMPLETED, waitsSince: undefined })
  }
}

// ---- steps of the broker and the farmer. Each one refuses orders whose status doesn't allow it.

export function createOrder(market: Market, broker: Member, input: BrokerOrderInput): Order {
  refuseUnlessSigned(broker)
  const id = market.nextId()
  const order: Order = {
    id,
    partnerOrderNo: datedNumber('HT', id),
    brokerUserId: broker.userId,
    merchantTenantCode: broker.merchantTenantCode!,
    recordMethod: 2,
    ...contentOf(market, input),
    orderStatus: ORDER_STATUS.DRAFT,
    payStatus: PAY_STATUS.OPEN,
  }
  // Comes after contentOf has accepted the input, so a refused order is never stored.
  orders(market).push(order)
  return order
}

/** Changes a draft or a rejected order. A rejected order becomes a draft again. */
export function changeOrder(market: Market, order: Order, input: BrokerOrderInput): void {
  refuseUnless(order.orderStatus === ORDER_STATUS.DRAFT || order.orderStatus === ORDER_STATUS.REJECTED)
  // contentOf finishes before anything is assigned, so refused input leaves the order untouched.
  // The former lines all give way to the single line from the input, while recordMethod stays as
  // it was.
  Object.assign(order, contentOf(market, input), { orderStatus: ORDER_STATUS.DRAFT, rejectReason: undefined })
}

function contentOf(market: Market, input: BrokerOrderInput) {
  const { productCode: code, quantity, unitPrice, purchaseTime, transactionLocation, remark } = input
  const farmer = memberOf(market, input.farmerUserId)
  if (farmer?.roleType !== 'FARMER') return refuse('农户不存在')
  // Finds the variety by building the code of each one: 'SP10010103' leads to categoryId 10010103.
  const variety = market.varieties.find(({ categoryId }) => productCode(categoryId) === code) ?? refuse('商品不存在')
  // Written as !(x > 0) so that NaN and missing values are refused along with zero and negative
  // ones.
  if (!(quantity > 0) || !(unitPrice > 0)) refuse('请核对数量和单价')
  // `unitPrice` is still in yuan here; lineOf turns it into fen. Attachment addresses for which no
  // file is found are dropped without a message.
  return {
    farmerUserId: farmer.userId,
    purchaseTime,
    transactionLocation,
    remark,
    items: [lineOf(market, market.nextId(), variety.categoryId, quantity, unitPrice)],
    fileIds: input.attachmentUrls.flatMap((url) => findFile(market, url)?.ossId ?? []),
  }
}

export function submitOrder(market: Market, order: Order): void {
  refuseUnless(order.orderStatus === ORDER_STATUS.DRAFT)
  // Checked again although createOrder has done so, because signStatus may have changed since the
  // draft was made.
  refuseUnlessSigned(memberOf(market, order.brokerUserId)!)
  order.orderStatus = ORDER_STATUS.SUBMITTED
  notifyAbout(market, order, 'farmer', '采购单待您确认')
}

export function confirmOrder(market: Market, order: Order): void {
  refuseUnless(order.orderStatus === ORDER_STATUS.SUBMITTED)
  order.orderStatus = ORDER_STATUS.CONFIRMED
  notifyAbout(market, order, 'broker', '农户已确认采购单')
}

export function rejectOrder(market: Market, order: Order, rejectReason: string): void {
  refuseUnless(order.orderStatus === ORDER_STATUS.SUBMITTED)
  Object.assign(order, { orderStatus: ORDER_STATUS.REJECTED, rejectReason })
  notifyAbout(market, order, 'broker', '农户驳回了采购单', rejectReason)
}

/** Cancels an order. Drafts and rejected orders are deleted, since no farmer is waiting for them. */
export function cancelOrder(market: Market, order: Order, reason: string): void {
  const { orderStatus, payStatus } = order
  // Relies on the numeric order of the statuses: going by ORDER_LABELS, 1 to 4 pass, while 5
  // (closed) and 6 (completed) don't. An order whose payment has failed is refused too, since its
  // payStatus is no longer OPEN.
  refuseUnless(payStatus === PAY_STATUS.OPEN && orderStatus < ORDER_STATUS.CLOSED)
  if (orderStatus === ORDER_STATUS.DRAFT || orderStatus === ORDER_STATUS.REJECTED) {
    // `order` must be the stored object itself. For a copy, indexOf would give -1 and splice would
    // remove the last order of the list.
    orders(market).splice(orders(market).indexOf(order), 1)
  } else {
    order.orderStatus = ORDER_STATUS.CLOSED
    notifyAbout(market, order, 'farmer', '采购单已作废', reason)
  }
}

export function payOrder(market: Market, order: Order): void {
  // A failed payment may be tried again.
  const isOpen = order.payStatus === PAY_STATUS.OPEN || order.payStatus === PAY_STATUS.FAILED
  refuseUnless(order.orderStatus === ORDER_STATUS.CONFIRMED && isOpen)
  refuseUnlessSigned(memberOf(market, order.brokerUserId)!)
  if (!memberOf(market, order.farmerUserId)!.cards.length) refuse('农户还没有绑定收款银行卡')
  // This order isn't UNDER_WAY yet, so its own total isn't part of the frozen amount. A balance
  // equal to the total is enough.
  if (accountOf(market, order.brokerUserId).availableBalance < totalOf(order)) refuse('经纪人账户余额不足')
  const now = timeText()
  // UNDER_WAY freezes the amount in accountOf, and waitsSince starts the automatic steps. payTime
  // keeps this moment even though the payment succeeds later.
  Object.assign(order, { payStatus: PAY_STATUS.UNDER_WAY, payFailReason: undefined, payTime: now, waitsSince: now })
}

function refuseUnless(isAllowed: boolean): void {
  if (!isAllowed) refuse(CHANGED)
}

function refuseUnlessSigned({ signStatus }: Member): void {
  if (signStatus !== 2) refuse('尚未与企业签约，暂不能下单')
}

function notifyAbout(market: Market, order: Order, to: 'farmer' | 'broker', title: string, reason?: string): void {
  const texts = [`订单号：${order.partnerOrderNo}`, goodsText(order.items), `金额：${fenToYuanText(totalOf(order))}`]
  notify(market, {
    to: [to === 'farmer' ? order.farmerUserId : order.brokerUserId],
    title,
    content: [...texts, ...(reason ? [`原因：${reason}`] : [])].join('\n'),
    sourceModule: 'tillpay',
    businessType: 'TILLPAY_ORDER',
    businessId: order.id,
    businessNo: order.partnerOrderNo,
  })
}

// ---- the broker's money

/** What a broker has received and paid, latest first, each with the balance after it. In fen. */
export function flowsOf(market: Market, broker: number): BrokerFundFlow[] {
  const income = incomes(market).filter(({ userId }) => userId === broker)
  const spent = currentOrders(market).filter((order) => order.brokerUserId === broker && isPaid(order))
  // The running balance needs the flows oldest first, so they are reversed only after it has been
  // added. Income of 500 and then a payment of 200 give 500 and 300, returned as 300, 500. The
  // first flow therefore holds the current balance.
  let balance = 0
  return [
    ...income.map(({ userId: _, ...flow }) => ({ ...flow, direction: 1 })),
    ...spent.map((order) => {
      return { flowNo: `LS${order.id}`, flowTime: order.payTime!, flowType: 2, amount: totalOf(order), direction: 2 }
    }),
  ]
    .sort((a, b) => a.flowTime.localeCompare(b.flowTime))
    .map((flow) => ({ ...flow, balance: (balance += flow.direction === 1 ? flow.amount : -flow.amount) }))
    .reverse()
}

/**
 * Payments under way are missing from the flows, so they are subtracted here. In the sample data
 * broker 104 has a balance of 543286 fen and one payment of 43286 under way (188.2 kg at 2.3
 * yuan), which leaves 500000 available. Without any flows the balance counts as 0.
 */
export function accountOf(market: Market, broker: number): { availableBalance: number; frozenBalance: number } {
  const frozenBalance = currentOrders(market)
    .filter(({ brokerUserId, payStatus }) => brokerUserId === broker && payStatus === PAY_STATUS.UNDER_WAY)
    .reduce((sum, order) => sum + totalOf(order), 0)
  return { availableBalance: (flowsOf(market, broker)[0]?.balance ?? 0) - frozenBalance, frozenBalance }
}

// ---- single orders

export function findOrder(among: readonly Order[], wanted: unknown): Order {
  // The search stays within the orders passed in, so an order outside `among` gets the same
  // refusal as one that doesn't exist.
  return among.find(({ id }) => isSameId(id, wanted)) ?? refuse('订单不存在')
}

export function isPaid({ payStatus }: Order): boolean {
  return payStatus === PAY_STATUS.PAID
}

/** Whether the farmer still has to confirm the order, or to be paid for it. */
export function isOpen(order: Order): boolean {
  // A confirmed order counts as open while its payment is under way or has failed. Once paid it
  // doesn't, even though it stays CONFIRMED until the invoice is done.
  const { SUBMITTED, CONFIRMED } = ORDER_STATUS
  return order.orderStatus === SUBMITTED || (order.orderStatus === CONFIRMED && !isPaid(order))
}

// ---- responses

const ORDER_LABELS = ['', '草稿', '已驳回', '待确认', '待结算', '已关闭', '已完成']
/**
 * The status number is the position in these lists, so their order must follow the status
 * constants. ORDER_LABELS starts with an empty text because its first label belongs to 1.
 */
const PAY_LABELS = ['未支付', '支付中', '支付失败', '已支付']
/**
 * Position 0 is a real status here, so orderRow tests for undefined and not for a falsy value.
 */
const INVOICE_LABELS = ['开票中', '已开票', '开票失败']

/** An order as a row of a list, with the fields that both sides see. */
export function orderRow(market: Market, order: Order): TillpayOrder {
  const { orderStatus, payStatus, invoiceStatus, recordMethod, items } = order
  // Needs at least one line in `items`, for firstUnitPrice. Amounts stay in fen, and merchantName
  // is undefined if the company isn't found.
  return {
    id: order.id,
    partnerOrderNo: order.partnerOrderNo,
    orderStatus,
    orderStatusLabel: ORDER_LABELS[orderStatus],
    payStatus,
    payStatusLabel: PAY_LABELS[payStatus],
    invoiceStatus,
    invoiceStatusLabel: invoiceStatus === undefined ? '未开票' : INVOICE_LABELS[invoiceStatus],
    invoiceNo: order.invoiceNo,
    recordMethod,
    recordMethodLabel: recordMethod === 1 ? '智能秤' : '手动录入',
    merchantName: companyOf(market, order.merchantTenantCode)?.companyName,
    purchaseTime: order.purchaseTime,
    totalAmount: totalOf(order),
    firstUnitPrice: items[0]!.unitPrice,
    goodsSummary: goodsText(items),
    rejectReason: order.rejectReason,
    payFailReason: order.payFailReason,
  }
}
