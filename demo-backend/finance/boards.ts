/*
 * Serves the boards on which finance officers see the loans, credit lines and risks of all
 * merchants together. Each route first calls `checkOfficer`, which ends the request for other
 * users, and then works out its figures from the market's current records, so no totals are stored
 * that could go out of date. Most figures start from the pledges that `isPaidOut` accepts; the
 * helpers from `./loans` derive instalments, balances and statuses from them. The risk board adds
 * the events of `riskEvents`, called without a company so that it covers all of them.
 */
import { Hono } from 'hono'
import type {
  FinancedMerchant,
  FinanceMonth,
  FinanceOpsOverview,
  FinanceOpsPending,
  LendingInstitution,
  LoanClass,
  PendingPledge,
  RiskOverview,
} from '@/api/finance-staff'
import { daysOfMonth } from '@/core/format/calendar'
import { dayOf } from '@/core/format/days'
import { groupBy } from '@/core/format/group-by'
import { sumMoney } from '@/domain/money'
import type { Tour } from '../app'
import { daysUntil } from '../dates'
import { ok } from '../envelope'
import { companyOf, nameOf, type Market } from '../market'
import type { Demo } from '../session'
import { checkOfficer } from './access'
import { riskEvents } from './centre'
import {
  balanceOf,
  creditLines,
  isPaidOut,
  openOf,
  overduePlans,
  plansOf,
  type Pledge,
  pledgedGoods,
  pledgeStatus,
  repaymentsOf,
} from './loans'

export const TOUR: Tour[] = [
  { url: '/pages-finance/admin/index', as: '09' },
  { url: '/pages-finance/risk/index', as: '10' },
]

/** How many risk events were closed in the past year. They have no records, and only count towards `eventTotal`. */
const CLOSED_EVENTS = 7

function merchantOf(market: Market, { tenantCode }: { tenantCode: string }): string | undefined {
  return nameOf(companyOf(market, tenantCode))
}

/**
 * Adds up the amounts as they were lent. Repayments do not lower this sum; `balanceOf` gives what
 * is still owed.
 */
function lentSum(pledges: readonly Pledge[]): number {
  return sumMoney(pledges.map(({ pledgeAmount }) => pledgeAmount))
}

/**
 * Compares the stored `status` of a pledge, while the counts in the overview go through
 * `pledgeStatus`. Each `status` passed in is one queue of the pending board: 20, 30 or 40.
 */
function waitingPledges(market: Market, status: number): PendingPledge[] {
  return market.pledges
    .filter((pledge) => pledge.status === status)
    .map((pledge) => ({
      no: pledge.pledgeNo,
      ...pledgedGoods(market, pledge),
      amount: pledge.pledgeAmount,
      merchant: merchantOf(market, pledge),
      institutionName: pledge.institutionName,
      termMonths: pledge.termMonths,
      annualRate: pledge.annualRate,
    }))
}

export const routes = new Hono<Demo>()

routes.get('/app/finance/ops/overview', (c) => {
  checkOfficer(c)
  const { market } = c.var
  const { pledges } = market
  const lent = pledges.filter(isPaidOut)
  // Counts pledges by their derived status. The groups overlap: a pledge with status 90 counts as
  // repaying and as overdue, so the counts in the answer need not add up to `applyTotal`, which
  // also includes pledges with statuses outside all groups.
  const under = (...statuses: number[]) => pledges.filter((one) => statuses.includes(pledgeStatus(market, one))).length
  const lines = creditLines(market)
  // Instalments are taken from paid-out pledges only, so that `amountPendingRepay` leaves out
  // loans whose money has not been sent yet.
  const plans = lent.flatMap((pledge) => plansOf(market, pledge))
  return ok<FinanceOpsOverview>(c, {
    amountDisbursed: lentSum(lent),
    applyDisbursed: lent.length,
    applyRepaying: under(50, 60, 90),
    applyOverdue: under(90),
    applyTotal: pledges.length,
    applyInProgress: under(10, 20, 30, 40),
    creditTotal: sumMoney(lines.map(({ totalLimit }) => totalLimit)),
    creditUsed: sumMoney(lines.map(({ usedAmount }) => usedAmount)),
    amountPendingRepay: sumMoney(plans.map((plan) => openOf(market, plan))),
    amountOverdue: sumMoney(overduePlans(market).map(({ remain }) => remain)),
    merchantCount: new Set(lent.map(({ tenantCode }) => tenantCode)).size,
    pledgeActive: market.warrants.filter(({ bizStatus }) => bizStatus === 40).length,
    institutionCount: new Set(lines.map(({ institutionName }) => institutionName)).size,
  })
})

routes.get('/app/finance/ops/pending', (c) => {
  checkOfficer(c)
  const { market } = c.var
  return ok<FinanceOpsPending>(c, {
    pledgeApprove: waitingPledges(market, 20),
    pledgeRegister: waitingPledges(market, 30),
    disburse: waitingPledges(market, 40),
  })
})

