/*
 * Lets a broker write orders, edit, submit, cancel and pay them, and fetch their receipts and
 * invoices. Requests about one order first go through `ownOrder`, which searches only the orders
 * of the signed-in broker; the receipt PDF is the exception and takes no sign-in. Functions from
 * `./orders` then make the change, and the routes answer with an id, with null or with a fuller
 * view of the order. The last routes help to fill in the order form: they find a farmer by phone
 * number or identity code and turn a position into an address.
 */
import { Hono, type Context } from 'hono'
import type { BrokerOrderInput, TradableFarmer } from '@/api/tillpay-broker-orders'
import type { TillpayOrder } from '@/api/tillpay-orders'
import { maskPhone } from '@/core/format/text'
import { INVOICE_STATUS, ORDER_STATUS, PAY_STATUS } from '@/domain/tillpay-order'
import type { Tour, Write } from '../app'
import { fileAddress, findFile } from '../common/uploads'
import { fullAddress, ok, refuse } from '../envelope'
import { isSameId, type Market } from '../market'
import { pdfOf } from '../pdf'
import type { Demo } from '../session'
import { boughtBy } from './brokers'
import { type Member, memberOf, members, phoneOf, signedInMember } from './members'
import { cancelOrder, changeOrder, createOrder, findOrder, isPaid, orderRow, payOrder, submitOrder } from './orders'
import { goodsText, type Order, orders, totalOf } from './seed-orders'

export const TOUR: Tour[] = [
  { url: '/pages-tillpay/broker/order/form', as: '04' },
  { url: '/pages-tillpay/broker/order/form?id=9401', as: '04', note: '草稿' },
  { url: '/pages-tillpay/broker/order/form?copyFrom=9402', as: '04', note: '被驳回，有三种商品' },
  { url: '/pages-tillpay/broker/order/detail?id=9401', as: '04', note: '草稿' },
  { url: '/pages-tillpay/broker/order/detail?id=9402', as: '04', note: '已驳回' },
  { url: '/pages-tillpay/broker/order/detail?id=9403', as: '04', note: '待农户确认' },
  { url: '/pages-tillpay/broker/order/detail?id=9404', as: '04', note: '待结算' },
  { url: '/pages-tillpay/broker/order/detail?id=9405', as: '04', note: '支付失败' },
  { url: '/pages-tillpay/broker/order/detail?id=9406', as: '04', note: '支付中' },
  { url: '/pages-tillpay/broker/order/detail?id=9410', as: '04', note: '已开票' },
  { url: '/pages-tillpay/broker/order/detail', as: '04', note: '订单不存在' },
  { url: '/pages-tillpay/broker/pay/index?id=9404', as: '04' },
]

const DETAIL = '/pages-tillpay/broker/order/detail'

/**
 * Each `look` gives what `stateOf` returns, so a `result` reads: quantity of the first item, order
 * status, payment status. Order 9401, for example, starts with 120; saving 126.5 changes the
 * quantity and leaves it an open draft.
 */
export const WRITES: Write[] = [
  {
    url: '/pages-tillpay/broker/order/form?copyFrom=9402',
    as: '04',
    fill: { 采购数量: '230.4' },
    tap: ['提交', '继续保存'],
    // The id of the new order isn't known in advance, so the order is recognized by an id above
    // 100,000; the orders named in the other entries lie far below. `flatMap` merges the three
    // values into one flat list. No new order would give an empty list, and two would give six
    // values.
    look: (market) => orders(market).flatMap((order) => (order.id > 100_000 ? stateOf(order) : [])),
    result: [230.4, ORDER_STATUS.SUBMITTED, PAY_STATUS.OPEN],
  },
  {
    url: '/pages-tillpay/broker/order/form?id=9401',
    as: '04',
    fill: { 采购数量: '126.5' },
    tap: ['保存'],
    look: stateOfOrder(9401),
    result: [126.5, ORDER_STATUS.DRAFT, PAY_STATUS.OPEN],
  },
  {
    url: `${DETAIL}?id=9401`,
    as: '04',
    tap: ['提交订单', '确认提交'],
    look: stateOfOrder(9401),
    result: [120, ORDER_STATUS.SUBMITTED, PAY_STATUS.OPEN],
  },
  {
    url: `${DETAIL}?id=9403`,
    as: '04',
    open: '作废订单',
    secrets: { 作废订单: '车坏在路上了' },
    tap: ['确认作废'],
    look: stateOfOrder(9403),
    result: [286.5, ORDER_STATUS.CLOSED, PAY_STATUS.OPEN],
  },
  {
    url: '/pages-tillpay/broker/pay/index?id=9404',
    as: '04',
    tap: ['确认支付'],
    look: stateOfOrder(9404),
    result: [42.6, ORDER_STATUS.CONFIRMED, PAY_STATUS.UNDER_WAY],
  },
]

