import type { Context } from 'hono'
import { ok, refuse } from '../envelope'
import type { Market } from '../market'
import { type News, staffOf, notify } from '../messages/news'
import { signedIn, type Demo } from '../session'

const OFFICERS = ['finance_admin', 'superadmin']

/** Whether the user has the rights of a finance officer, who can see the loans and warrants of all merchants. */
export function isOfficer(c: Context<Demo>): boolean {
  return signedIn(c).person.roles.some((role) => OFFICERS.includes(role))
}

export function checkOfficer(c: Context<Demo>): void {
  if (!isOfficer(c)) refuse('仅融资管理岗可查看', 403)
}

/**
 * The code of the company whose finances the user wants to see: the one in the header `X-View-Tenant`, or else their
 * own. Refuses companies that they may not see.
 */
export function viewedCompany(c: Context<Demo>): string {
  const { person, tenantCode } = signedIn(c)
  const viewed = c.req.header('X-View-Tenant')
  if (!viewed || viewed === tenantCode) return tenantCode
  return [...person.tenants, ...(person.viewTenants ?? [])].includes(viewed) ? viewed : refuse('无权查看该企业', 403)
}

/**
 * The code of the user's own company, for writes. It stays the same while the user looks at the finances of another
 * company. Refuses users without a company.
 */
export function ownCompany(c: Context<Demo>): string {
  return signedIn(c).tenantCode || refuse('请先加入一家企业')
}

/** Answers with the records of the user's own company, latest first. Expects `records` oldest first. */
export function okOwn(c: Context<Demo>, records: readonly { tenantCode: string }[]) {
  const { tenantCode } = signedIn(c)
  const own = records.filter((record) => record.tenantCode === tenantCode)
  return ok(c, { list: own.map(({ tenantCode: _, ...row }) => row).reverse() })
}

/** Sends a message to all users of a company. `eventCode` decides which page the message opens. */
export function notifyCompany(
  market: Market,
  tenantCode: string,
  news: Pick<News, 'title' | 'content' | 'eventCode' | 'businessId' | 'businessNo'>,
): void {
  const title = `【金融】${news.title}`
  notify(market, { ...news, title, to: staffOf(market, tenantCode), sourceModule: 'finance', businessType: 'FINANCE' })
}
