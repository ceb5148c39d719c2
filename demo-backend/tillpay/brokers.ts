/*
 * Answers the broker's home page, account balance and list of fund flows, and lends helpers to the
 * neighbouring files. The routes first find the signed-in broker and then work out their answer
 * from the market's orders, flows and messages, so no totals are stored here. `boughtBy` decides
 * which orders belong to a broker, for the home page as well as for the order routes.
 */
import { Hono } from 'hono'
import type { TillpayHomeSummary } from '@/api/tillpay'
import type { BrokerFundFlow, BrokerHomeSummary } from '@/api/tillpay-broker'
import type { TillpayOrder } from '@/api/tillpay-orders'
import { ORDER_STATUS, PAY_STATUS } from '@/domain/tillpay-order'
import type { Tour, Write } from '../app'
import { ok, okPage } from '../envelope'
import { isSameId, type Market } from '../market'
import { messages } from '../messages/news'
import type { Demo } from '../session'
import { type Member, memberOf, signedInMember, statusOf } from './members'
import { accountOf, currentOrders, flowsOf, orderRow } from './orders'
import type { Order } from './seed-orders'

export const TOUR: Tour[] = [
  { url: '/pages-tillpay/broker/home', as: '04' },
  { url: '/pages-tillpay/broker/home', as: '33', note: '已解除合作' },
  { url: '/pages-tillpay/broker/account/index', as: '04' },
  { url: '/pages-tillpay/broker/mine/index', as: '04' },
  { url: '/pages-tillpay/mine/index', as: '03' },
  { url: '/pages-tillpay/message/index', as: '03' },
  { url: '/pages-tillpay/message/index', as: '04' },
  { url: '/pages-tillpay/message/index', as: '32', note: '没有消息' },
]

export const WRITES: Write[] = [
  {
    url: '/pages-tillpay/broker/mine/index',
    as: '38',
    tap: ['主动解约', '确认解约'],
    // User 138 is account 38, and 3 stands for an ended contract.
    look: (market) => memberOf(market, 138)?.signStatus,
    result: 3,
  },
]

/** The number of unread messages about 禾田付 and the latest one, for the home pages of farmers and brokers. */
export function latestNews(market: Market, { userId }: Member): TillpayHomeSummary {
  // `filter` makes a new array, so sorting leaves the market's own list as it is. The times are
  // compared as text, which needs one fixed format with the largest unit first.
  const own = messages(market)
    .filter((message) => message.userId === userId && message.sourceModule === 'tillpay')
    .sort((a, b) => b.createTime.localeCompare(a.createTime))
  // Without messages the count is 0, and title and time are undefined.
  return {
    unreadMessageCount: own.filter(({ read }) => !read).length,
    latestMessageTitle: own[0]?.title,
    latestMessageTime: own[0]?.createTime,
  }
}

/**
 * Keeps the sequence of `currentOrders`. The home page relies on it when it takes the first five
 * as the recent ones.
 */
export function boughtBy(market: Market, { userId }: Member): Order[] {
  return currentOrders(market).filter(({ brokerUserId }) => brokerUserId === userId)
}

/** An order as a row of the broker's lists. */
export function boughtRow(market: Market, order: Order): TillpayOrder {
  // Throws if the farmer of the order isn't a member of this market.
  return { ...orderRow(market, order), farmerName: memberOf(market, order.farmerUserId)!.realName }
}

export const routes = new Hono<Demo>()

routes.get('/app/tillpay/broker/home', (c) => {
  const { market } = c.var
  const member = signedInMember(c, 'BROKER')
  const own = boughtBy(market, member)
  // Takes several states, so drafts and rejected orders can share one number.
  const count = (...states: number[]) => own.filter(({ orderStatus }) => states.includes(orderStatus)).length
  // The order status alone isn't enough: an order stays CONFIRMED while its payment is under way,
  // as order 9404 does in the tests of the order pages. Such an order no longer counts as waiting
  // for settlement.
  const toPay = own.filter(
    ({ orderStatus, payStatus }) => orderStatus === ORDER_STATUS.CONFIRMED && payStatus === PAY_STATUS.OPEN,
  )
  const { realName, merchantName, authStatus, roleStatus } = statusOf(market, member)
  return ok<BrokerHomeSummary>(c, {
    realName,
    merchantName,
    authStatus,
    roleStatus,
    ...accountOf(market, member.userId),
    ...latestNews(market, member),
    pendingSubmitCount: count(ORDER_STATUS.DRAFT, ORDER_STATUS.REJECTED),
    pendingConfirmCount: count(ORDER_STATUS.SUBMITTED),
    pendingSettleCount: toPay.length,
    recentOrders: own.slice(0, 5).map((order) => boughtRow(market, order)),
  })
})

routes.get('/app/tillpay/broker/account', (c) => ok(c, accountOf(c.var.market, signedInMember(c, 'BROKER').userId)))

routes.get('/app/tillpay/broker/flow/page', (c) => {
  // Times are compared as text. An empty start comes before every time and "9999" after them, so a
  // limit that the request leaves out excludes nothing.
  const { startTime = '', endTime = '9999', flowType } = c.req.query()
  // Without `flowType`, or with an empty one, flows of all types stay in the list.
  const rows = flowsOf(c.var.market, signedInMember(c, 'BROKER').userId).filter(
    (flow) =>
      flow.flowTime! >= startTime && flow.flowTime! <= endTime && (!flowType || isSameId(flow.flowType, flowType)),
  )
  return okPage<BrokerFundFlow>(c, rows)
})
