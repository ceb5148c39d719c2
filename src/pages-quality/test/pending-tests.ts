import { listQualityTests, type QualityTest } from '@/api/quality'
import type { Paging } from '@/core/data/use-paged-list'

/**
 * Searches the tests that wait for a result. The keyword may be the number of a test, or the trace code on the goods:
 * the likelier one is tried first.
 */
export async function searchPendingTests({
  keyword,
  ...paging
}: Paging & { keyword?: string }): Promise<QualityTest[]> {
  const find = async (by: { testNo?: string; traceCode?: string }) =>
    (await listQualityTests({ ...paging, testStatus: '10', scope: 'manage', ...by })).rows
  if (!keyword) return find({})

  const ways = [{ traceCode: keyword }, { testNo: keyword }]
  if (/^jc/i.test(keyword)) ways.reverse()
  const found = await find(ways[0]!)
  return found.length ? found : find(ways[1]!)
}
