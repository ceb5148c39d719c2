/*
 * Takes an inspector's measured values for a test and answers signed-in users who scan the code of
 * a batch or test. Posted values are reshaped and handed to enterResult, which judges the samples
 * and settles the batches. Both scan routes look the code up with findByCode, so the page and its
 * PDF speak of the same test, and both hold back results until the report is issued. All state
 * lives in the market of the request.
 */
import { Hono } from 'hono'
import type { TraceAnswer, TraceBatchCard } from '@/api/entry-batches'
import type { TestResultRequest } from '@/api/quality'
import type { Tour, Write } from '../app'
import { resolveDates } from '../dates'
import { ok, refuse } from '../envelope'
import { doOnce } from '../idempotency'
import { type Market, isSameId } from '../market'
import { pdfOf } from '../pdf'
import { signedIn, type Demo } from '../session'
import { type Batch, batches, marketTypeName, originOf, visitOf } from './gate'
import { checkCapability } from './test-lists'
import { enterResult, findTest, isOwnTest, reportLines, sampleRows, type Test, testRow, qualityTests } from './tests'

export const routes = new Hono<Demo>()

const ENTRY = '/pages-quality/test'
const TRACE = '/pages-quality/trace'
/**
 * TOUR calls this while the module loads, so its codes are resolved against the moment of loading
 * and stay the same until the next start.
 */
const codeOf = (number: string) => resolveDates(number, new Date())

export const TOUR: Tour[] = [
  { url: ENTRY, as: '08' },
  { url: `${ENTRY}?testId=7205`, as: '08' },
  { url: `${ENTRY}?testId=7209`, as: '08', note: '没有限量' },
  { url: `${ENTRY}?testId=7210`, as: '08', note: '法定限量' },
  { url: `${ENTRY}?testId=7211`, as: '08', note: '有下限' },
  { url: ENTRY, note: '未登录' },
  { url: TRACE, as: '02' },
  { url: `${TRACE}?code=${codeOf('SY{-6}103')}`, as: '02' },
  { url: `${TRACE}?code=${codeOf('SY{-6}103')}`, as: '01', note: '自己送检' },
  { url: `${TRACE}?code=${codeOf('SY{-3}112')}`, as: '02', note: '降级品' },
  { url: `${TRACE}?code=${codeOf('SY{0}105')}`, as: '02', note: '报告未出具' },
  { url: `${TRACE}?code=XX`, as: '02', note: '查不到' },
  { url: TRACE, note: '未登录' },
]

export const WRITES: Write[] = [
  {
    url: `${ENTRY}?testId=7205`,
    as: '08',
    fill: { 草莓: '6.2' },
    tap: ['提交', '确认提交'],
    // The value 6.2 is below the limit, which only sets the verdict of the sample. The '1' for the
    // whole test has to come from the conclusion sent by the page, as enterResult stores '4'
    // without one.
    look(market) {
      const { testStatus, testResult, samples } = findTest(market, 7205)
      return [testStatus, testResult, samples[0]!.inhibitionRate]
    },
    result: ['20', '1', 6.2],
  },
]

routes.post('/app/quality/test/result', async (c) => {
  checkCapability(c, 'test')
  const body = await c.req.json<TestResultRequest>()
  await doOnce(c, body, () => {
    // An absent value becomes '', which enterResult refuses, so a gap is never stored as 0. The
    // rest of each item, such as sampleId and the inspector's conclusion, passes through
    // unchanged.
    const results = body.items.map(({ inhibitionRate, measuredValue, measuredUnit, ...item }) => ({
      ...item,
      value: inhibitionRate ?? measuredValue ?? '',
      unit: measuredUnit,
    }))
    enterResult(c.var.market, findTest(c.var.market, body.testId), results)
  })
  return ok(c, null)
})

// ---- reports, found by the code of a batch or test

