import type { Context } from 'hono'
import { refuse } from './envelope'
import { ownRecords, same, type Market, type Person } from './market'

/** What every path finds in `c.var`. */
export interface Demo {
  Variables: { market: Market; session: Session | undefined }
}

export interface Session {
  token: string
  person: Person
  /** The company that the person acts for; '' for none. */
  tenantCode: string
}

const endedTokens = ownRecords(() => new Set<string>())

/** The token says whose it is, so that it outlives a restart of the back end. */
export function openSession(person: Person, tenantCode = person.tenants[0] ?? ''): Session {
  return { token: `demo-${person.userId}-${tenantCode}-${crypto.randomUUID()}`, person, tenantCode }
}

export function endSession(market: Market, token: string): void {
  endedTokens(market).add(token)
}

export function sessionOf(market: Market, authorization = ''): Session | undefined {
  const token = authorization.replace(/^Bearer /, '')
  const [, userId, tenantCode = ''] = /^demo-(\d+)-(\d*)-/.exec(token) ?? []
  const person = market.people.find((someone) => same(someone.userId, userId))
  return person && !person.clerk?.isOff && !endedTokens(market).has(token) ? { token, person, tenantCode } : undefined
}

/** For paths that need a session: who is asking. */
export function signedIn(c: Context<Demo>): Session {
  return c.var.session ?? refuse('认证失败，无法访问系统资源', 401)
}