/**
 * Looks at the first item only, and needs an order with at least one item.
 */
function stateOf({ items, orderStatus, payStatus }: Order): number[] {
  return [items[0]!.quantity, orderStatus, payStatus]
}

/**
 * Returns a function, so the order is looked up when `look` runs and not when the list `WRITES` is
 * built. It throws if the market has no order with this id.
 */
function stateOfOrder(id: number): Write['look'] {
  return (market) => stateOf(orders(market).find((order) => order.id === id)!)
}

/**
 * Both checks sit here: the user must be a registered broker, and the id is searched only among
 * the orders that this broker bought.
 */
function ownOrder(c: Context<Demo>): Order {
  return findOrder(boughtBy(c.var.market, signedInMember(c, 'BROKER')), c.req.param('id'))
}

export const routes = new Hono<Demo>()

routes.post('/app/tillpay/broker/order', async (c) => {
  const input = await c.req.json<BrokerOrderInput>()
  const { id } = createOrder(c.var.market, signedInMember(c, 'BROKER'), input)
  return ok(c, { id })
})

routes.put('/app/tillpay/broker/order/:id', async (c) => {
  const order = ownOrder(c)
  // The order is looked up before the body is read, so a user who isn't a broker is refused
  // whatever the body contains.
  changeOrder(c.var.market, order, await c.req.json<BrokerOrderInput>())
  return ok(c, { id: order.id })
})

// The pattern admits digits only, so a path with a word in place of the id doesn't end up here.
routes.get('/app/tillpay/broker/order/:id{\\d+}', (c) => {
  const { market } = c.var
  const order = ownOrder(c)
  // The farmer of an order must be a member of the same market; otherwise the lines below throw.
  // The broker gets the farmer's phone number in masked form only.
  const farmer = memberOf(market, order.farmerUserId)!
  const attachments = order.fileIds.map((id) => {
    const { name, size } = findFile(market, id)!.file
    return { id, fileName: name, fileSize: size, fileUrl: fileAddress(market, id, c.req.url) }
  })
  return ok<TillpayOrder>(c, {
    ...orderRow(market, order),
    farmerUserId: farmer.userId,
    farmerName: farmer.realName,
    farmerPhoneMasked: maskPhone(phoneOf(market, farmer)),
    transactionLocation: order.transactionLocation,
    remark: order.remark,
    items: order.items,
    attachments,
  })
})

routes.post('/app/tillpay/broker/order/:id/submit', (c) => {
  submitOrder(c.var.market, ownOrder(c))
  return ok(c, null)
})

routes.post('/app/tillpay/broker/order/:id/cancel', async (c) => {
  const { reason } = await c.req.json<{ reason: string }>()
  cancelOrder(c.var.market, ownOrder(c), reason)
  return ok(c, null)
})

routes.post('/app/tillpay/broker/order/:id/pay', (c) => {
  payOrder(c.var.market, ownOrder(c))
  return ok(c, null)
})

/** Does nothing: every request for an order returns its current payment status anyway. */
routes.post('/app/tillpay/broker/order/:id/payment-refresh', (c) => {
  // The result isn't used. The call stays because it refuses guests and users who aren't brokers.
  ownOrder(c)
  return ok(c, null)
})

// ---- receipts and invoices

routes.get('/app/tillpay/broker/order/:id/receipt', (c) => {
  const order = ownOrder(c)
  if (!isPaid(order)) refuse('支付完成后才有电子回单')
  // The link ends in `.pdf`, and the next route compares the number together with this ending.
  // Change both together.
  return ok(c, { receiptUrl: fullAddress(c.req.url, `app/tillpay/receipt/${order.partnerOrderNo}.pdf`) })
})

