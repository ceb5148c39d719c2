import type { QualityTest, TestSample, TestScope } from '@/api/quality'
import type { Id } from '@/core/format/id'
import { toNumberOrNull } from '@/core/format/numbers'
import { isRateTest, TEST_RESULT, TEST_STATUS, testResultLabel } from '@/domain/quality-const'
import { datedNumber, timeText } from '../dates'
import { refuse } from '../envelope'
import { companyOf, type Market, isSameId } from '../market'
import { staffOf, notify } from '../messages/news'
import type { Session } from '../session'
import { type Batch, batches, visitOf } from './gate'
import { seedHistory } from './seed-history'

interface Sample {
  sampleId: number
  sampleName: string
  inhibitionRate?: number
  measuredValue?: number
  measuredUnit?: string
  detectResult?: string
}

export interface Test {
  testId: number
  testNo: string
  requestId: Id
  entryId?: number
  tenantCode?: string
  vehicleId?: number
  plateNo?: string
  driverPhone?: string
  /** The broker who has brought the goods. */
  traderName?: string
  contactPhone?: string
  stallName?: string
  applicantUserId?: number
  /** A code of `TEST_STATUS`. */
  testStatus: string
  sampleTime: string
  methodName: string
  /** A code of `JUDGE_BASIS`. */
  judgeBasisType: string
  testItemName?: string
  limitValue?: number
  lowerLimit?: number
  limitUnit?: string
  compareType?: string
  /** A code of `TEST_RESULT`. */
  testResult?: string
  issued: boolean
  reportNo?: string
  reportTime?: string
  judgeNotes?: string[]
  samples: Sample[]
}

export function qualityTests(market: Market): Test[] {
  seedHistory(market)
  return market.tests
}

export function findTest(market: Market, id: unknown): Test {
  return qualityTests(market).find(({ testId }) => isSameId(testId, id)) ?? refuse('检测单不存在或无权查看')
}

/** Whether the user has requested the test, or belongs to the merchant's company. */
export function isOwnTest({ tenantCode, applicantUserId }: Test, { person }: Session): boolean {
  return applicantUserId === person.userId || (tenantCode !== undefined && person.tenants.includes(tenantCode))
}

/** Whether the goods have passed this test and its report is issued. Only then are they offered as tested. */
export function hasPassed({ tests }: Market, id: number | undefined): boolean {
  return tests.some(({ testId, issued, testResult }) => testId === id && issued && testResult === '1')
}

/** The test of a batch, until its report is issued. As long as there is one, no other test can be requested. */
export function openTestOf(market: Market, { testId }: Batch): Test | undefined {
  return qualityTests(market).find((test) => test.testId === testId && !test.issued)
}

function batchesOf(market: Market, { testId }: Test): Batch[] {
  return batches(market).filter((batch) => batch.testId === testId)
}

function staffWith({ people }: Market, capability: string): number[] {
  return people.filter(({ capabilities }) => capabilities?.includes(capability)).map(({ userId }) => userId)
}

// ---- steps

type NewTest = Pick<
  Test,
  'requestId' | 'tenantCode' | 'plateNo' | 'driverPhone' | 'traderName' | 'contactPhone' | 'stallName' | 'sampleTime'
> & { applicantUserId: number; entryIds: readonly Id[]; sampleNames: readonly string[] }

/** Requests a test. All goods get the quick test for pesticides, which they pass with an inhibition rate below 50 %. */
export function orderTest(market: Market, { entryIds, sampleNames, ...request }: NewTest): Test {
  const named = batches(market).filter(({ entryId }) => entryIds.some((id) => isSameId(id, entryId)))
  for (const batch of named) {
    const test = openTestOf(market, batch)
    if (test) refuse(`批次 ${batch.entryNo} 已送检，检测单 ${test.testNo}`)
  }
  const [batch, ...others] = named.filter(({ tenantCode }) => tenantCode)
  if (others.some(({ tenantCode }) => tenantCode !== batch!.tenantCode)) refuse('这些批次是几家商户的货，请分开送检')
  const testId = market.nextId()
  const test: Test = {
    ...request,
    ...(batch && batch.tenantCode !== request.tenantCode && ownerOf(market, batch)),
    testId,
    testNo: datedNumber('JC', testId),
    testStatus: '10',
    methodName: '酶抑制率法（农残速测）',
    judgeBasisType: '1',
    limitValue: 50,
    limitUnit: '%',
    compareType: '<',
    issued: false,
    samples: sampleNames.map((sampleName) => ({ sampleId: market.nextId(), sampleName })),
  }
  for (const batch of named) batch.testId = testId
  qualityTests(market).push(test)
  notifyAbout(market, test, staffWith(market, 'test'), 'created', '新的送检申请')
  return test
}

