/*
 * Answers three searchable lists: a broker's orders, a farmer's orders and the products offered to
 * brokers. Both order routes take the member from signedInMember, fetch that member's orders, turn
 * them into rows and narrow these by the query before okPage answers. The keyword is matched last,
 * on the finished rows. TOUR and WRITES hold pages and taps as plain data, and stateOf gives
 * WRITES a way to read an order's status from the market.
 */
import { Hono } from 'hono'
import type { BrokerProduct } from '@/api/tillpay-broker'
import type { TillpayOrder } from '@/api/tillpay-orders'
import { INVOICE_STATUS, ORDER_STATUS } from '@/domain/tillpay-order'
import type { Tour, Write } from '../app'
import { okPage } from '../envelope'
import { isSameId } from '../market'
import type { Demo } from '../session'
import { boughtBy, boughtRow } from './brokers'
import { soldBy, soldRow } from './farmers'
import { signedInMember } from './members'
import { orders, productCode } from './seed-orders'

export const TOUR: Tour[] = [
  { url: '/pages-tillpay/broker/order/list', as: '04' },
  { url: '/pages-tillpay/broker/order/list?status=1', as: '04' },
  { url: '/pages-tillpay/broker/order/list?status=3', as: '04' },
  { url: '/pages-tillpay/broker/order/list?status=4', as: '04' },
  { url: '/pages-tillpay/broker/order/list?status=4&payStatus=1', as: '04' },
  { url: '/pages-tillpay/broker/order/list?status=4&payStatus=2', as: '04' },
  { url: '/pages-tillpay/broker/order/list?status=4&payStatus=3', as: '04' },
  { url: '/pages-tillpay/broker/order/list', as: '33', note: '已解除合作' },
  { url: '/pages-tillpay/broker/product/index', as: '04' },
  { url: '/pages-tillpay/order/list', as: '03' },
  { url: '/pages-tillpay/order/list?status=3', as: '03' },
  { url: '/pages-tillpay/order/list', as: '32', note: '没有订单' },
]

const LIST = '/pages-tillpay/broker/order/list'

export const WRITES: Write[] = [
  { url: `${LIST}?status=1`, as: '04', tap: ['删除', '删除'], look: stateOf(9401), result: undefined },
  { url: `${LIST}?status=1`, as: '04', tap: ['提交', '提交'], look: stateOf(9401), result: ORDER_STATUS.SUBMITTED },
  {
    url: `${LIST}?status=4`,
    as: '04',
    open: '选择 葛长顺 | 草莓',
    tap: ['取消订单', '取消订单'],
    look: stateOf(9404),
    result: ORDER_STATUS.CLOSED,
  },
]

/**
 * Returns a function, so the status is read when `look` is called and not when WRITES is built. A
 * deleted order isn't found and gives undefined, which is the result expected after deleting draft
 * 9401.
 */
function stateOf(id: number): Write['look'] {
  return (market) => orders(market).find((order) => order.id === id)?.orderStatus
}

export const routes = new Hono<Demo>()

/** Whether an order matches the search word: by farmer, goods, company or order number. */
function matchesKeyword(
  { farmerName, goodsSummary, merchantName, partnerOrderNo }: TillpayOrder,
  keyword = '',
): boolean {
  // An empty word matches, because a text always includes ''. Fields that are undefined are passed
  // over.
  return [farmerName, goodsSummary, merchantName, partnerOrderNo].some((text) => text?.includes(keyword))
}

routes.get('/app/tillpay/broker/order/page', (c) => {
  const { market } = c.var
  // `orderStatuses` wins over `orderStatus`, and a single status is treated as a list of one. With
  // "3,4", rows of status 3 or 4 stay.
  const { keyword, orderStatus, orderStatuses = orderStatus, payStatus, invoiceStatus } = c.req.query()
  const hasInvoice = (status: unknown) => {
    // "9" finds orders whose invoice is neither issued nor failed.
    if (invoiceStatus !== '9') return isSameId(status, invoiceStatus)
    // Orders that have no invoice status yet pass as well, since undefined is neither of the two.
    return status !== INVOICE_STATUS.ISSUED && status !== INVOICE_STATUS.FAILED
  }
  // Query values are texts, so "0" is truthy and does filter. A missing or empty value switches
  // its filter off.
  const rows = boughtBy(market, signedInMember(c, 'BROKER'))
    .map((order) => boughtRow(market, order))
    .filter((row) => !orderStatuses || orderStatuses.split(',').includes(String(row.orderStatus)))
    .filter((row) => !payStatus || isSameId(row.payStatus, payStatus))
    .filter((row) => !invoiceStatus || hasInvoice(row.invoiceStatus))
  return okPage(
    c,
    rows.filter((row) => matchesKeyword(row, keyword)),
  )
})

routes.get('/app/tillpay/order/page', (c) => {
  const { market } = c.var
  const { keyword, orderStatus } = c.req.query()
  // The status can be tested on the stored orders, but the keyword has to wait for the rows:
  // goodsSummary and merchantName don't exist on an Order.
  const rows = soldBy(market, signedInMember(c, 'FARMER'))
    .filter((order) => !orderStatus || isSameId(order.orderStatus, orderStatus))
    .map((order) => soldRow(market, order))
  return okPage(
    c,
    rows.filter((row) => matchesKeyword(row, keyword)),
  )
})

/** The same tax rate in the three forms in which real back ends send it. */
const TAX_RATES = [0.09, '9%', 9]

routes.get('/app/tillpay/broker/product/page', (c) => {
  signedInMember(c, 'BROKER')
  const keyword = c.req.query('keyword') ?? ''
  // The forms of the tax rate take turns: index 0 gets 0.09, index 1 '9%', index 2 gets 9 and
  // index 3 starts again with 0.09.
  const products = c.var.market.varieties.map(({ categoryId, name, marketType }, index): BrokerProduct => {
    return {
      id: categoryId,
      productCode: productCode(categoryId),
      productName: name,
      unit: 'kg',
      spmc: marketType === 1 ? '水果' : '蔬菜',
      spbmjc: marketType === 1 ? '水果' : '蔬菜',
      taxRate: TAX_RATES[index % TAX_RATES.length],
    }
  })
  return okPage(
    c,
    products.filter(({ productCode, productName }) => `${productCode} ${productName}`.includes(keyword)),
  )
})
