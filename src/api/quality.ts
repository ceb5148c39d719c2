import type { Id } from '@/core/id'
import type { PageAnswer, Paging } from '@/core/paged-list'
import { get } from '@/core/request'

/** An inspection test. */
export interface QualityTest {
  testId: Id
  testNo?: string
}

/** Tests of the user's own company, or those that he works on as quality staff. */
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

/** What the user may do: "test", "testAudit", "trace", "bookingMy" and others. */
export function fetchQualityCapabilities(): Promise<string[] | null> {
  return get('app/quality/capabilities')
}

export function listQualityTests(query: QualityTestQuery): Promise<PageAnswer<QualityTest>> {
  return get('app/quality/test/page', query)
}

/** With its samples and limits. */
export function fetchQualityTest(testId: Id, scope?: TestScope): Promise<QualityTest> {
  return get(`app/quality/test/${testId}`, { scope })
}