/**
 * The company that the goods belong to, and its stall. If a request for a test names another company, these replace the
 * company and stall in it, so that the owner of the goods gets the result.
 */
function ownerOf(market: Market, batch: Batch): Pick<Test, 'tenantCode' | 'stallName'> {
  const { tenantCode, stallName } = visitOf(market, batch)
  return { tenantCode, stallName }
}

interface Result {
  sampleId: Id
  value: string
  unit: string
  /** The inspector's conclusion about the whole test. It is the same for all samples. */
  manualResult?: string
  manualReason?: string
}

/**
 * Enters the measured values. The limit decides whether a sample has passed. If there is no limit, or the value is too
 * low to be valid, the inspector's conclusion decides. Goods that have failed are locked, those that have passed can be
 * sold.
 */
export function enterResult(market: Market, test: Test, results: readonly Result[]): void {
  const isUndecided = test.testStatus === '20' && !['1', '2'].includes(test.testResult ?? '')
  if (!['10', '15'].includes(test.testStatus) && !isUndecided) refuse('该检测单已录入结果')
  if (results.length !== test.samples.length || results.some(({ value }) => !value)) refuse('每个样品都要填检测值')
  const [{ manualResult, manualReason } = refuse('该检测单没有样品')] = results
  for (const sample of test.samples) {
    const { value, unit } = results.find(({ sampleId }) => isSameId(sampleId, sample.sampleId)) ?? refuse('样品不存在')
    if (isRateTest(test.judgeBasisType)) sample.inhibitionRate = Number(value)
    else Object.assign(sample, { measuredValue: Number(value), measuredUnit: unit })
    sample.detectResult = verdictOf(test, value) || manualResult || '4'
  }
  Object.assign(test, { testStatus: '20', testResult: manualResult ?? '4' })
  if (manualReason) test.judgeNotes = [`结论：${TEST_RESULT[test.testResult!]}`, manualReason]
  for (const batch of batchesOf(market, test)) settleBatch(batch, test)
  notifyAbout(market, test, staffWith(market, 'testAudit'), 'entered', '检测结果待审核')
}

function verdictOf({ limitValue, lowerLimit, compareType }: Test, measured: string): '1' | '2' | '' {
  const value = toNumberOrNull(measured)
  if (value === null || limitValue === undefined || value < (lowerLimit ?? -Infinity)) return ''
  const passes =
    compareType === '<' ? value < limitValue : compareType === '>=' ? value >= limitValue : value <= limitValue
  return passes ? '1' : '2'
}

function settleBatch(batch: Batch, { samples }: Test): void {
  for (const item of batch.items) {
    const result = samples.find(({ sampleName }) => sampleName === item.varietyName)?.detectResult
    if (result === '1') item.itemStatus = '30'
    if (result === '2') item.itemStatus = '60'
  }
  const isLocked = batch.items.map(({ itemStatus }) => itemStatus === '60')
  if (isLocked.some(Boolean)) batch.batchStatus = isLocked.every(Boolean) ? '60' : '35'
  else batch.batchStatus = batch.items.every(({ itemStatus }) => itemStatus === '30') ? '30' : '20'
}

/** Issues the report. Now the merchant can see the result, and so can every user who scans the code of the goods. */
export function issueReport(market: Market, test: Test): void {
  if (test.testStatus !== '20' || test.issued) refuse('报告已出具或还没有结果')
  Object.assign(test, { issued: true, reportNo: datedNumber('BG', test.testId), reportTime: timeText() })
  const readers = [...(test.tenantCode ? staffOf(market, test.tenantCode) : []), test.applicantUserId ?? 0]
  notifyAbout(market, test, [...new Set(readers)], 'finished', `样品检测${testResultLabel(test.testResult)}`)
}

