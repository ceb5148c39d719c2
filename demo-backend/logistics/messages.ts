/*
 * Keeps the inbox of the logistics pages for each market and lets users page through it, count
 * unread messages, mark them as read and clear them. The list starts as a copy of the logistics
 * messages in the message centre, and `notifyAboutWaybill` adds new ones to both places. The
 * routes reach messages through `inbox`, which narrows the list to the signed-in user, so nobody
 * changes the messages of others.
 */
import { Hono, type Context } from 'hono'
import type { LogisticsMessage } from '@/api/logistics-messages'
import type { Tour, Write } from '../app'
import { ok, okMore } from '../envelope'
import { perMarket, isSameId, type Market } from '../market'
import { messages, type InboxMessage, notify } from '../messages/news'
import { signedIn, type Demo } from '../session'

export const TOUR: Tour[] = [
  { url: '/pages-logistics/index/index', as: '05' },
  { url: '/pages-logistics/index/index', as: '30' },
  { url: '/pages-logistics/index/index', as: '06' },
  { url: '/pages-logistics/index/index', as: '10' },
  { url: '/pages-logistics/index/index', as: '12', note: '没有权限' },
  { url: '/pages-logistics/merchant/message/index', as: '06' },
  { url: '/pages-logistics/merchant/message/index', as: '12', note: '没有消息' },
  { url: '/pages-logistics/driver/message/index', as: '30' },
]

export const WRITES: Write[] = [
  {
    url: '/pages-logistics/driver/message/index',
    as: '30',
    tap: ['清空消息', '确定'],
    look: (market) => logisticsMessages(market).list.filter(({ userId }) => userId === 130).length,
    result: 0,
  },
  {
    url: '/pages-logistics/index/index',
    as: '30',
    tap: ['立刻抢单', '确认抢单'],
    look: (market) => market.waybills.find(({ id }) => id === 5009)?.driverUserId,
    result: 130,
  },
]

interface DemoMessage extends InboxMessage {
  role: 'merchant' | 'driver'
}

/**
 * The messages on the logistics pages. They are copies of those in the message centre: reading or deleting a message in
 * one place doesn't affect the other.
 */
const logisticsMessages = perMarket((market) => ({
  list: messages(market)
    .filter(({ sourceModule }) => sourceModule === 'logistics')
    .map((message) => withRole(market, message)),
}))

function withRole(market: Market, message: InboxMessage): DemoMessage {
  // The role comes from the recipient, not from the message, and is fixed when the message is
  // copied. Someone with a `driverType` gets all their messages as a driver.
  const isDriver = market.people.some(({ userId, driverType }) => userId === message.userId && driverType)
  return { ...message, role: isDriver ? 'driver' : 'merchant' }
}

/** Sends a message about a waybill. It appears on the logistics pages and in the message centre. */
export function notifyAboutWaybill(market: Market, news: Parameters<typeof notify>[1]): void {
  const { list } = logisticsMessages(market) // before `notify`: the first call copies all existing messages
  notify(market, news)
  // Relies on `notify` putting the new messages at the front, one for each recipient. With two
  // recipients, the first two entries are the ones just sent.
  const sent = messages(market).slice(0, news.to.length)
  list.unshift(...sent.map((message) => withRole(market, message)))
}

export const routes = new Hono<Demo>()

routes.get('/app/logistics/message/page', (c) =>
  okMore<LogisticsMessage>(
    c,
    inbox(c, c.req.query('role')).map((message) => {
      // The status below is cut from the event code: 'logistics.order.delivered' becomes
      // 'DELIVERED'.
      const { id, title, content, createTime, read, businessId, businessNo, eventCode, todoFlag } = message
      // A message whose waybill isn't found is still listed, without cargo and receiver.
      const waybill = c.var.market.waybills.find((one) => isSameId(one.id, businessId))
      // Removes a leading tag: '【物流】已接单' becomes '已接单'. The pattern is greedy, so it cuts up to
      // the last 】 in the title. A missing title becomes an empty one.
      const heading = (title ?? '').replace(/^【.*】/, '')
      return {
        id,
        title: heading,
        content: [heading, content].join('\n'),
        createdAt: createTime,
        unread: !read,
        orderId: businessId,
        businessNo,
        cargoName: waybill?.cargoName,
        receiverName: waybill?.destContact,
        messageType: 'LOGISTICS',
        eventCode,
        // the status right after the event, not the current one
        businessStatus: eventCode?.replace('logistics.order.', '').toUpperCase(),
        todo: todoFlag === '1',
        todoAction: todoFlag === '1' ? 'logistics.order.delivered.confirm' : undefined,
      }
    }),
  ),
)

// No role is passed, so unread messages of both roles count.
routes.get('/app/logistics/message/unread', (c) => ok(c, { unread: inbox(c).filter(({ read }) => !read).length }))

routes.post('/app/logistics/message/read', async (c) => {
  const { id } = await c.req.json<{ id: string }>()
  // `inbox` returns a new array but the stored objects, so setting `read` here changes the stored
  // message. The id of someone else's message matches nothing, and the answer is still a success.
  for (const message of inbox(c)) if (isSameId(message.id, id)) message.read = true
  return ok(c, null)
})

routes.post('/app/logistics/message/readAll', async (c) => {
  const { role } = await c.req.json<{ role: string }>()
  // An empty role marks the messages of both roles.
  for (const message of inbox(c, role)) message.read = true
  return ok(c, null)
})

routes.post('/app/logistics/message/clear', async (c) => {
  const { role } = await c.req.json<{ role: string }>()
  const cleared = inbox(c, role)
  const stored = logisticsMessages(c.var.market)
  // `includes` compares objects by identity, which works because `inbox` doesn't copy them. The
  // list is replaced by a new array, so other code must read it through `logisticsMessages` each
  // time and not hold on to the old one.
  stored.list = stored.list.filter((message) => !cleared.includes(message))
  return ok(c, null)
})

/**
 * `filter` makes a new array before `sort`, so the stored order stays as it is. Newest first, by
 * comparing texts: `createTime` must have a format that sorts like time.
 */
function inbox(c: Context<Demo>, role?: string): DemoMessage[] {
  const { userId } = signedIn(c).person
  return logisticsMessages(c.var.market)
    .list.filter((message) => message.userId === userId && (!role || message.role === role))
    .sort((a, b) => b.createTime.localeCompare(a.createTime))
}
