/*
 * Serves the farmer's pages: home, identity code, orders, and the money earned. Nearly everything
 * starts from `soldBy`, which picks the farmer's orders and leaves out drafts; single orders are
 * then searched within that list. Sums, flows and partner companies are worked out from these
 * orders at each request, so they follow a change of status by themselves. The farmer can change
 * an order only by confirming or rejecting it, which functions from `./orders` carry out.
 */
import { Hono, type Context } from 'hono'
import type { FarmerAccountSummary, FarmerFundFlow, FarmerHomeSummary, PartnerCompany } from '@/api/tillpay'
import type { TillpayOrder } from '@/api/tillpay-orders'
import { sumMoney } from '@/domain/money'
import { ORDER_STATUS } from '@/domain/tillpay-order'
import type { Tour, Write } from '../app'
import { fileAddress, findFile } from '../common/uploads'
import { ok, okPage, refuse } from '../envelope'
import { companyOf, type Market, isSameId } from '../market'
import { messages } from '../messages/news'
import type { Demo } from '../session'
import { farmerCode, invoicePdf } from './broker-orders'
import { latestNews } from './brokers'
import { type Member, memberOf, phoneOf, signedInMember, statusOf } from './members'
import { confirmOrder, currentOrders, findOrder, isPaid, orderRow, rejectOrder } from './orders'
import { type Order, totalOf } from './seed-orders'

export const TOUR: Tour[] = [
  { url: '/pages-tillpay/home/index', as: '03' },
  { url: '/pages-tillpay/home/index', as: '32', note: '没有订单' },
  { url: '/pages-tillpay/order/detail?id=9402', as: '03', note: '已驳回，附件要登录' },
  { url: '/pages-tillpay/order/detail?id=9403', as: '03', note: '待确认' },
  { url: '/pages-tillpay/order/detail?id=9410', as: '03', note: '已开票' },
  { url: '/pages-tillpay/account/index', as: '03' },
  { url: '/pages-tillpay/account/index', as: '32', note: '没有流水' },
  { url: '/pages-tillpay/partner/index', as: '03' },
  { url: '/pages-tillpay/partner/index', as: '32', note: '没有合作企业' },
  { url: '/pages-tillpay/profile/index', as: '03' },
  { url: '/pages-tillpay/profile/index', as: '31', note: '待绑卡' },
]

/**
 * Both entries begin with order 9403 waiting for the farmer's answer, and both expect exactly one
 * message. They therefore need a fresh market each: after the first, the order is already
 * answered.
 */
export const WRITES: Write[] = [
  {
    url: '/pages-tillpay/order/detail?id=9403',
    as: '03',
    tap: ['确认订单', '确认'],
    look: answerTo9403,
    result: [ORDER_STATUS.CONFIRMED, ['农户已确认采购单']],
  },
  {
    url: '/pages-tillpay/order/detail?id=9403',
    as: '03',
    open: '驳回',
    secrets: { 驳回订单: '少记了 20 公斤' },
    tap: ['提交驳回'],
    look: answerTo9403,
    result: [ORDER_STATUS.REJECTED, ['农户驳回了采购单']],
  },
]

/** For the tests in `WRITES`: the status of order 9403, and the messages that the broker got about it. */
function answerTo9403(market: Market) {
  // User 104 is the broker of the order. Messages to other users about the same order don't count.
  const news = messages(market).filter(({ userId, businessId }) => userId === 104 && isSameId(businessId, 9403))
  return [findOrder(currentOrders(market), 9403).orderStatus, news.map(({ title }) => title)]
}

/** The orders that a farmer can see, latest first. Only the broker can see drafts. */
export function soldBy(market: Market, { userId }: Member): Order[] {
  // A draft is missing from this list, so for the farmer's routes it is like an order that doesn't
  // exist. The sequence of `currentOrders` is kept, and the home page and the partner list rely on
  // it.
  return currentOrders(market).filter(
    ({ farmerUserId, orderStatus }) => farmerUserId === userId && orderStatus !== ORDER_STATUS.DRAFT,
  )
}

/**
 * An order counts as trade from the farmer's confirmation on, even before it is paid. Submitted,
 * rejected and closed orders don't count.
 */
function isAgreed({ orderStatus }: Order): boolean {
  return orderStatus === ORDER_STATUS.CONFIRMED || orderStatus === ORDER_STATUS.COMPLETED
}

/**
 * In hundredths of a yuan, like `totalOf`. An empty list gives 0.
 */
function sumOf(orders: readonly Order[]): number {
  return orders.reduce((sum, order) => sum + totalOf(order), 0)
}

/**
 * The farmer gets the broker's full phone number, while the broker sees the farmer's only in
 * masked form. Throws if the broker isn't a member of this market.
 */
export function soldRow(market: Market, order: Order): TillpayOrder {
  const broker = memberOf(market, order.brokerUserId)!
  return { ...orderRow(market, order), brokerName: broker.realName, brokerPhone: phoneOf(market, broker) }
}

export const routes = new Hono<Demo>()

routes.get('/app/tillpay/home', (c) => {
  const { market } = c.var
  const member = signedInMember(c, 'FARMER')
  // All figures of the home page come from this one list, so they agree with each other. Orders
  // with status SUBMITTED are those that wait for the farmer's answer.
  const own = soldBy(market, member)
  const { realName, phoneMasked, authStatus, bindCardStatus } = statusOf(market, member)
  return ok<FarmerHomeSummary>(c, {
    realName,
    phoneMasked,
    authStatus,
    bindCardStatus,
    ...latestNews(market, member),
    totalTradeAmount: sumOf(own.filter(isAgreed)),
    pendingOrderCount: own.filter(({ orderStatus }) => orderStatus === ORDER_STATUS.SUBMITTED).length,
    recentOrders: own.slice(0, 10).map((order) => soldRow(market, order)),
  })
})

