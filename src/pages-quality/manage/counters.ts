import { listQualityTests, type QualityTestQuery } from '@/api/quality'

interface Counter {
  /** The tab of the list of tests that the counter links to. */
  key: string
  label: string
  /** The colour: `wait` stands for the variable `--tone-wait`. */
  tone: string
  query: Partial<QualityTestQuery>
}

export const TEST_COUNTERS: readonly Counter[] = [
  { key: 'wait', label: '待检测', tone: 'wait', query: { testStatus: '10' } },
  { key: 'done', label: '已检测', tone: 'go', query: { testStatus: '20' } },
  { key: 'failed', label: '不合格', tone: 'bad', query: { testResult: '2' } },
  { key: 'closed', label: '已完结', tone: 'off', query: { testStatusIn: '90,95' } },
]

/** The counts, in the order of `TEST_COUNTERS`. "—" for a count that could not be loaded. */
export function countTests(): Promise<string[]> {
  return Promise.all(
    TEST_COUNTERS.map(({ query }) =>
      listQualityTests({ page: 1, pageSize: 1, scope: 'manage', ...query }).then(
        ({ total }) => String(total ?? 0),
        () => '—',
      ),
    ),
  )
}
