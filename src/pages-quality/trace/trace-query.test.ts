/*
 * Checks the way from a page query to the requests it causes. `traceQueryOf` reads the query,
 * `fetchTrace` acts on it, and the mocks record each request and redirect for comparison.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { fetchTrace, type TraceQuery, traceQueryOf, unknownText } from './trace-query'

/**
 * Vitest moves `vi.mock` above the imports, so the mocks have to be hoisted to exist by then.
 */
const mocks = vi.hoisted(() => ({ get: vi.fn(), post: vi.fn(), redirectPage: vi.fn() }))
// The rest of the module stays real, because `fetchTrace` needs its error helpers to tell a
// refusal from a failure.
vi.mock('@/core/request/request', async (original) => ({ ...(await original<object>()), ...mocks }))
vi.mock('@/utils/router', () => mocks)

beforeEach(() => {
  vi.resetAllMocks()
})

const PAGE = '/pages-archive/merchant/detail?tenantCode=1'
const LINK = 'https://market.example/q/vehicle.archive/abcdef'

// Each case gives the query, the expected requests with any redirect, and the noun in the message
// for an unknown code. A typed quality code goes straight to the report, while scanned and other
// codes are resolved by the back end first.
it.each<[Record<string, string>, string[], string]>([
  [{ code: 'FYWQC:7 1' }, ['app/quality/report/scan/FYWQC%3A7%201'], '检测单或批次'],
  [{ traceCode: ' SY1 ', type: 'quality.trace' }, ['app/quality/report/scan/SY1'], '检测单或批次'],
  [{ code: 'MC1', type: 'merchant.detail' }, ['app/scan/resolve merchant.detail MC1', PAGE], '记录'],
  [{ type: 'merchant.detail' }, [], '记录'],
  [{ raw: LINK }, ['app/scan/decrypt vehicle.archive abcdef', PAGE], '记录'],
  [{ raw: encodeURIComponent(LINK) }, ['app/scan/decrypt vehicle.archive abcdef', PAGE], '记录'],
  [{ raw: 'SY123456' }, ['app/scan/resolve quality.trace SY123456', PAGE], '检测单或批次'],
  [{ raw: 'SY12345%' }, ['app/scan/resolve quality.trace SY12345%', PAGE], '检测单或批次'],
  [{ raw: 'hello%E0' }, [], '检测单或批次'],
])('looks up %o', async (query, expected, unknown) => {
  mocks.get.mockResolvedValue(null)
  mocks.post.mockResolvedValue({ route: PAGE })
  const traceQuery = traceQueryOf(query)!
  expect(await fetchTrace(traceQuery)).toEqual({})
  // Groups the calls by mock, so the list doesn't show in which order they really ran.
  const requests = [
    ...mocks.get.mock.calls.map(([path]) => path),
    ...mocks.post.mock.calls.map(([path, { type, token, code }]) => [path, type, token ?? code].join(' ')),
    ...mocks.redirectPage.mock.calls.map(([page]) => page),
  ]
  expect(requests).toEqual(expected)
  expect(unknownText(traceQuery)).toContain(`未${unknown === '记录' ? '找到' : '查询到'}该码对应的${unknown}`)
})

it.each<Record<string, string>>([{}, { code: ' ' }, { type: 'quality.test' }])('looks up nothing for %o', (query) => {
  expect(traceQueryOf(query)).toBeNull()
})

it('stays if the code has no page, and shows a refusal but not a network failure as the answer', async () => {
  const traceQuery: TraceQuery = { code: 'MC1', type: 'merchant.detail', mayRedirect: true }
  mocks.post.mockResolvedValueOnce({ type: 'merchant.detail', code: '1' })
  expect(await fetchTrace(traceQuery)).toEqual({})
  expect(mocks.redirectPage).not.toHaveBeenCalled()
  mocks.post.mockRejectedValueOnce({ code: 0, msg: '该码已失效' })
  expect(await fetchTrace(traceQuery)).toEqual({ issuedHint: '该码已失效' })
  // Neither failure is a refusal, so both have to reach the caller unchanged.
  for (const failure of [{ errMsg: 'fail' }, { code: 500, msg: '系统繁忙，请稍后再试' }]) {
    mocks.post.mockRejectedValueOnce(failure)
    await expect(fetchTrace(traceQuery)).rejects.toEqual(failure)
  }
})