/** Needs no sign-in: the app copies this link, and the user opens it in a browser. */
routes.get('/app/tillpay/receipt/:no', (c) => {
  // `no` includes the file ending, so the bare order number finds nothing.
  const order = orders(c.var.market).find(({ partnerOrderNo }) => c.req.param('no') === `${partnerOrderNo}.pdf`)
  // An unpaid order gets the same 404 as an unknown number.
  if (!order || !isPaid(order)) return c.notFound()
  // `totalOf` counts in hundredths of a yuan: 12345 is printed as 123.45.
  const lines = ['电子回单', `订单号 ${order.partnerOrderNo}`, `金额：${(totalOf(order) / 100).toFixed(2)} 元`]
  return c.body(pdfOf([...lines, `支付时间：${order.payTime}`]), 200, { 'Content-Type': 'application/pdf' })
})

routes.get('/app/tillpay/broker/order/:id/invoice/download', (c) => invoicePdf(c, ownOrder(c)))

/**
 * Shared by the invoice routes of brokers and farmers. It checks only that the invoice is issued,
 * so the caller must pass an order that the user may see, as both `ownOrder` functions provide.
 */
export function invoicePdf(c: Context<Demo>, order: Order) {
  if (order.invoiceStatus !== INVOICE_STATUS.ISSUED) refuse('发票尚未开具')
  const { merchantName, purchaseTime } = orderRow(c.var.market, order)
  const lines = [
    '农产品收购发票',
    `发票号码 ${order.invoiceNo}`,
    `购买方：${merchantName}`,
    `销售方：${memberOf(c.var.market, order.farmerUserId)!.realName}`,
    `商品：${goodsText(order.items)}`,
    `金额：${(totalOf(order) / 100).toFixed(2)} 元`,
    `采购时间：${purchaseTime}`,
  ]
  return c.body(pdfOf(lines), 200, { 'Content-Type': 'application/pdf' })
}

// ---- farmers and places for the order form

function tradable(market: Market, farmer: Member): TradableFarmer {
  // Passes on whether the farmer has a card, as 1 or 0, but nothing about the card itself.
  const { userId, realName, cards } = farmer
  return { userId, realName, phoneMasked: maskPhone(phoneOf(market, farmer)), bindCardStatus: cards.length ? 1 : 0 }
}

routes.get('/app/tillpay/broker/farmer/search', (c) => {
  const { market } = c.var
  signedInMember(c, 'BROKER')
  const phone = c.req.query('phone') ?? ''
  // Any part of the number matches: "003" finds 13800000003. Without `phone` the text is empty,
  // which every number contains, so all farmers are returned.
  const found = members(market).filter((one) => one.roleType === 'FARMER' && phoneOf(market, one).includes(phone))
  return ok(
    c,
    found.map((farmer) => tradable(market, farmer)),
  )
})

/**
 * The text in a farmer's QR code, such as `hetian-farmer:103`. The farmer's app gets it from here
 * and `qr-resolve` compares with it, so both sides follow a change of the format.
 */
export function farmerCode({ userId }: Member): string {
  return `hetian-farmer:${userId}`
}

routes.get('/app/tillpay/broker/farmer/qr-resolve', (c) => {
  const { market } = c.var
  signedInMember(c, 'BROKER')
  // The token isn't taken apart. The code of each farmer is built anew and compared as a whole, so
  // the code of a broker is refused like an unknown one.
  const farmer = members(market).find(
    (one) => one.roleType === 'FARMER' && isSameId(farmerCode(one), c.req.query('token')),
  )
  return ok(c, tradable(market, farmer ?? refuse('无法识别该身份码，请让农户重新出示')))
})

routes.get('/app/tillpay/location/reverse', (c) => {
  signedInMember(c)
  const { latitude, longitude } = c.req.query()
  // A missing or non-numeric value becomes NaN and is refused, and so is a coordinate of exactly
  // 0. All other positions get the same fixed address.
  if (!Number(latitude) || !Number(longitude)) refuse('地址解析失败，请手动输入交易地点')
  return ok(c, { address: '河北省保定市徐水区北屿村村东地头' })
})