function notifyAbout(market: Market, test: Test, to: readonly number[], event: string, title: string): void {
  notify(market, {
    to,
    title: `【质检】${title}`,
    content: `样品：${test.samples.map(({ sampleName }) => sampleName).join('、')}\n方法：${test.methodName}`,
    sourceModule: 'quality',
    businessType: 'QUALITY',
    eventCode: `quality.test.${event}`,
    businessId: test.testId,
    businessNo: test.testNo,
  })
}

// ---- responses

/** A test as the app gets it. For merchants, values and results are left out until the report is issued. */
export function testRow(market: Market, test: Test, scope: TestScope): QualityTest {
  const isOpen = test.issued || scope === 'manage'
  const { testResult, limitValue, lowerLimit, limitUnit, compareType } = test
  const visit = visitOf(market, { ...test, traderName: undefined })
  const hasResult = test.testStatus === '20'
  return {
    testId: test.testId,
    testNo: test.testNo,
    testStatus: test.testStatus,
    testStatusLabel: TEST_STATUS[test.testStatus],
    testResult: isOpen ? testResult : undefined,
    resultLabel: isOpen && testResult ? testResultLabel(testResult, test.judgeBasisType) : undefined,
    sampleResultLabel: isOpen && testResult ? TEST_RESULT[testResult] : undefined,
    issued: Number(test.issued),
    reportStatus: hasResult ? (test.issued ? '20' : '10') : undefined,
    reportStatusLabel: hasResult ? (test.issued ? '已出具' : '待审核') : undefined,
    reportPrintLabel: undefined,
    judgeBasisType: test.judgeBasisType,
    testItemName: test.testItemName,
    methodName: test.methodName,
    plateNo: visit.plateNo,
    driverPhone: visit.driverPhone,
    companyName: companyOf(market, test.tenantCode)?.companyName,
    traderName: test.traderName ?? visit.contactName,
    contactPhone: visit.contactPhone,
    fillerName: test.traderName ?? visit.contactName,
    zoneKeeper: visit.stallName,
    inspectOrderNo: undefined,
    applyChannelLabel: '商户送检',
    sampleTime: test.sampleTime,
    sampleNames: test.samples.map(({ sampleName }) => sampleName),
    sampleCount: test.samples.length,
    requestId: test.requestId,
    judgeNotes: isOpen ? test.judgeNotes : undefined,
    limitConfigured: limitValue !== undefined,
    limitValue,
    lowerLimit,
    limitUnit,
    compareType,
    thresholdText: limitValue === undefined ? undefined : `${limitValue}${limitUnit ?? ''}`,
    samples: sampleRows(test, isOpen),
  }
}

export function sampleRows({ samples, judgeBasisType }: Test, withResults: boolean): TestSample[] {
  return samples.map(({ sampleId, sampleName, ...result }, index) => ({
    sampleId,
    sampleNo: String(index + 1).padStart(2, '0'),
    sampleName,
    sampleStatus: '20',
    judgeBasisType,
    ...(withResults ? result : {}),
  }))
}

/** The lines of a report's PDF. */
export function reportLines(market: Market, test: Test): string[] {
  const { testNo, samples, methodName, sampleTime, plateNo } = testRow(market, test, 'manage')
  return [
    '丰屿湾市场检测中心 检测报告',
    `报告编号 ${test.reportNo}`,
    `检测单号 ${testNo}`,
    `车牌号 ${plateNo || '—'}`,
    `送检时间 ${sampleTime}`,
    `检测方法 ${methodName}`,
    ...samples!.map(({ sampleName, inhibitionRate, measuredValue, measuredUnit, detectResult }) => {
      const value = inhibitionRate == null ? `${measuredValue ?? '—'} ${measuredUnit ?? ''}` : `${inhibitionRate} %`
      return `${sampleName}：${value} ${TEST_RESULT[detectResult ?? ''] ?? ''}`
    }),
    `结论：${TEST_RESULT[test.testResult ?? '']}`,
  ]
}
