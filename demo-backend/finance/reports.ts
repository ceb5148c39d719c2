/*
 * Takes in the self-checks and risk events that a borrowing company files, and moves them on
 * without any human step. Both kinds live per market in `records`, each starting with one sample
 * entry. A write takes the company from the session, checks the loan number against that company's
 * loans, appends the entry and schedules its later statuses. Those steps change the stored object
 * itself, so the lists and `openReports` show the new status without another write.
 */
import { Hono } from 'hono'
import type { NewPostloanCheck, NewRiskReport, PostloanCheck, RiskEventReport } from '@/api/finance-support'
import type { Tour, Write } from '../app'
import { datedNumber, resolveDates } from '../dates'
import { ok, refuse } from '../envelope'
import { perMarket, type Market } from '../market'
import { scheduleSteps } from '../scheduled-steps'
import type { Demo } from '../session'
import { okOwn, ownCompany } from './access'
import { pledgesOf } from './loans'

export const TOUR: Tour[] = [
  { url: '/pages-finance/postloan/apply', as: '06' },
  { url: '/pages-finance/postloan/apply', as: '02', note: '没有贷款' },
  { url: '/pages-finance/risk/report', as: '06' },
  { url: '/pages-finance/risk/report', as: '02', note: '没有贷款' },
]

/**
 * The number contains a date, so it is worked out from today when the module loads. A fixed text
 * would stop matching the sample loan the next day.
 */
const LOAN = resolveDates('ZY{-62}001', new Date())

export const WRITES: Write[] = [
  {
    url: '/pages-finance/postloan/apply',
    as: '06',
    fill: {
      关联融资: [`${LOAN} · 栖霞红富士 · 80000`],
      检查结果: ['关注'],
      经营与回款情况: '回款慢了三天，库存与仓单一致。',
    },
    tap: ['提交自查'],
    look(market) {
      // New checks are appended, so the last one is the one just sent, and the expected count of 2
      // is the sample plus this one.
      const { checks } = records(market)
      const { checkResult, riskLevel, content } = checks.at(-1)!
      return [checks.length, checkResult, riskLevel, content]
    },
    result: [2, '关注', '低', '回款慢了三天，库存与仓单一致。'],
  },
  {
    url: '/pages-finance/risk/report',
    as: '06',
    fill: { 事件等级: ['3 严重'], 事件标题: '压缩机停机', 事件描述: '停机两小时，已请人维修。' },
    tap: ['提交上报'],
    look(market) {
      // The form is sent without choosing a loan, so an empty `bizNo` is expected here and the
      // loan check is skipped.
      const { reports } = records(market)
      const { bizNo, eventType, eventLevel, title, detail } = reports.at(-1)!
      return [reports.length, bizNo, eventType, eventLevel, title, detail]
    },
    result: [2, '', '经营异常', '3', '压缩机停机', '停机两小时，已请人维修。'],
  },
]

type Check = PostloanCheck & { tenantCode: string }
type Report = RiskEventReport & NewRiskReport & { tenantCode: string; eventNo: string }

/**
 * The samples already have the final status of their kind, 20 for checks and 30 for risk reports.
 * The sample report therefore doesn't appear in `openReports`.
 */
const records = perMarket(() => {
  const checks: Check[] = [
    {
      tenantCode: '100103',
      checkId: 8901,
      checkNo: 'ZC{-30}001',
      status: 20,
      checkDate: '-30d',
      checkResult: '正常',
      riskLevel: '低',
      content: '苹果每天走货两吨，回款三天内到账，库存与仓单一致。',
    },
  ]
  const reports: Report[] = [
    {
      tenantCode: '100103',
      eventId: 8911,
      eventNo: 'SB{-25}001',
      bizNo: '',
      status: 30,
      title: '冷库短时停电',
      eventType: '库存异常',
      eventLevel: '2',
      detail: '停电四十分钟，已转用备用电源，货温正常。',
      occurredTime: '-25d',
    },
  ]
  return { checks, reports }
})

/** The risks that companies have reported and that are still open. */
export function openReports(market: Market) {
  // Status 10 and 20 both count as open. The level is stored as text, so '3' leaves here as the
  // number 3.
  return records(market)
    .reports.filter(({ status }) => status !== 30)
    .map(({ eventNo, tenantCode, title, eventLevel, eventType, detail, occurredTime }) => {
      return { eventNo, tenantCode, title, eventLevel: Number(eventLevel), eventType, detail, occurredTime }
    })
}

/**
 * Searches only the company's own loans, so an unknown number and another company's number get the
 * same refusal. Call it before storing anything.
 */
function checkPledge(market: Market, tenantCode: string, pledgeNo: string): void {
  if (!pledgesOf(market, tenantCode).some((pledge) => pledge.pledgeNo === pledgeNo)) refuse('融资不存在或不属于本企业')
}

export const routes = new Hono<Demo>()

routes.get('/app/finance/postloan/list', (c) => okOwn(c, records(c.var.market).checks))

routes.post('/app/finance/postloan', async (c) => {
  const { market } = c.var
  const tenantCode = ownCompany(c)
  const { bizNo, checkDate, checkResult, riskLevel, content } = await c.req.json<NewPostloanCheck>()
  checkPledge(market, tenantCode, bizNo)
  const checkId = market.nextId()
  const checkNo = datedNumber('ZC', checkId)
  const check: Check = { tenantCode, checkId, checkNo, status: 10, checkDate, checkResult, riskLevel, content }
  records(market).checks.push(check)
  // The closure must hold the same object that was pushed. With a copy, the list would stay at
  // status 10.
  scheduleSteps(market, () => (check.status = 20))
  return ok(c, { checkNo })
})

routes.get('/app/finance/risk-report/list', (c) => okOwn(c, records(c.var.market).reports))

/** Reports a risk. It is accepted automatically after a minute, and closed after another one. */
routes.post('/app/finance/risk-report', async (c) => {
  const { market } = c.var
  const tenantCode = ownCompany(c)
  const body = await c.req.json<NewRiskReport>()
  // A risk need not concern a loan, so an empty `bizNo` passes. A self-check always needs a valid
  // one.
  if (body.bizNo) checkPledge(market, tenantCode, body.bizNo)
  const eventId = market.nextId()
  // The body is spread first, so that a `tenantCode`, `eventNo` or `status` sent by the client is
  // overwritten.
  const report: Report = { ...body, tenantCode, eventId, eventNo: datedNumber('SB', eventId), status: 10 }
  records(market).reports.push(report)
  scheduleSteps(
    market,
    () => (report.status = 20),
    () => (report.status = 30),
  )
  return ok(c, null)
})
