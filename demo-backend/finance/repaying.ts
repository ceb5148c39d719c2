/*
 * Covers a loan after it is paid out: its instalments, the payments, and the requests to get the
 * goods back. The lists start from `pledgesOf` for one company and go down to the plans,
 * repayments or releases, so that call decides whose data is shown. The writes go to `repay` and
 * `requestRelease`, which record the request at once and finish it in later steps. An answer
 * therefore comes before the simulated bank has confirmed anything.
 */
import { Hono } from 'hono'
import type { ReleaseRecord, RepayPlan, RepayRecord } from '@/api/finance-loans'
import type { Id } from '@/core/format/id'
import { sumMoney } from '@/domain/money'
import type { Tour, Write } from '../app'
import { daysUntil } from '../dates'
import { ok, refuse } from '../envelope'
import { doOnce } from '../idempotency'
import type { Market } from '../market'
import { signedIn, type Demo } from '../session'
import { ownCompany, viewedCompany } from './access'
import {
  applyNoOf,
  dueOf,
  isOverdue,
  isReleasable,
  paidOf,
  planOf,
  plansOf,
  planStatus,
  type Pledge,
  pledgedGoods,
  pledgeOf,
  pledgesOf,
  releasesOf,
  repay,
  repaymentsOf,
  requestRelease,
} from './loans'

export const TOUR: Tour[] = [
  { url: '/pages-finance/repay/index', as: '06' },
  { url: '/pages-finance/repay/index?tab=record', as: '06' },
  { url: '/pages-finance/repay/index?tab=release', as: '21' },
  { url: '/pages-finance/repay/index', as: '02', note: '没有贷款' },
]

export const WRITES: Write[] = [
  {
    url: '/pages-finance/repay/index',
    as: '06',
    tap: ['立即还款', '确定'],
    // Amounts come by instalment, then in the order of payment. The second instalment is 26,880:
    // 10,000.1 was received and the failed payment counts as nothing, so 16,879.9 is open again
    // and is paid anew.
    look(market) {
      const plans = plansOf(market, pledgeOf(market, 8001))
      return plans.flatMap((plan) => repaymentsOf(market, plan)).map(({ amount }) => amount)
    },
    result: [26986.67, 10000.1, 16879.9, 16879.9], // the third repayment had failed; the fourth is the new one
  },
]

/** The fields that identify a loan. `bizNo` is the number of its application. */
function loanRow(market: Market, pledge: Pledge) {
  return { sourceType: 'WR', bizNo: applyNoOf(pledge), cargoName: pledgedGoods(market, pledge).cargoName }
}

export const routes = new Hono<Demo>()

/** Answers with the open instalments by due date, and then the paid ones. */
routes.get('/app/finance/repay-plans', (c) => {
  const { market } = c.var
  const rows = pledgesOf(market, viewedCompany(c)).flatMap((pledge) =>
    plansOf(market, pledge).map((plan): RepayPlan & { dueDate: string } => {
      const { planId, period, dueDate, principal, interest } = plan
      // `daysUntil` is negative for a past date, so the sign is turned. An instalment that was
      // paid in full shows 0, even if its due date has passed.
      return {
        ...loanRow(market, pledge),
        planId,
        period,
        status: planStatus(market, plan),
        dueDate,
        totalAmount: dueOf(plan),
        paidAmount: paidOf(market, plan),
        principal,
        interest,
        overdueDays: isOverdue(market, plan) ? -daysUntil(dueDate) : 0,
      }
    }),
  )
  // Gives 1 for a paid instalment and 0 for others, so the subtraction below puts paid ones last.
  // The due date only decides within each group.
  const isSettled = ({ status }: RepayPlan) => Number(status === 30)
  return ok(
    c,
    rows.sort((a, b) => isSettled(a) - isSettled(b) || a.dueDate.localeCompare(b.dueDate)),
  )
})

routes.get('/app/finance/repay-records', (c) => {
  const { market } = c.var
  // Failed and unconfirmed payments are listed too, with their status. The principal is what
  // remains after the interest: 10,000.1 with 213.33 interest gives 9,786.77.
  const rows = pledgesOf(market, viewedCompany(c)).flatMap((pledge) =>
    plansOf(market, pledge)
      .flatMap((plan) => repaymentsOf(market, plan))
      .map(({ recordNo, amount, interestPart, payTime, status }): RepayRecord & { payTime: string } => ({
        ...loanRow(market, pledge),
        recordNo,
        amount,
        payTime,
        principalPart: sumMoney([amount, -interestPart]),
        interestPart,
        channel: '银行转账',
        status,
      })),
  )
  return ok(
    c,
    rows.sort((a, b) => b.payTime.localeCompare(a.payTime)),
  )
})

routes.post('/app/finance/repay', async (c) => {
  const { market } = c.var
  const tenantCode = ownCompany(c)
  const body = await c.req.json<{ planId: Id; amount: number; requestId: string }>()
  const { recordNo, amount } = await doOnce(c, body, () => {
    const plan = planOf(market, body.planId)
    // Uses the same message as for an unknown id, so the answer does not reveal that another
    // company has this instalment.
    if (pledgeOf(market, plan.pledgeId).tenantCode !== tenantCode) refuse('还款计划不存在')
    return repay(market, plan, body.amount)
  })
  return ok(c, { recordNo, amount })
})

routes.get('/app/finance/releases', (c) => {
  const { market } = c.var
  // Takes `pledgeId` out of the row, which shows the pledge number instead. Rejected requests stay
  // in the list.
  const rows = pledgesOf(market, viewedCompany(c)).flatMap((pledge) =>
    releasesOf(market, pledge).map(({ pledgeId: _, ...one }): ReleaseRecord & { createTime: string } => {
      return { ...one, ...pledgedGoods(market, pledge), pledgeNo: pledge.pledgeNo }
    }),
  )
  return ok(
    c,
    rows.sort((a, b) => b.createTime.localeCompare(a.createTime)),
  )
})

routes.get('/app/finance/release/options', (c) => {
  const { market } = c.var
  // A rejected request does not block a new one, but an open or granted one does.
  const repaid = pledgesOf(market, signedIn(c).tenantCode).filter((pledge) => isReleasable(market, pledge))
  return ok(
    c,
    repaid.map((pledge) => ({ applyNo: applyNoOf(pledge), ...pledgedGoods(market, pledge) })),
  )
})

routes.post('/app/finance/release/apply', async (c) => {
  const { market } = c.var
  const tenantCode = ownCompany(c)
  const { applyNo, reason } = await c.req.json<{ applyNo: string; reason: string }>()
  // The application number is not stored but derived from the pledge number, so the search derives
  // it for each of the company's own pledges.
  const pledge = pledgesOf(market, tenantCode).find((one) => applyNoOf(one) === applyNo) ?? refuse('融资不存在')
  // `requestRelease` checks again whether the loan is releasable. A second submission is refused,
  // because the first has already left an open request.
  return ok(c, { releaseNo: requestRelease(market, pledge, reason).releaseNo })
})
