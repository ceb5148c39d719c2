import { Hono } from 'hono'
import type { DraftType, TradeDraft } from '@/api/drafts'
import type { Id } from '@/core/format/id'
import type { Write } from '../app'
import { timeText } from '../dates'
import { ok, refuse } from '../envelope'
import { perMarket, isSameId, type Market } from '../market'
import { signedIn, type Demo, type Session } from '../session'

type Draft = TradeDraft & { userId: number; bizType: DraftType }

/** The drafts (草稿) of all users, the newest first. */
const drafts = perMarket((): Draft[] => [
  {
    draftId: 3901,
    userId: 122,
    bizType: 'product',
    title: '徐闻粉皮冬瓜',
    summary: '蔬菜 · 瓜类 · 冬瓜\n限量 · 600斤',
    payload: JSON.stringify({ form: { productName: '徐闻粉皮冬瓜', categoryId: 10010503, quantity: '600' } }),
    publishTenantCode: '100105',
    updateTime: '-1d 17:20',
  },
])

export const WRITES: Write[] = [
  {
    url: '/pages-trade/product/publish',
    as: '01',
    fill: { 商品名称: '沙地' },
    tap: ['保存'],
    look: (market) => draftTitles(market, 101),
    result: ['沙地'],
  },
]

export const routes = new Hono<Demo>()

routes.get('/app/trade/draft/list', (c) => ok(c, draftsOf(c.var.market, signedIn(c), c.req.query('bizType'))))
routes.get('/app/trade/draft/latest', (c) => ok(c, draftsOf(c.var.market, signedIn(c), c.req.query('bizType'))[0]))

routes.get('/app/trade/draft/detail', (c) => {
  const draft = draftsOf(c.var.market, signedIn(c)).find(({ draftId }) => isSameId(draftId, c.req.query('id')))
  return ok(c, draft ?? refuse('草稿不存在'))
})

routes.post('/app/trade/draft/save', async (c) => {
  const { market } = c.var
  const session = signedIn(c)
  const { userId } = session.person
  const sent = await c.req.json<Omit<Draft, 'userId'>>()
  const draftId = sent.draftId ?? market.nextId()
  if (sent.draftId && !draftsOf(market, session).some((draft) => isSameId(draft.draftId, draftId))) refuse('草稿不存在')
  removeDrafts(market, userId, [draftId])
  drafts(market).unshift({ ...sent, draftId, userId, updateTime: timeText() })
  return ok(c, draftId)
})

routes.post('/app/trade/draft/delete', async (c) => {
  removeDrafts(c.var.market, signedIn(c).person.userId, await c.req.json<Id[]>())
  return ok(c, null)
})

function draftsOf(market: Market, { person }: Session, bizType?: string): Draft[] {
  return drafts(market).filter((draft) => draft.userId === person.userId && (!bizType || draft.bizType === bizType))
}

function removeDrafts(market: Market, userId: number, ids: readonly Id[]): void {
  const own = drafts(market)
  const rest = own.filter((draft) => draft.userId !== userId || !ids.some((id) => isSameId(id, draft.draftId)))
  own.splice(0, own.length, ...rest)
}

export function draftTitles(market: Market, userId: number): (string | null | undefined)[] {
  return drafts(market).flatMap((draft) => (draft.userId === userId ? draft.title : []))
}
