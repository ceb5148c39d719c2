import { expect, it, vi } from 'vitest'
import { listQualityTests, type QualityTest } from '@/api/quality'
import { searchPendingTests } from './pending-tests'

vi.mock('@/api/quality')

const ROWS: QualityTest[] = [{ testId: 7205 }]

it.each([
  ['', ROWS, [{}]],
  ['jc2026', ROWS, [{ testNo: 'jc2026' }]],
  ['jc2026', [], [{ testNo: 'jc2026' }, { traceCode: 'jc2026' }]],
  ['SY2026', ROWS, [{ traceCode: 'SY2026' }]],
  ['SY2026', [], [{ traceCode: 'SY2026' }, { testNo: 'SY2026' }]],
])('searches for "%s", where the first search finds %o', async (keyword, rows, fields) => {
  const listTests = vi
    .mocked(listQualityTests)
    .mockReset()
    .mockResolvedValueOnce({ rows })
    .mockResolvedValue({ rows: ROWS })
  const paging = { page: 1, pageSize: 20 }
  expect(await searchPendingTests({ ...paging, keyword })).toEqual(ROWS)
  const pending = { ...paging, testStatus: '10', scope: 'manage' }
  expect(listTests.mock.calls).toEqual(fields.map((field) => [{ ...pending, ...field }]))
})