/** Answers with the sums that were lent and repaid in each month. The current month comes last. */
routes.get('/app/finance/ops/trend', (c) => {
  checkOfficer(c)
  const { market } = c.var
  const lent = market.pledges.filter(isPaidOut)
  // Goes from loans to their instalments and on to the repayments of each. Only repayments with
  // the status '30' count; it is text here, unlike the numeric statuses of pledges.
  const repayments = lent
    .flatMap((pledge) => plansOf(market, pledge))
    .flatMap((plan) => repaymentsOf(market, plan))
    .filter(({ status }) => status === '30')
  const months = Number(c.req.query('months') ?? 6)
  const rows = Array.from({ length: months }, (_, index): FinanceMonth => {
    // The offset runs up to 0, the current month: with 6 months, index 0 gives -5 and index 5
    // gives 0. The first seven characters of a day are its year and month, which the filters below
    // use as a prefix, so a loan and its repayments can fall into different rows.
    const month = daysOfMonth(index - months + 1)[0].slice(0, 7)
    return {
      month,
      disbursed: lentSum(lent.filter(({ registerTime }) => dayOf(registerTime).startsWith(month))),
      repaid: sumMoney(repayments.filter(({ payTime }) => payTime.startsWith(month)).map(({ amount }) => amount)),
    }
  })
  return ok(c, rows)
})

routes.get('/app/finance/ops/merchants', (c) => {
  checkOfficer(c)
  const { market } = c.var
  // Merchants appear only once they have a paid-out pledge, so `applyCount` leaves out
  // applications that are still in progress.
  const rows = groupBy(market.pledges.filter(isPaidOut), ({ tenantCode }) => tenantCode).map(([tenantCode, own]) => ({
    tenantCode,
    merchant: merchantOf(market, { tenantCode }),
    applyCount: own.length,
    overdueCount: own.filter((pledge) => pledgeStatus(market, pledge) === 90).length,
    amount: lentSum(own),
  }))
  // Sorting in place is fine here, because `rows` is a new array and the market's own list keeps
  // its order.
  return ok<FinancedMerchant[]>(
    c,
    rows.sort((a, b) => b.amount - a.amount),
  )
})

routes.get('/app/finance/ops/institutions', (c) => {
  checkOfficer(c)
  // Grouping is by the institution's name, so two spellings of one name would give two rows. The
  // amounts are what was lent, not what is still owed.
  const rows = groupBy(c.var.market.pledges.filter(isPaidOut), ({ institutionName }) => institutionName)
  return ok<LendingInstitution[]>(
    c,
    rows.map(([institutionName, own]) => ({ institutionName, amount: lentSum(own) })),
  )
})

routes.get('/app/finance/risk/overview', (c) => {
  checkOfficer(c)
  const { market } = c.var
  const events = riskEvents(market)
  const overdue = overduePlans(market)
  // Fully repaid loans drop out here, so they count neither in `loanBalance` nor in the loan
  // classes.
  const open = market.pledges.filter((pledge) => isPaidOut(pledge) && balanceOf(market, pledge) > 0)
  // Overdue loans go into class 2 and all others into class 1. A class without loans gets no row,
  // so the list can have fewer than two entries, or none.
  const classes = groupBy(open, (pledge) => (pledgeStatus(market, pledge) === 90 ? 2 : 1))
  return ok<RiskOverview>(c, {
    eventOpen: events.length,
    eventSerious: events.filter(({ eventLevel }) => eventLevel === 3).length,
    overduePlans: overdue.length,
    overdueAmount: sumMoney(overdue.map(({ remain }) => remain)),
    eventTotal: events.length + CLOSED_EVENTS,
    pledgeOverdue: new Set(overdue.map(({ pledge }) => pledge)).size,
    loanBalance: sumMoney(open.map((pledge) => balanceOf(market, pledge))),
    creditFrozen: 0,
    fiveLevel: classes
      .map(([level, own]) => {
        return { level, cnt: own.length, amount: sumMoney(own.map((pledge) => balanceOf(market, pledge))) }
      })
      .sort((a, b) => a.level - b.level) satisfies LoanClass[],
    creditUsageTop: creditLines(market)
      .map(({ creditNo, tenantCode, totalLimit, usedAmount, availableAmount }) => {
        // The rate is a percentage: 50000 used of a limit of 200000 gives 25. It expects a limit
        // above zero.
        const usageRate = (usedAmount / totalLimit) * 100
        return {
          creditNo,
          merchant: merchantOf(market, { tenantCode }),
          usageRate,
          totalLimit,
          usedAmount,
          availableAmount,
        }
      })
      .sort((a, b) => b.usageRate - a.usageRate),
    events: events.map(({ tenantCode: _, ...event }) => event),
    overdue: overdue.map(({ pledge, plan: { planId, period, dueDate }, remain }) => {
      const about = { ...pledgedGoods(market, pledge), merchant: merchantOf(market, pledge) }
      // `daysUntil` is negative for past dates, so the sign is turned: an instalment due three
      // days ago gives -3, and `overdueDays` becomes 3.
      return { ...about, planId, period, dueDate, overdueDays: -daysUntil(dueDate), remain }
    }),
  })
})
