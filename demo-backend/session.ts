import type { Context } from 'hono'
import { refuse } from './envelope'
import { perMarket, isSameId, type Market, type Person } from './market'

/** The type parameter for Hono: the variables that all routes find in `c.var`. */
export interface Demo {
  Variables: { market: Market; session: Session | undefined }
}

export interface Session {
  token: string
  person: Person
  /** The company that the person acts for; '' for none. */
  tenantCode: string
}

const endedTokens = perMarket(() => new Set<string>())

/** The token contains the user and the company, so it stays valid when the back end restarts. */
export function openSession(person: Person, tenantCode = person.tenants[0] ?? ''): Session {
  return { token: `demo-${person.userId}-${tenantCode}-${crypto.randomUUID()}`, person, tenantCode }
}

export function endSession(market: Market, token: string): void {
  endedTokens(market).add(token)
}

export function sessionOf(market: Market, authorization = ''): Session | undefined {
  const token = authorization.replace(/^Bearer /, '')
  const [, userId, tenantCode = ''] = /^demo-(\d+)-(\d*)-/.exec(token) ?? []
  const person = market.people.find((someone) => isSameId(someone.userId, userId))
  return person && !person.clerk?.isOff && !endedTokens(market).has(token) ? { token, person, tenantCode } : undefined
}

/** The session of a request. Refuses guests, with code 401. */
export function signedIn(c: Context<Demo>): Session {
  return c.var.session ?? refuse('认证失败，无法访问系统资源', 401)
}
