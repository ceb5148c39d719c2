/*
 * Answers with the finance figures, credit lines and risks of one company, and works out the risk
 * events that the officers' board shows as well. The routes take the company from `viewedCompany`,
 * so a user may look at another company only if they have the right to. Nothing is saved here:
 * risks and sums are derived from the market's records on each request. `riskEvents` returns more
 * than the app's risk list needs, and the routes remove the extra fields before they answer.
 */
import { Hono } from 'hono'
import type { CreditLine, FinanceSummary, RiskEvent } from '@/api/finance'
import { dayAfter } from '@/core/format/days'
import { sumMoney } from '@/domain/money'
import type { Tour } from '../app'
import { daysUntil } from '../dates'
import { ok } from '../envelope'
import { companyOf, nameOf, type Market } from '../market'
import type { Demo } from '../session'
import { viewedCompany } from './access'
import { flowsOf } from './flows'
import {
  balanceOf,
  creditLines,
  isOverdue,
  openOf,
  overduePlans,
  plansOf,
  pledgedGoods,
  pledgesOf,
  pledgeStatus,
  releasesOf,
} from './loans'
import { openReports } from './reports'

export const TOUR: Tour[] = [
  { url: '/pages-finance/index', as: '06' },
  { url: '/pages-finance/index', as: '09', note: '可查看别家企业' },
  { url: '/pages-finance/index', as: '01', note: '两家企业，没有贷款' },
  { url: '/pages-finance/index', as: '12', note: '没有企业' },
]

/** A credit line counts as a risk when it expires within this time. */
const EXPIRING_DAYS = 30

/**
 * The extra fields are for filtering, sorting and the officers' board, which sends `merchant` and
 * `detail`. Both routes remove `tenantCode` before they answer.
 */
type Event = RiskEvent & { tenantCode: string; merchant?: string; detail: string; occurredTime: string }

/**
 * The current risks of one company, or of all, latest first: overdue instalments, credit lines that expire soon, and
 * open reports. A risk disappears as soon as its cause is gone.
 */
export function riskEvents(market: Market, tenantCode?: string): Event[] {
  // The number comes from the instalment's id, so an event keeps it from one request to the next.
  // The level rises to 3 after more than 30 days: 30 days late is still 2, and 31 is 3. The event
  // dates from the day after the due date: for one due yesterday, `daysUntil` gives -1, and adding
  // 1 gives today.
  const overdue = overduePlans(market).map(({ pledge, plan, remain }) => ({
    eventNo: `FX${plan.planId}`,
    tenantCode: pledge.tenantCode,
    title: `${pledgedGoods(market, pledge).cargoName}贷款第 ${plan.period} 期逾期`,
    eventLevel: -daysUntil(plan.dueDate) > 30 ? 3 : 2,
    eventType: 'LOAN_OVERDUE',
    detail: `剩余应还 ￥${remain.toFixed(2)}`,
    occurredTime: `${dayAfter(daysUntil(plan.dueDate) + 1)} 00:00:00`,
  }))
  // The event dates from the day on which the line came within the limit. With 12 days left, 12 -
  // 30 gives -18, so it occurred 18 days ago. The filter has no lower bound, so a line past its
  // `validTo` also counts if `creditLines` returns it.
  const expiring = creditLines(market)
    .filter(({ validTo }) => daysUntil(validTo) <= EXPIRING_DAYS)
    .map((line) => ({
      eventNo: `FX${line.creditNo}`,
      tenantCode: line.tenantCode,
      title: `${line.institutionName}授信即将到期`,
      eventLevel: 1,
      eventType: 'CREDIT_EXPIRING',
      detail: `有效期至 ${line.validTo}`,
      occurredTime: `${dayAfter(daysUntil(line.validTo) - EXPIRING_DAYS)} 08:00:00`,
    }))
  // Only `undefined` selects all companies; any other code filters, even a falsy one. The times
  // are compared as text, which gives the right order only while all three sources write them year
  // first and in the same format.
  return [...overdue, ...expiring, ...openReports(market)]
    .filter((event) => tenantCode === undefined || event.tenantCode === tenantCode)
    .map((event) => ({ ...event, merchant: nameOf(companyOf(market, event.tenantCode)) }))
    .sort((a, b) => b.occurredTime.localeCompare(a.occurredTime))
}

export const routes = new Hono<Demo>()

routes.get('/app/finance/summary', (c) => {
  const { market } = c.var
  const tenantCode = viewedCompany(c)
  const pledges = pledgesOf(market, tenantCode)
  const plans = pledges.flatMap((pledge) => plansOf(market, pledge))
  const warrants = market.warrants.filter((warrant) => warrant.tenantCode === tenantCode)
  // A day without a time. As text it sorts before every time on that same day, so `time >= since`
  // includes the whole of the first day.
  const since = dayAfter(-30)
  return ok<FinanceSummary>(c, {
    creditAvailable: sumMoney(creditLines(market, tenantCode).map(({ availableAmount }) => availableAmount)),
    loanBalance: sumMoney(pledges.map((pledge) => balanceOf(market, pledge))),
    pendingRepay: sumMoney(plans.map((plan) => openOf(market, plan))),
    overduePlans: plans.filter((plan) => isOverdue(market, plan)).length,
    warrantCount: warrants.length,
    warrantInStock: warrants.filter(({ bizStatus }) => bizStatus === 30).length,
    warrantPledged: warrants.filter(({ bizStatus }) => bizStatus === 40).length,
    flowCount30d: flowsOf(market, tenantCode).filter(({ time }) => time >= since).length,
    pledgeInProgress: pledges.filter((pledge) => pledgeStatus(market, pledge) < 60).length,
    releaseInProgress: pledges.flatMap((pledge) => releasesOf(market, pledge)).filter(({ status }) => status < 30)
      .length,
  })
})

routes.get('/app/finance/credit', (c) => {
  const lines = creditLines(c.var.market, viewedCompany(c))
  // Takes out `tenantCode` and `product`, which the app's `CreditLine` does not have.
  return ok(
    c,
    lines.map(({ tenantCode: _, product: _product, ...line }): CreditLine => line),
  )
})

routes.get('/app/finance/risk-events', (c) => {
  const events = riskEvents(c.var.market, viewedCompany(c))
  return ok(
    c,
    events.map(({ tenantCode: _, merchant: _merchant, detail: _detail, ...event }): RiskEvent => event),
  )
})
