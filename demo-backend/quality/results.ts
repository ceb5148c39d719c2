import { Hono } from 'hono'
import type { TraceAnswer, TraceBatchCard } from '@/api/entry-batches'
import type { TestResultRequest } from '@/api/quality'
import { doOnce } from '../do-once'
import { ok, refuse } from '../envelope'
import { type Market, same } from '../market'
import { pdfOf } from '../pdf'
import { signedIn, type Demo } from '../session'
import { type Batch, batches, marketTypeName, originOf, visitOf } from './gate'
import { checkCapability } from './test-lists'
import { enterResult, findTest, isOwnTest, reportLines, sampleRows, type Test, testRow, tests } from './tests'

export const routes = new Hono<Demo>()

routes.post('/app/quality/test/result', async (c) => {
  checkCapability(c, 'test')
  const body = await c.req.json<TestResultRequest>()
  await doOnce(c, body, () => {
    const results = body.items.map(({ inhibitionRate, measuredValue, measuredUnit, ...item }) => ({
      ...item,
      value: inhibitionRate ?? measuredValue ?? '',
      unit: measuredUnit,
    }))
    enterResult(c.var.market, findTest(c.var.market, body.testId), results)
  })
  return ok(c, null)
})

// ---- what is known of a code

function findByCode(market: Market, asked: string): { test?: Test; batch?: Batch } {
  const code = asked.trim()
  const batch = batches(market).find(({ traceCode }) => traceCode === code.toUpperCase())
  if (batch) return { batch, test: tests(market).find(({ testId }) => testId === batch.testId) }
  const test = tests(market).find(
    ({ testNo, requestId }) => testNo === code.toUpperCase() || same(requestId, code.replace(/^FYWQC:/i, '')),
  )
  return { test, batch: test && batches(market).find(({ testId }) => testId === test.testId) }
}

routes.get('/app/quality/report/scan/:code', (c) => {
  const { market } = c.var
  const session = signedIn(c)
  const { test, batch } = findByCode(market, c.req.param('code'))
  const code = batch?.traceCode ?? test?.testNo
  const card = batch && cardOf(market, batch)
  if (!test?.issued) {
    const issuedHint = test ? '报告还没有出具，出具后可在这里查看' : '这批货还没有送检'
    return ok<TraceAnswer>(c, code ? { code, card, kindLabel: batch ? '入场批次' : '检测单', issuedHint } : {})
  }
  const { testNo, plateNo, traderName, zoneKeeper, sampleTime, methodName, testItemName } = testRow(
    market,
    test,
    'mine',
  )
  const isOwn = isOwnTest(test, session)
  return ok<TraceAnswer>(c, {
    report: {
      testNo,
      traceCode: batch?.traceCode,
      plateNo,
      traderName: isOwn ? traderName : undefined,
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

routes.get('/app/quality/report/scan/:code/pdf', (c) => {
  signedIn(c)
  const { test } = findByCode(c.var.market, c.req.param('code'))
  if (!test?.issued) return refuse('报告还没有出具')
  return c.body(pdfOf(reportLines(c.var.market, test)), 200, { 'Content-Type': 'application/pdf' })
})
