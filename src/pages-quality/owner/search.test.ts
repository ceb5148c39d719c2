import { beforeEach, expect, it, vi } from 'vitest'
import { listQualityTests, type QualityTest } from '@/api/quality'
import { searchTests } from './search'

vi.mock('@/api/quality')

const listTests = vi.mocked(listQualityTests)
const PAGING = { pageSize: 10 }
const ROWS: QualityTest[] = [{ testId: 7201 }]

beforeEach(() => {
  listTests.mockReset().mockResolvedValue({ rows: ROWS })
})

it.each([
  ['冀f 5d620', { plateNo: '冀F5D620' }],
  ['jc2026', { testNo: 'jc2026' }],
  ['SY20261231105', { traceCode: 'SY20261231105' }],
  ['', {}],
])('searches for "%s" as %o', async (keyword, fields) => {
  await searchTests()({ ...PAGING, page: 1, keyword })
  expect(listTests.mock.calls).toEqual([[{ ...PAGING, page: 1, ...fields }]])
})

it('searches the next pages by the field that has found the first one', async () => {
  listTests.mockImplementation(async ({ testNo }) => ({ rows: testNo ? ROWS : [] }))
  const search = searchTests()
  expect(await search({ ...PAGING, page: 1, keyword: '2026' })).toEqual({ rows: ROWS })
  expect(await search({ ...PAGING, page: 2, keyword: '2026' })).toEqual({ rows: ROWS })
  expect(listTests.mock.calls.map(([{ page, traceCode, testNo }]) => [page, traceCode, testNo])).toEqual([
    [1, '2026', undefined],
    [1, undefined, '2026'],
    [2, undefined, '2026'],
  ])
})
