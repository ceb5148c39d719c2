import type { Page, Paging } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import type { Errand } from '@/core/request/errand'
import { get, post } from '@/core/request/request'
import { withQuery } from '@/platform/query'
import { getList, getPage } from './lists'
import { withNumbers } from './numbers'

/** A test by the inspection centre. */
export interface QualityTest {
  testId: Id
  testNo?: string | null
  /** A key of `TEST_STATUS`. */
  testStatus?: string | number | null
  testStatusLabel?: string | null
  /** A key of `TEST_RESULT`. Missing while there is no result, or none that the user may see yet. */
  testResult?: string | number | null
  resultLabel?: string | null
  sampleResultLabel?: string | null
  /** 0: the merchant can't read the report yet. */
  issued?: number | null
  reportStatus?: string | number | null
  reportStatusLabel?: string | null
  reportPrintLabel?: string | null
  /** A key of `JUDGE_BASIS`. */
  judgeBasisType?: string | number | null
  testItemName?: string | null
  methodName?: string | null
  plateNo?: string | null
  driverPhone?: string | null
  companyName?: string | null
  traderName?: string | null
  contactPhone?: string | null
  fillerName?: string | null
  zoneKeeper?: string | null
  inspectOrderNo?: string | null
  applyChannelLabel?: string | null
  sampleTime?: string | null
  sampleNames?: readonly (string | null)[] | null
  sampleCount?: number | null
  sampleTotal?: number | null
  /** The `requestId` of the `InspectionRequest`. */
  requestId?: Id | null
  judgeNotes?: readonly (string | null)[] | null
  /** true: `limitValue` and `lowerLimit` apply. All other values: the test has no limits. */
  limitConfigured?: boolean | null
  limitValue?: Numeric
  /** A reading below this is invalid: the test has to be repeated. */
  lowerLimit?: Numeric
  limitUnit?: string | null
  /** How a value is compared with the limit: "<" or ">=". All other values mean "at most". */
  compareType?: string | null
  thresholdText?: string | null
  /** Only in the detail of a test. */
  samples?: readonly TestSample[] | null
}

export interface TestSample {
  sampleId: Id
  sampleNo?: string | null
  sampleName?: string | null
  /** 95: the sample was never received. */
  sampleStatus?: string | number | null
  /** In per cent. */
  inhibitionRate?: Numeric
  measuredValue?: Numeric
  measuredUnit?: string | null
  /** A key of `TEST_RESULT`. */
  detectResult?: string | number | null
  judgeBasisType?: string | number | null
}

/** 'mine': tests of the user's own companies; 'manage': tests of all companies, for quality staff. */
export type TestScope = 'mine' | 'manage'

export interface QualityTestQuery extends Paging {
  scope?: TestScope
  sort?: 'new' | 'old'
  testStatus?: string
  /** Codes joined by commas. */
  testStatusIn?: string
  testResult?: string
  issued?: boolean
  testNo?: string
  traceCode?: string
  plateNo?: string
  beginSampleTime?: string
  endSampleTime?: string
}

const TEST_NUMBERS = { issued: true, sampleCount: true, sampleTotal: true }

export function listQualityTests(query: QualityTestQuery): Promise<Page<QualityTest>> {
  return withNumbers(getPage('app/quality/test/page', query), TEST_NUMBERS)
}

/** A test with its samples and limits. */
export function fetchQualityTest(testId: Id, scope?: TestScope): Promise<QualityTest | null> {
  return withNumbers(get(`app/quality/test/${encodeURIComponent(testId)}`, { scope }), TEST_NUMBERS)
}

/** Approves the result. From then on the merchant can read it. */
export function auditQualityTest(testId: Id, errand: Errand): Promise<unknown> {
  return post(`app/quality/test/${encodeURIComponent(testId)}/audit`, {}, { errand })
}

/** The path of the PDF, for `openAuthorizedPdf`. */
export function testReportPdf(testId: Id): string {
  return `/app/quality/test/${encodeURIComponent(testId)}/report.pdf`
}

// ---- submitting a result

export interface TestResultRequest {
  requestId: string
  testId: Id
  items: readonly SampleResult[]
}

/** The result of one sample. Values are sent as the user has typed them. */
interface SampleResult {
  sampleId: Id
  inhibitionRate?: string
  measuredValue?: string
  measuredUnit: string
  /** The conclusion. '1': passed, '2': failed. Left out if the result has yet to be judged. */
  manualResult?: '1' | '2'
  manualReason?: string
}

export function submitTestResult(result: TestResultRequest, errand: Errand): Promise<unknown> {
  return post('app/quality/test/result', result, { errand })
}

// ---- requesting a test

export interface InspectionRequest {
  requestId: string
  sourceType: '1'
  samples: readonly {
    sampleName: string
    sampleBaseQty: number
    /** 2: 斤. */
    sampleBaseUnit: '2'
    salePlace: string
  }[]
  contactPhone: string
  /** `plateNo`, `driverPhone` and `entryId` repeat the data of the first vehicle in `vehicles`. */
  plateNo: string
  driverPhone: string
  vehicles: readonly {
    plateNo: string
    driverPhone: string
    entryId?: Id
    salePlace: string
    saleAddress?: string
  }[]
  zoneKeeper: string
  traderName?: string
  /** Such as "2026-12-31 04:30:00". The seconds are always 00. */
  sampleTime: string
  entryId?: Id
}

/** Resolves to the id of the new test. */
export function requestInspection(request: InspectionRequest, tenantCode: string, errand: Errand): Promise<Id | null> {
  return post(withQuery('app/quality/test', tenantCode ? { tenantCode } : {}), request, { errand })
}

/** A stall or storage place that a company rents. */
export interface QualityStall {
  resourceId: Id
  resourceName?: string | null
  regionName?: string | null
  merchantName?: string | null
}

export function listQualityStalls(tenantCode: string): Promise<QualityStall[]> {
  return getList('app/quality/stalls', { tenantCode })
}

export interface VarietyOption {
  varietyName: string
  /** 1: fruit. All other values: vegetables. */
  marketType?: string | number | null
  categoryName?: string | null
}

export function listVarietyOptions(): Promise<VarietyOption[]> {
  return getList('app/quality/variety/options')
}
