/*
 * Answers the signed-in user's requests for messages and to-dos. Message requests go through
 * `inbox`, which brings the market up to date and clears outdated to-do flags before it returns
 * anything, so even a GET can change stored messages. To-dos are derived from the market's records
 * on each request instead of being stored.
 */
import { Hono, type Context } from 'hono'
import type { Tour, Write } from '../app'
import { ok, okPage } from '../envelope'
import { isSameId } from '../market'
import { signedIn, type Demo } from '../session'
import { currentOrders } from '../tillpay/orders'
import { messages } from './news'
import { todos } from './todos'

export const TOUR: Tour[] = [
  { url: '/pages-message/index/index' },
  { url: '/pages-message/index/index', as: '01' },
  { url: '/pages-message/index/index', as: '12', note: '没有消息' },
  { url: '/pages-message/index/index?sourceModule=quality', as: '22' },
  { url: '/pages-message/index/index?sourceModule=warehouse', as: '01', note: '没有仓储消息' },
  { url: '/pages-message/detail/index?id=9704', as: '01', note: '订单' },
  { url: '/pages-message/detail/index?id=9701', as: '01', note: '只能在电脑端处理' },
  { url: '/pages-message/detail/index?id=1', as: '01', note: '消息不存在' },
  { url: '/pages-message/detail/index?id=9703', as: '11', note: '审核中也能看' },
  { url: '/pages-message/todo/index' },
  { url: '/pages-message/todo/index', as: '01' },
  { url: '/pages-message/todo/index', as: '10', note: '只能在电脑端处理' },
  { url: '/pages-message/todo/index?sourceModule=logistics', as: '06' },
  { url: '/pages-message/todo/index?sourceModule=logistics', as: '12', note: '没有物流待办' },
]

export const WRITES: Write[] = [
  {
    url: '/pages-message/index/index',
    as: '02',
    tap: ['全部已读'],
    look: (market) => messages(market).filter(({ userId, read }) => userId === 102 && !read),
    result: [],
  },
]

export const routes = new Hono<Demo>()

routes.get('/app/message/page', (c) => {
  // Only the exact value `0` narrows the list to unread messages. Without `readFlag`, or with
  // another value, read ones stay in.
  const rows = inbox(c).filter(({ read }) => c.req.query('readFlag') !== '0' || !read)
  return okPage(c, rows)
})

routes.get('/app/message/detail', (c) => ok(c, find(c, c.req.query('id')) ?? null))

routes.get('/app/message/unreadCount', (c) => ok(c, { unread: inbox(c).filter(({ read }) => !read).length }))

routes.post('/app/message/read', async (c) => {
  const { id } = await c.req.json<{ id: string }>()
  const message = find(c, id)
  // `find` returns the stored object itself, so this assignment lasts. An unknown id, or the id of
  // another user's message, changes nothing and still gets an `ok` answer.
  if (message) message.read = true
  return ok(c, null)
})

routes.post('/app/message/readAll', (c) => {
  // With `?sourceModule=quality`, `inbox` leaves out the other modules, so their messages stay
  // unread.
  for (const message of inbox(c)) message.read = true
  return ok(c, null)
})

routes.get('/app/message/todo/page', (c) => {
  const { userId } = signedIn(c).person
  const { sourceModule } = c.req.query()
  const own = todos(c.var.market).filter((todo) => todo.to.includes(userId))
  return okPage(
    c,
    own.filter((todo) => !sourceModule || todo.sourceModule === sourceModule),
  )
})

/** The user's messages, the newest first. With a `sourceModule` in the query, only those of this module. */
function inbox(c: Context<Demo>) {
  const { userId } = signedIn(c).person
  const { sourceModule } = c.req.query()
  currentOrders(c.var.market) // for its side effect: the simulated bank makes due payments, and sends messages
  // Must come after `currentOrders`: `filter` copies the array, so a message sent later would be
  // missing from it.
  const own = messages(c.var.market).filter((message) => message.userId === userId)
  const waiting = todos(c.var.market).filter(({ to }) => to.includes(userId))
  for (const message of own) {
    const isOpen = waiting.some(({ businessId }) => isSameId(businessId, message.businessId))
    // The flag only goes from `1` to `0` here, once no to-do of this user has the message's
    // `businessId`. This covers all of the user's messages, not just the requested module.
    if (message.todoFlag === '1' && !isOpen) message.todoFlag = '0'
  }
  return own
    .filter((message) => !sourceModule || message.sourceModule === sourceModule)
    .sort((a, b) => b.createTime.localeCompare(a.createTime))
}

/**
 * Searches the user's inbox, not the whole store, so an id of somebody else's message finds
 * nothing.
 */
function find(c: Context<Demo>, id: unknown) {
  return inbox(c).find((message) => isSameId(message.id, id))
}
