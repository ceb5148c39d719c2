import type { Context } from 'hono'
import { ok, refuse } from '../envelope'
import type { Market } from '../market'
import { type News, staffOf, tell } from '../messages/news'
import { signedIn, type Demo } from '../session'

const OFFICERS = ['finance_admin', 'superadmin']

/** Whether the person works with the finances of all merchants. */
export function readsAll(c: Context<Demo>): boolean {
  return signedIn(c).person.roles.some((role) => OFFICERS.includes(role))
}

/** Refuses all others. */
export function checkOfficer(c: Context<Demo>): void {
  if (!readsAll(c)) refuse('仅融资管理岗可查看', 403)
}

/** The company whose finances are read: another one than his own, where the person may look at it. */
export function readCompany(c: Context<Demo>): string {
  const { person, tenantCode } = signedIn(c)
  const viewed = c.req.header('X-View-Tenant')
  if (!viewed || viewed === tenantCode) return tenantCode
  return [...person.tenants, ...(person.viewTenants ?? [])].includes(viewed) ? viewed : refuse('无权查看该企业', 403)
}

/** The company that files something. */
export function ownCompany(c: Context<Demo>): string {
  return signedIn(c).tenantCode || refuse('请先加入一家企业')
}

/** Answers with what the person's company has filed, the latest first. */
export function okOwn(c: Context<Demo>, records: readonly { tenantCode: string }[]) {
  const { tenantCode } = signedIn(c)
  const own = records.filter((record) => record.tenantCode === tenantCode)
  return ok(c, { list: own.map(({ tenantCode: _, ...row }) => row).reverse() })
}

/** Tells a company what has become of its business. The event says which page a message opens. */
export function tellCompany(
  market: Market,
  tenantCode: string,
  news: Pick<News, 'title' | 'content' | 'eventCode' | 'businessId' | 'businessNo'>,
): void {
  const title = `【金融】${news.title}`
  tell(market, { ...news, title, to: staffOf(market, tenantCode), sourceModule: 'finance', businessType: 'FINANCE' })
}
