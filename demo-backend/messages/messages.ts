import { Hono, type Context } from 'hono'
import type { Tour } from '../app'
import { ok, okPage } from '../envelope'
import { ownRecords, same } from '../market'
import { pastNews } from './news'
import { signedIn, type Demo } from '../session'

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
]

const messages = ownRecords(pastNews)

export const routes = new Hono<Demo>()

routes.get('/app/message/page', (c) => {
  const rows = inbox(c).filter(({ read }) => c.req.query('readFlag') !== '0' || !read)
  return okPage(c, rows)
})

routes.get('/app/message/detail', (c) => ok(c, find(c, c.req.query('id')) ?? null))

routes.get('/app/message/unreadCount', (c) => ok(c, { unread: inbox(c).filter(({ read }) => !read).length }))

routes.post('/app/message/read', async (c) => {
  const { id } = await c.req.json<{ id: string }>()
  const message = find(c, id)
  if (message) message.read = true
  return ok(c, null)
})

routes.post('/app/message/readAll', (c) => {
  for (const message of inbox(c)) message.read = true
  return ok(c, null)
})

/** What has come for the person who asks, from the source that he asks for; the latest first. */
function inbox(c: Context<Demo>) {
  const { userId } = signedIn(c).person
  const { sourceModule } = c.req.query()
  return messages(c.var.market)
    .filter((message) => message.userId === userId && (!sourceModule || message.sourceModule === sourceModule))
    .sort((a, b) => b.createTime.localeCompare(a.createTime))
}

function find(c: Context<Demo>, id: unknown) {
  return inbox(c).find((message) => same(message.id, id))
}
