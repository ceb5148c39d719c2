import { Hono } from 'hono'
import type { StoredValues } from '@/stored-keys'
import { userInfoOf } from './accounts/account'
import { refuse } from './envelope'
import type { Market } from './market'
import { openSession, type Demo } from './session'

export const routes = new Hono<Demo>()

/** "/?as=01" signs in as account 01, "/?as=guest" signs out. Both then open the same address without `as`. */
routes.get('/', (c) => {
  const as = c.req.query('as') ?? ''
  const stored = as === 'guest' ? {} : storedSession(c.var.market, as, c.req.url)
  return c.html(`<!doctype html>
<script>
  localStorage.clear()
  indexedDB.deleteDatabase('lasting')
  const stored = ${JSON.stringify(stored).replaceAll('<', '\\u003c')}
  for (const key in stored) localStorage.setItem(key, JSON.stringify(stored[key]))
  const address = new URL(location.href)
  address.searchParams.delete('as')
  location.replace(address)
</script>`)
})

/**
 * What the app stores when somebody signs in. `account` is the last two digits of the phone number. `tenantCode` is the
 * company to act for, by default the first one of the account.
 */
export function storedSession(
  market: Market,
  account: string,
  url: string,
  tenantCode?: string,
): Pick<StoredValues, 'token' | 'userInfo' | 'roles' | 'perms'> {
  const phone = `138000000${account}`
  const person = market.people.find(({ phonenumber }) => phonenumber === phone) ?? refuse(`没有账号 ${account}`)
  const session = openSession(person, tenantCode)
  return {
    token: session.token,
    userInfo: { ...userInfoOf(session, url), phone },
    roles: person.roles,
    perms: person.perms,
  }
}
