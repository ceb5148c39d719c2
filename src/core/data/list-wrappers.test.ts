/*
 * Runs `useClientFilter` on a real `usePagedList` and a back end in memory, and counts the pages
 * it takes to find matching rows. The watchers load on their own after the first refresh, so the
 * tests wait for rows or a state and only then count requests.
 */
import { expect, it, onTestFinished, vi } from 'vitest'
import { effectScope, nextTick, ref } from 'vue'
import { useClientFilter } from './list-wrappers'
import { usePagedList } from './use-paged-list'

/** A list of 12 pages with ten rows each. It shows the ids that can be divided by `divisor`, which is 25 at first. */
function start(isEnough?: (rows: readonly { id: number }[]) => boolean) {
  // Page 1 has the ids 10 to 19 and page 12 has 120 to 129. So 25 is on page 2, 50 on page 5, 75
  // on page 7, 100 on page 10 and 125 on page 12.
  const fetchPage = vi.fn(async ({ page }: { page: number }) => ({
    rows: Array.from({ length: 10 }, (_, index) => ({ id: page * 10 + index })),
    hasMore: page < 12,
  }))
  // A ref, so that a new divisor makes the filter run again.
  const divisor = ref(25)
  const isWanted = ({ id }: { id: number }) => id % divisor.value === 0
  // The watchers belong to this scope. Stopping it keeps them from loading pages into the next
  // test.
  const scope = effectScope()
  onTestFinished(() => scope.stop())
  const list = scope.run(() => useClientFilter(usePagedList(fetchPage), () => isWanted, isEnough))!
  void list.refresh()
  const shows = (...ids: number[]) => vi.waitFor(() => expect(list.rows.map(({ id }) => id)).toEqual(ids))
  return { list, divisor, fetchPage, shows }
}

it('loads all pages, so that no matching row is missing', async () => {
  const { shows } = start()
  await shows(25, 50, 75, 100, 125)
})

it('loads pages until a new matching row appears, and again each time the user wants more', async () => {
  const { list, fetchPage, shows } = start(() => true)
  await shows(25)
  await vi.waitFor(() => expect(list.state).toBe('more'))
  expect(fetchPage).toHaveBeenCalledTimes(2)
  // Now two rows must match: pages 3 and 4 have none, page 5 brings 50.
  void list.loadMore()
  await shows(25, 50)
  expect(fetchPage).toHaveBeenCalledTimes(5)
})

it('needs only one matching row again when the filter changes', async () => {
  const { list, divisor, fetchPage, shows } = start(() => true)
  await shows(25)
  void list.loadMore()
  await shows(25, 50)
  // The loaded ids 10 to 59 contain 40, and the number of rows falls from two to one. That sets
  // the needed rows back to one, so no sixth page is requested.
  divisor.value = 40
  await nextTick()
  await shows(40)
  expect(fetchPage).toHaveBeenCalledTimes(5)
})

it('loads pages until a given row appears, or the list ends', async () => {
  await start((rows) => rows.some(({ id }) => id === 75)).shows(25, 50, 75)
  // No row has the id 7, as they begin at 10, so every page is loaded.
  await start((rows) => rows.some(({ id }) => id === 7)).shows(25, 50, 75, 100, 125)
})

it('loads a failed page again when the list is refreshed', async () => {
  const { list, fetchPage, shows } = start() // has requested the first page, so the second one fails
  fetchPage.mockRejectedValueOnce(new Error('offline'))
  await vi.waitFor(() => expect(list.state).toBe('failed'))
  // The refresh of the loaded page would leave the failed one out. The wrapper's `refresh` calls
  // `loadMore` for it as long as rows are still wanted.
  void list.refresh()
  await shows(25, 50, 75, 100, 125)
})

it('refreshes all pages while a filter is set, else only those on screen', async () => {
  const fetchPage = vi.fn(async ({ page }: { page: number }) => ({ rows: [{ id: page }], hasMore: page < 4 }))
  const isNarrowed = ref(true)
  const scope = effectScope()
  onTestFinished(() => scope.stop())
  // The filter lets every row pass, but its result is another array than `list.rows`, and that is
  // what makes a refresh load all four pages. With null it is the same array.
  const list = scope.run(() => useClientFilter(usePagedList(fetchPage), () => (isNarrowed.value ? () => true : null)))!
  void list.refresh()
  await vi.waitFor(() => expect(list.state).toBe('end'))
  // One row per page: the third row stands for page 3, the single request of the second round.
  list.setVisibleRows(() => list.rows.slice(2, 3))
  for (const times of [4, 1]) {
    fetchPage.mockClear()
    await list.refresh()
    expect(fetchPage).toHaveBeenCalledTimes(times)
    isNarrowed.value = false
  }
})
