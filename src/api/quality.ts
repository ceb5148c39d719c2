import type { Id } from '@/core/id'
import type { Page, Paging } from '@/core/paged-list'
import { get } from '@/core/request'
import { getPage } from './lists'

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

export function listQualityTests(query: QualityTestQuery): Promise<Page<QualityTest>> {
  return getPage('app/quality/test/page', query)
}

/** With its samples and limits. */
export function fetchQualityTest(testId: Id, scope?: TestScope): Promise<QualityTest> {
  return get(`app/quality/test/${testId}`, { scope })
}
