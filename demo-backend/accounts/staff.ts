/*
 * Lists the sub-accounts of the session's current company and switches them on or off. Both routes
 * start from `clerksOf`, so they reach only clerks of that company. Switching changes the person
 * in the market, which also decides whether the clerk can sign in.
 */
import { Hono } from 'hono'
import type { SubAccount } from '@/api/staff'
import type { Id } from '@/core/format/id'
import type { Tour, Write } from '../app'
import { ok, refuse } from '../envelope'
import { isSameId, type Market, type Person } from '../market'
import { signedIn, type Demo } from '../session'

export const TOUR: Tour[] = [
  { url: '/pages-user/subaccount/index' },
  { url: '/pages-user/subaccount/index', as: '01' },
  { url: '/pages-user/subaccount/index', as: '02', note: '没有子账号' },
]

export const WRITES: Write[] = [
  {
    url: '/pages-user/subaccount/index',
    as: '01',
    tap: ['正常'],
    // "1" stands for a disabled account and "0" for an active one, as `accountOf` writes them.
    look: (market) => clerksOf(market, '100101').map((person) => accountOf(person).status),
    result: ['1', '0', '1'],
  },
]

export const routes = new Hono<Demo>()

routes.get('/app/subaccount/list', (c) =>
  ok(c, { list: clerksOf(c.var.market, signedIn(c).tenantCode).map(accountOf) }),
)

routes.post('/app/subaccount/toggle', async (c) => {
  const { userId, status } = await c.req.json<{ userId: Id; status: string }>()
  const clerks = clerksOf(c.var.market, signedIn(c).tenantCode)
  // A clerk of another company is refused just like an unknown id.
  const person = clerks.find((one) => isSameId(one.userId, userId)) ?? refuse('子账号不存在')
  // `status` is the wanted state, not a request to flip it, so sending it twice does no harm.
  // `clerk` is present because `clerksOf` drops people without one.
  person.clerk!.isOff = status === '1'
  return ok(c, null)
})

/** A company's employees, who sign in with sub-accounts. */
function clerksOf({ people }: Market, tenantCode: string): Person[] {
  return people.filter(({ clerk, tenants }) => clerk && tenants.includes(tenantCode))
}

/**
 * Copies chosen fields instead of the whole person, so things like the password stay out of the
 * answer.
 */
function accountOf({ userId, nickName, userName, phonenumber: phone, clerk }: Person): SubAccount {
  return { id: userId, userId, nickName, userName, phone, roleName: clerk?.roleName, status: clerk?.isOff ? '1' : '0' }
}
