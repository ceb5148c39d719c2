/*
 * Lists tests, shows one, issues its report and serves it as a PDF. Each reading route first
 * settles a scope: 'mine' limits users to tests they requested or that belong to their company,
 * 'manage' opens all tests to inspectors. The scope then goes on to testRow, which hides results
 * from merchants until the report is issued. Auditing is the only write here, and it lifts that
 * restriction.
 */
import { Hono, type Context } from 'hono'
import type { TestScope } from '@/api/quality'
import type { Tour, Write } from '../app'
import { ok, okPage, refuse } from '../envelope'
import { type Market, isSameId } from '../market'
import { pdfOf } from '../pdf'
import { signedIn, type Demo } from '../session'
import { batches, latest, visitOf } from './gate'
import { findTest, isOwnTest, issueReport, reportLines, type Test, testRow, qualityTests } from './tests'

export const routes = new Hono<Demo>()

const HOME = '/pages-quality/home/index'
const MANAGER_HOME = '/pages-quality/manage/index'
const LIST = '/pages-quality/owner/index'
const DETAIL = '/pages-quality/owner/detail'

export const TOUR: Tour[] = [
  { url: '/pages-quality/work/index', as: '01' },
  { url: '/pages-quality/work/index', as: '08' },
  { url: '/pages-quality/work/index', note: '未登录' },
  { url: HOME, as: '01' },
  { url: HOME, as: '02', note: '还没有送检' },
  { url: MANAGER_HOME, as: '08' },
  { url: LIST, as: '22' },
  { url: LIST, as: '02', note: '空' },
  { url: `${LIST}?mode=manage`, as: '08' },
  { url: `${LIST}?mode=manage&tab=failed`, as: '08' },
  { url: `${DETAIL}?testId=7204`, as: '22', note: '待出结果' },
  { url: `${DETAIL}?testId=7204&mode=manage`, as: '08', note: '待审核' },
  { url: `${DETAIL}?testId=7208`, as: '22' },
  { url: DETAIL, as: '01', note: '没有单号' },
]

export const WRITES: Write[] = [
  {
    url: `${DETAIL}?testId=7204&mode=manage`,
    as: '08',
    tap: ['审核出具', '审核通过'],
    // Starts out false, as issueReport refuses a test whose report is already issued.
    look: (market) => findTest(market, 7204).issued,
    result: true,
  },
]

/**
 * Callers go straight on after this check, so it relies on refuse not returning. A person without
 * a list of capabilities is turned away too.
 */
export function checkCapability(c: Context<Demo>, capability: string): void {
  if (!signedIn(c).person.capabilities?.includes(capability)) refuse('没有检测权限')
}

/**
 * Any scope other than 'manage', even a missing one, falls back to the narrow one. Asking for
 * 'manage' without the capability is refused rather than quietly narrowed.
 */
function scopeOf(c: Context<Demo>): TestScope {
  if (c.req.query('scope') !== 'manage') return 'mine'
  checkCapability(c, 'test')
  return 'manage'
}

// Has to be registered before the route with :id, which would otherwise take 'page' for the id of
// a test.
routes.get('/app/quality/test/page', (c) => {
  const { market } = c.var
  const session = signedIn(c)
  const scope = scopeOf(c)
  const query = c.req.query()
  const found = latest(qualityTests(market), ({ sampleTime }) => sampleTime).filter(
    (test) => (scope === 'manage' || isOwnTest(test, session)) && matches(market, test, scope, query),
  )
  // The filter above has made a new array, so reversing it in place leaves the market's own list
  // in order.
  if (query.sort === 'old') found.reverse()
  // Rows go out without their samples; sampleNames and sampleCount remain for display.
  return okPage(
    c,
    found.map((test) => ({ ...testRow(market, test, scope), samples: undefined })),
  )
})

/**
 * Filters that are absent or empty don't restrict, and the others must all hold. The result is
 * compared as testRow shows it in this scope, so merchants can't find out an unissued result by
 * filtering for it.
 */
function matches(market: Market, test: Test, scope: TestScope, query: Record<string, string>): boolean {
  const { testStatus, testStatusIn, testResult, issued, testNo, traceCode, plateNo } = query
  // Days are compared as text, both ends included. By default '' sorts before every day and '9'
  // after any day of a year that starts with 2.
  const { beginSampleTime = '', endSampleTime = '9' } = query
  const day = test.sampleTime.slice(0, 10)
  // A test may cover several batches, and the full trace code of any one of them finds it. Test
  // and plate numbers match in part.
  const codes = batches(market).flatMap((batch) => (batch.testId === test.testId ? batch.traceCode : []))
  return (
    (!testStatus || test.testStatus === testStatus) &&
    (!testStatusIn || testStatusIn.split(',').includes(test.testStatus)) &&
    (!testResult || isSameId(testRow(market, test, scope).testResult, testResult)) &&
    (!issued || String(test.issued) === issued) &&
    (!testNo || test.testNo.includes(testNo.toUpperCase())) &&
    (!traceCode || codes.includes(traceCode.toUpperCase())) &&
    (!plateNo || visitOf(market, test).plateNo.includes(plateNo)) &&
    day >= beginSampleTime &&
    day <= endSampleTime
  )
}

routes.get('/app/quality/test/:id', (c) => {
  const scope = scopeOf(c)
  return ok(c, testRow(c.var.market, ownTest(c, scope), scope))
})

function ownTest(c: Context<Demo>, scope: TestScope): Test {
  const test = findTest(c.var.market, c.req.param('id'))
  // Uses the same words as findTest for an unknown id, so the reply doesn't reveal that somebody
  // else's test exists.
  return scope === 'manage' || isOwnTest(test, signedIn(c)) ? test : refuse('检测单不存在或无权查看')
}

// Needs a capability of its own, as entering results doesn't entitle anyone to approve them. A
// second audit of the same test is refused by issueReport.
routes.post('/app/quality/test/:id/audit', (c) => {
  checkCapability(c, 'testAudit')
  issueReport(c.var.market, findTest(c.var.market, c.req.param('id')))
  return ok(c, null)
})

routes.get('/app/quality/test/:id/report.pdf', (c) => {
  // The link carries no scope, so the capability picks it. checkCapability would be wrong here,
  // since merchants may fetch the reports of their own tests.
  const isInspector = signedIn(c).person.capabilities?.includes('test')
  const test = ownTest(c, isInspector ? 'manage' : 'mine')
  if (!test.issued) refuse('报告还没有出具')
  return c.body(pdfOf(reportLines(c.var.market, test)), 200, { 'Content-Type': 'application/pdf' })
})