// The counterpart is the broker's route `qr-resolve`, which finds the farmer by the same text.
routes.get('/app/tillpay/farmer/qr', (c) => ok(c, { content: farmerCode(signedInMember(c, 'FARMER')) }))

// ---- orders

function ownOrder(c: Context<Demo>): Order {
  // The id is searched only among the orders that this farmer may see.
  return findOrder(soldBy(c.var.market, signedInMember(c, 'FARMER')), c.req.param('id'))
}

routes.get('/app/tillpay/order/:id{\\d+}', (c) => {
  const { market } = c.var
  const order = ownOrder(c)
  const attachments = order.fileIds.map((id) => {
    const guarded = `/app/tillpay/order/${order.id}/attachment/${id}`
    // Guarded files get the address of the attachment route below, which requires the farmer to be
    // signed in, for example `/app/tillpay/order/9402/attachment/` and the file's id. Other files
    // get their general address.
    const downloadUrl = order.areFilesGuarded ? guarded : fileAddress(market, id, c.req.url)
    return { id, fileName: findFile(market, id)!.file.name, downloadUrl }
  })
  const { items, transactionLocation, remark } = order
  // The id of an invoice is the id of its order: the download route below looks up the order with
  // it. Without an invoice number the order has no invoice to offer, and the empty number is
  // passed on in place of an id.
  const invoiceId = order.invoiceNo && order.id
  return ok<TillpayOrder>(c, {
    ...soldRow(market, order),
    items,
    transactionLocation,
    remark,
    attachments,
    invoiceId,
  })
})

routes.get('/app/tillpay/order/:id/attachment/:fileId', async (c) => {
  // The file must belong to this very order. Without this test, the id of any uploaded file would
  // be enough to read it.
  const fileId = ownOrder(c).fileIds.find((id) => id === c.req.param('fileId')) ?? refuse('附件不存在')
  const { file } = findFile(c.var.market, fileId)!
  return c.body(await file.arrayBuffer(), 200, { 'Content-Type': file.type })
})

routes.post('/app/tillpay/order/:id/confirm', (c) => {
  confirmOrder(c.var.market, ownOrder(c))
  return ok(c, null)
})

routes.post('/app/tillpay/order/:id/reject', async (c) => {
  const { rejectReason } = await c.req.json<{ rejectReason: string }>()
  // A reason of nothing but spaces becomes an empty text and is refused. Otherwise the trimmed
  // text is passed on.
  rejectOrder(c.var.market, ownOrder(c), rejectReason.trim() || refuse('请填写驳回原因'))
  return ok(c, null)
})

// `id` is the `invoiceId` from the order's details, and thus the id of the order.
routes.get('/app/tillpay/invoice/:id/download', (c) => invoicePdf(c, ownOrder(c)))

// ---- the money

routes.get('/app/tillpay/account', (c) => {
  const own = soldBy(c.var.market, signedInMember(c, 'FARMER'))
  const agreed = own.filter(isAgreed)
  // The traded amount includes confirmed orders that aren't paid yet, the received amount only
  // paid ones. Companies are counted once however many orders they have: three orders from two
  // companies give 2.
  return ok<FarmerAccountSummary>(c, {
    tradeAmount: sumOf(agreed),
    receivedAmount: sumOf(own.filter(isPaid)),
    totalWeight: sumMoney(agreed.flatMap(({ items }) => items.map(({ quantity }) => quantity))),
    partnerCount: new Set(agreed.map(({ merchantTenantCode }) => merchantTenantCode)).size,
  })
})

routes.get('/app/tillpay/account/flow/page', (c) => {
  // The defaults lie before and after every time when compared as text, so a missing limit
  // excludes nothing.
  const { startTime = '', endTime = '9999' } = c.req.query()
  // Unpaid orders have to go first, because the next step takes for granted that `payTime` is set.
  const rows = soldBy(c.var.market, signedInMember(c, 'FARMER'))
    .filter(isPaid)
    .map((order) => ({ id: order.id, flowTime: order.payTime!, directionLabel: '入账', amount: totalOf(order) }))
    .filter(({ flowTime }) => flowTime >= startTime && flowTime <= endTime)
    .sort((a, b) => b.flowTime.localeCompare(a.flowTime))
  return okPage<FarmerFundFlow>(c, rows)
})

routes.get('/app/tillpay/account/partners', (c) => {
  const { market } = c.var
  const agreed = soldBy(market, signedInMember(c, 'FARMER')).filter(isAgreed)
  // The set holds each company once. Its codes come from `agreed` itself, so `own` has at least
  // one order and `own[0]` exists. That first order supplies the time of the last trade, which is
  // right only as long as the orders come latest first.
  const partners = [...new Set(agreed.map(({ merchantTenantCode }) => merchantTenantCode))].map((merchantId) => {
    const own = agreed.filter(({ merchantTenantCode }) => isSameId(merchantTenantCode, merchantId))
    return {
      merchantId,
      merchantName: companyOf(market, merchantId)?.companyName,
      orderCount: own.length,
      lastTradeTime: own[0]!.purchaseTime,
      tradeAmount: sumOf(own),
    }
  })
  // The company with the largest total comes first.
  return ok<PartnerCompany[]>(
    c,
    partners.sort((a, b) => b.tradeAmount - a.tradeAmount),
  )
})
