import { Hono, type Context } from 'hono'
import type { Friend, Merchant } from '@/api/friends'
import type { PurchaseBody } from '@/api/purchase-form'
import { type Id, includesId } from '@/core/format/id'
import { maskPhone } from '@/core/format/text'
import type { Tour, Write } from '../app'
import { ok, okPage, refuse } from '../envelope'
import { companyOf, type Market, nameOf, perMarket, type Person, isSameId } from '../market'
import { signedIn, type Demo, type Session } from '../session'

export const TOUR: Tour[] = [
  { url: '/pages-trade/friend/index' },
  { url: '/pages-trade/friend/index', as: '01' },
  { url: '/pages-trade/friend/index', as: '12', note: '没有好友' },
  { url: '/pages-trade/friend/add' },
  { url: '/pages-trade/friend/add', as: '01' },
]

export const WRITES: Write[] = [
  {
    url: '/pages-trade/friend/add',
    as: '12',
    fill: { 手机号: '13800000026', 备注名: '邻灶 邵哥' },
    tap: ['添加好友'],
    look: (market) => linesOf(market, 112),
    result: ['126 邻灶 邵哥'],
  },
  {
    url: '/pages-trade/friend/index',
    as: '01',
    open: '备注',
    fill: { 备注名: '林姐（食堂）' },
    tap: ['保存'],
    look: (market) => linesOf(market, 101),
    result: ['102 林姐（食堂）', '126 '],
  },
  {
    url: '/pages-trade/friend/index',
    as: '01',
    tap: ['删除', '删除'],
    look: (market) => linesOf(market, 101),
    result: ['126 '],
  },
]

interface Friendship {
  userId: number
  friendUserId: number
  remarkName: string
}

/** Who has added whom as a friend. */
const friendships = perMarket((): Friendship[] => [
  { userId: 101, friendUserId: 102, remarkName: '禾汀 林姐' },
  { userId: 101, friendUserId: 126, remarkName: '' },
])

export const routes = new Hono<Demo>()

routes.get('/app/friend/page', (c) => {
  const { market } = c.var
  const { userId } = signedIn(c).person
  const own = friendships(market).filter((one) => one.userId === userId)
  return okPage(
    c,
    own.map((one) => friendOf(market, one)),
  )
})

routes.get('/app/friend/search', (c) => {
  const { market } = c.var
  const { userId } = signedIn(c).person
  const found = market.people.filter(({ phonenumber }) => phonenumber === c.req.query('phone'))
  return ok(
    c,
    found.map((person): Merchant => ({
      userId: person.userId,
      companyName: companyNameOf(market, person),
      nickName: person.nickName,
      phoneMasked: maskPhone(person.phonenumber),
      isFriend: areFriends(market, userId, person.userId),
    })),
  )
})

routes.post('/app/friend', async (c) => {
  const { market } = c.var
  const { userId } = signedIn(c).person
  const { friendUserId, remarkName } = await c.req.json<{ friendUserId: Id; remarkName: string }>()
  if (areFriends(market, userId, friendUserId)) refuse('对方已经是你的好友')
  const friend = market.people.find((person) => isSameId(person.userId, friendUserId)) ?? refuse('该商户不存在')
  friendships(market).push({ userId, friendUserId: friend.userId, remarkName })
  return ok(c, null)
})

routes.put('/app/friend/:id/remark', async (c) => {
  const { remarkName } = await c.req.json<{ remarkName: string }>()
  friendshipOf(c).remarkName = remarkName
  return ok(c, null)
})

routes.delete('/app/friend/:id', (c) => {
  const all = friendships(c.var.market)
  all.splice(all.indexOf(friendshipOf(c)), 1)
  return ok(c, null)
})

function areFriends(market: Market, userId: unknown, friendUserId: unknown): boolean {
  return friendships(market).some((one) => isSameId(one.userId, userId) && isSameId(one.friendUserId, friendUserId))
}

/**
 * Whether the viewer may see what a company has published. `visibility` is 0 for everybody, 1 for friends of the
 * company, and 2 for the users in `visibleUserIds`.
 */
export function isShownTo(
  market: Market,
  viewer: Session | undefined,
  tenantCode: string,
  { visibility = 0, visibleUserIds = [] }: Partial<Pick<PurchaseBody, 'visibility' | 'visibleUserIds'>> = {},
): boolean {
  if (!visibility || viewer?.person.tenants.includes(tenantCode)) return true
  if (!viewer) return false
  const { userId } = viewer.person
  if (visibility === 2) return includesId(visibleUserIds, userId)
  return areFriends(market, companyOf(market, tenantCode)?.contactUserId, userId)
}

function friendshipOf(c: Context<Demo>): Friendship {
  const { userId } = signedIn(c).person
  const own = friendships(c.var.market).filter((one) => one.userId === userId)
  return own.find(({ friendUserId }) => isSameId(friendUserId, c.req.param('id'))) ?? refuse('对方已不在你的好友名单里')
}

function friendOf(market: Market, { friendUserId, remarkName }: Friendship): Friend {
  const person = market.people.find(({ userId }) => userId === friendUserId)!
  const companyName = companyNameOf(market, person)
  return {
    friendUserId,
    displayName: remarkName || companyName || person.nickName,
    phoneMasked: maskPhone(person.phonenumber),
    companyName,
    remarkName,
  }
}

function companyNameOf(market: Market, { tenants: [tenantCode] }: Person): string | undefined {
  const company = companyOf(market, tenantCode)
  return nameOf(company)
}

function linesOf(market: Market, userId: number): string[] {
  const own = friendships(market).filter((one) => one.userId === userId)
  return own.map(({ friendUserId, remarkName }) => `${friendUserId} ${remarkName}`)
}
