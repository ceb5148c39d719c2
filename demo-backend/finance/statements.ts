/*
 * Works out weekly settlement statements from a company's paid charges and records which ones the
 * company has confirmed. Open statements aren't stored: `statementsOf` computes them on each
 * request and leaves out those whose number is among the confirmations. Confirming looks the
 * statement up in that same result, so adding the confirmation is also what removes it from the
 * list.
 */
import { Hono } from 'hono'
import type { SettlementStatement, StatementConfirmation } from '@/api/settlement'
import { dayAfter, dayOf, dayText } from '@/core/format/days'
import { sumMoney } from '@/domain/money'
import type { Tour, Write } from '../app'
import { datedNumber, daysUntil, timeText } from '../dates'
import { ok, refuse } from '../envelope'
import { perMarket, type Market } from '../market'
import { signedIn, type Demo } from '../session'
import { okOwn, ownCompany } from './access'
import { chargesOf } from './charges'

export const TOUR: Tour[] = [
  { url: '/pages-settlement/reconcile/index', as: '02' },
  { url: '/pages-settlement/reconcile/index', as: '12', note: '没有企业' },
]

/**
 * On the day a market starts, its latest statement ends yesterday, hence the -1.
 */
const LAST_WEEK = datedNumber('JS', '100201', dayAfter(-1))

export const WRITES: Write[] = [
  {
    url: '/pages-settlement/reconcile/index',
    as: '02',
    fill: { 结算单: [`${LAST_WEEK} · 3,440.00`], 说明: '无误' },
    tap: ['确认对账'],
    look: (market) => confirmations(market).map(({ settleNo, amount, remark }) => [settleNo, amount, remark]),
    result: [
      [datedNumber('JS', '100201', dayAfter(-15)), 5180.5, ''],
      [LAST_WEEK, 3440, '无误'],
    ],
  },
]

interface Confirmation extends StatementConfirmation {
  tenantCode: string
  remark: string
}

/**
 * On the market's first day this covers the oldest of the three weeks, from 21 to 15 days ago, so
 * that week starts out confirmed.
 */
const confirmations = perMarket((): Confirmation[] => [
  {
    tenantCode: '100201',
    settleNo: 'JS{-15}100201',
    periodStart: '-21d',
    periodEnd: '-15d',
    amount: 5180.5,
    createTime: '-14d 09:05',
    remark: '',
  },
])

const WEEKS = [0, 7, 14]

/**
 * The statements that a company still has to confirm, for the last three weeks. A week without payments has none. Weeks
 * begin on the weekday on which the sample market was started.
 */
function statementsOf(market: Market, tenantCode: string): SettlementStatement[] {
  // Days since the start, modulo 7, keep the periods fixed while today moves on. If the market
  // started 9 days ago, this is 1 + 2 = 3, and the latest period runs from 9 to 3 days ago.
  const lastEnd = 1 + (-daysUntil(dayText(market.start)) % 7)
  return WEEKS.flatMap((daysEarlier) => {
    const daysAgo = lastEnd + daysEarlier
    // Both ends belong to the period, so 6 days back makes a full week, and neighbouring weeks
    // share no day.
    const [periodStart, periodEnd] = [dayAfter(-daysAgo - 6), dayAfter(-daysAgo)]
    const settled = chargesOf(market, tenantCode).filter(({ paidTime }) => {
      return dayOf(paidTime) >= periodStart && dayOf(paidTime) <= periodEnd
    })
    // The same company and period must give the same number every time, because confirmations are
    // matched by it alone.
    const settleNo = datedNumber('JS', tenantCode, periodEnd)
    const isOpen = !confirmations(market).some((one) => one.settleNo === settleNo)
    const totalAmount = sumMoney(settled.map(({ amount }) => amount))
    return settled.length && isOpen
      ? [{ settleNo, periodStart, periodEnd, totalAmount, recordCount: settled.length }]
      : []
  })
}

export const routes = new Hono<Demo>()

routes.get('/app/settlement/settlements', (c) => ok(c, statementsOf(c.var.market, signedIn(c).tenantCode)))

routes.get('/app/settlement/confirm/list', (c) => okOwn(c, confirmations(c.var.market)))

routes.post('/app/settlement/confirm', async (c) => {
  const { market } = c.var
  const tenantCode = ownCompany(c)
  const { settleNo, remark } = await c.req.json<{ settleNo: string; remark: string }>()
  const statement = statementsOf(market, tenantCode).find((one) => one.settleNo === settleNo)
  // Period and amount come from the computed statement, not from the request. A second
  // confirmation finds nothing and is refused.
  const { periodStart, periodEnd, totalAmount: amount } = statement ?? refuse('结算单不存在或已确认')
  confirmations(market).push({ tenantCode, settleNo, periodStart, periodEnd, amount, createTime: timeText(), remark })
  return ok(c, null)
})