function findByCode(market: Market, typed: string): { test?: Test; batch?: Batch } {
  // Trace codes are tried first, then test numbers, both in upper case. The last resort is the id
  // of the request, with or without its prefix: 'fywqc:70210' becomes '70210', the requestId of
  // the seeded test from ten nights ago.
  const code = typed.trim()
  const batch = batches(market).find(({ traceCode }) => traceCode === code.toUpperCase())
  if (batch) return { batch, test: qualityTests(market).find(({ testId }) => testId === batch.testId) }
  const test = qualityTests(market).find(
    ({ testNo, requestId }) => testNo === code.toUpperCase() || isSameId(requestId, code.replace(/^FYWQC:/i, '')),
  )
  // One test can cover several batches. A scan of the test's number then shows only the first of
  // them, while a scan of a trace code shows exactly that batch.
  return { test, batch: test && batches(market).find(({ testId }) => testId === test.testId) }
}

routes.get('/app/quality/report/scan/:code', (c) => {
  const { market } = c.var
  const session = signedIn(c)
  const { test, batch } = findByCode(market, c.req.param('code'))
  const code = batch?.traceCode ?? test?.testNo
  const card = batch && cardOf(market, batch)
  // Three cases end here: an unknown code gives an empty answer, a batch without a test gets the
  // hint that none was requested, and a test without an issued report gets the hint to come back
  // later. Below this line the test exists and is issued, which is why its sample results can be
  // shown.
  if (!test?.issued) {
    const issuedHint = test ? '报告还没有出具，出具后可在这里查看' : '这批货还没有送检'
    return ok<TraceAnswer>(c, code ? { code, card, kindLabel: batch ? '入场批次' : '检测单', issuedHint } : {})
  }
  const { testNo, plateNo, companyName, zoneKeeper, sampleTime, methodName, testItemName } = testRow(
    market,
    test,
    'mine',
  )
  // Everybody signed in may read an issued report, but company and stall are added to it only for
  // those the test belongs to.
  const isOwn = isOwnTest(test, session)
  // Seeded tests are issued without a reportTime, so the time of sampling stands in for it.
  return ok<TraceAnswer>(c, {
    report: {
      testNo,
      traceCode: batch?.traceCode,
      plateNo,
      traderName: isOwn ? companyName : undefined,
      zoneKeeper: isOwn ? zoneKeeper : undefined,
      sampleTime,
      methodName,
      testItemName,
      samples: sampleRows(test, true),
    },
    card,
    reportStatusLabel: '已出具',
    reportNo: test.reportNo,
    reportTime: test.reportTime ?? test.sampleTime,
    self: isOwn,
    pdfAvailable: true,
    code,
  })
})

/**
 * Builds the part of the answer that needs no test. The origin is taken from the first item alone,
 * and a missing or empty list of downgraded varieties counts as not downgraded.
 */
function cardOf(market: Market, batch: Batch): TraceBatchCard {
  const { entryNo, traceCode, entryTime, batchStatus, downgradeVarieties, downgradeDisposeNo } = batch
  return {
    batchNo: entryNo,
    traceCode,
    originName: originOf(market, batch.items[0]?.varietyName),
    stallName: visitOf(market, batch).stallName,
    entryTime,
    batchStatus,
    downgraded: Boolean(downgradeVarieties?.length),
    downgradeVarieties,
    downgradeDisposeNo,
    items: batch.items.map(({ varietyName, itemStatus }) => ({
      varietyName,
      categoryName: marketTypeName(market, varietyName),
      itemStatus,
    })),
  }
}

// Ownership is not checked, in line with the scan above: the lines of the PDF name neither company
// nor stall.
routes.get('/app/quality/report/scan/:code/pdf', (c) => {
  signedIn(c)
  const { test } = findByCode(c.var.market, c.req.param('code'))
  if (!test?.issued) return refuse('报告还没有出具')
  return c.body(pdfOf(reportLines(c.var.market, test)), 200, { 'Content-Type': 'application/pdf' })
})
