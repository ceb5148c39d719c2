/*
 * Serves and updates the signed-in user's own profile. The routes take the session from `signedIn`
 * and write straight to its `person` object, so a later read shows the change. The reads share
 * `userInfoOf`, which passes on a few chosen fields and leaves out the rest, such as the password.
 */
import { Hono } from 'hono'
import type { Profile } from '@/api/auth'
import type { Tour, Write } from '../app'
import { storeUpload } from '../common/uploads'
import { fullAddress, ok, refuse } from '../envelope'
import { signedIn, type Demo, type Session } from '../session'

export const TOUR: Tour[] = [
  { url: '/pages-user/info/index' },
  { url: '/pages-user/info/index', as: '01' },
  { url: '/pages-user/info/index', as: '12', note: '没有头像' },
]

export const WRITES: Write[] = [
  {
    url: '/pages-user/info/index',
    as: '12',
    fill: { 昵称: '小棠' },
    tap: ['保存'],
    look: ({ people }) => people.find(({ userId }) => userId === 112)?.nickName,
    result: '小棠',
  },
]

export const routes = new Hono<Demo>()

routes.get('/app/auth/profile', (c) => {
  const session = signedIn(c)
  const { roles, perms } = session.person
  return ok<Profile>(c, { userInfo: userInfoOf(session, c.req.url), rolePermission: roles, menuPermission: perms })
})

routes.get('/app/auth/avatar', (c) => ok(c, userInfoOf(signedIn(c), c.req.url).avatar))

routes.get('/app/account/profile', (c) => ok(c, { user: userInfoOf(signedIn(c), c.req.url) }))

routes.put('/app/account/profile', async (c) => {
  const { person } = signedIn(c)
  // A body without `phonenumber` keeps the current one. The check below skips the user's own
  // record, so saving just a new name isn't refused as a duplicate.
  const { nickName, phonenumber = person.phonenumber } = await c.req.json<{ nickName: string; phonenumber?: string }>()
  if (c.var.market.people.some((other) => other !== person && other.phonenumber === phonenumber)) {
    refuse('该手机号已被其他账号使用')
  }
  Object.assign(person, { nickName, phonenumber })
  return ok(c, null)
})

routes.post('/app/account/profile/avatar', async (c) => {
  const { person } = signedIn(c)
  const { url } = await storeUpload(c, 'avatarfile')
  person.avatar = url
  return ok(c, { imgUrl: url })
})

export function userInfoOf({ person, tenantCode }: Session, url: string) {
  const { userId, nickName, phonenumber, avatar } = person
  // A person without a picture keeps the empty value, because `fullAddress` runs only when there
  // is a path to extend.
  return { userId, nickName, phonenumber, tenantCode, avatar: avatar && fullAddress(url, avatar) }
}
