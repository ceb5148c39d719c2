/*
 * Changes a reactive `filters` object and compares the queries that reach `fetchRows`. A watcher
 * reloads the list on the next tick, or for the keyword starts a timer that does. So each test
 * changes a filter, lets the watchers run, moves the faked clock if a pause is involved, and then
 * collects what was sent.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope, type EffectScope, nextTick, reactive } from 'vue'
import { useFilteredList } from './use-filtered-list'
import type { PagedList } from './use-paged-list'

const fetchRows = vi.fn(async () => [] as { id: number }[])

let scope: EffectScope
let filters: { keyword: string; status: string; place: string | null; kinds: string[] }
let list: PagedList<{ id: number }>

beforeEach(() => {
  // Must come before the list is made and used, so that its pauses run on the faked clock.
  vi.useFakeTimers()
  filters = reactive({ keyword: '', status: '', place: null, kinds: [] })
  scope = effectScope()
  list = scope.run(() => useFilteredList(filters, fetchRows))!
})

afterEach(() => {
  scope.stop()
  vi.useRealTimers()
  fetchRows.mockClear()
})

/** The queries that were sent since the last call. */
async function sentQueries() {
  // Watchers run only after the current code, so a changed filter has sent nothing until then.
  await nextTick()
  const queries = fetchRows.mock.calls.map((query: unknown[]) => query[0])
  fetchRows.mockClear()
  return queries
}

const paging = { page: 1, pageSize: 10 }

// '' and null are blank, an empty array is not: `kinds: []` stays in the query.
it('applies a tapped filter at once, and leaves out blank values', async () => {
  filters.status = '20'
  expect(await sentQueries()).toEqual([{ ...paging, status: '20', kinds: [] }])
  // Changes the array in place. It is noticed because the watcher compares the filters as JSON.
  filters.kinds.push('A')
  expect(await sentQueries()).toEqual([{ ...paging, status: '20', kinds: ['A'] }])
  filters.status = ''
  expect(await sentQueries()).toEqual([{ ...paging, kinds: ['A'] }])
})

it('applies a keyword when the user pauses typing, even a cleared one', async () => {
  // The second word begins a new pause: 798 ms have passed by the end, but only 399 since the last
  // change.
  for (const word of ['番', '番茄 ']) {
    filters.keyword = word
    await nextTick()
    vi.advanceTimersByTime(399)
  }
  expect(await sentQueries()).toEqual([])
  vi.advanceTimersByTime(1)
  expect(await sentQueries()).toEqual([{ ...paging, keyword: '番茄', kinds: [] }])

  // Trimmed, this is '', which differs from the last keyword and so starts a pause, but is left
  // out of the query.
  filters.keyword = ' '
  await nextTick()
  vi.advanceTimersByTime(400)
  expect(await sentQueries()).toEqual([{ ...paging, kinds: [] }])
})

it('sends one request if the user taps search or another filter before the pause has ended', async () => {
  filters.keyword = '番茄'
  await nextTick()
  // `reload` ends the pause. Otherwise its timer would send the same query again after 400 ms.
  void list.reload()
  vi.advanceTimersByTime(400)
  expect(await sentQueries()).toHaveLength(1)

  // The reload for `status` already takes the new keyword along and ends the pause that the
  // keyword began.
  Object.assign(filters, { keyword: '黄瓜', status: '20' })
  await nextTick()
  vi.advanceTimersByTime(400)
  expect(await sentQueries()).toEqual([{ ...paging, keyword: '黄瓜', status: '20', kinds: [] }])
})
