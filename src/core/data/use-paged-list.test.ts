/*
 * Drives `usePagedList` against a back end whose answers the tests give by hand, in an order of
 * their choice. Each request waits in `requests` until a test calls `answer` or `fail`, which also
 * let the list take in the result. That makes overlapping loads, late answers and writes in
 * between repeatable. The tests of a long list use a back end that answers by itself and records
 * the pages instead, since there the choice of pages matters.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { effectScope, type EffectScope } from 'vue'
import { includesId } from '@/core/format/id'
import { trackWrite } from '@/core/request/write-tracker'
import { type Page, type PagedList, usePagedList } from './use-paged-list'

/**
 * `price` tells which copy of a row is shown when two answers contain the same id.
 */
interface Row {
  id: string | number
  price?: number
}

/**
 * Await `answer` and `fail`: they resolve after the list has handled the result.
 */
interface PendingRequest {
  page: number
  answer(answer: Page<Row> | Row[]): Promise<void>
  fail(error?: object): Promise<void>
}

const rows = (...ids: Row['id'][]) => ids.map((id) => ({ id }))
/**
 * A timer runs after all promise callbacks that are already due, so the list has caught up by
 * then.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve))

let scope: EffectScope
let list: PagedList<Row>
/** The requests that the list has sent, oldest first. */
let requests: PendingRequest[]

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  requests = []
  scope = effectScope()
  // Two rows make a full page. The scope stands for the page that shows the list: stopping it
  // closes that page.
  list = scope.run(() => usePagedList(fetchPage, { pageSize: 2 }))!
})

afterEach(() => {
  scope.stop()
  vi.restoreAllMocks()
})

function fetchPage({ page }: { page: number }) {
  return new Promise<Page<Row> | Row[]>((resolve, reject) => {
    const then = (settle: () => void) => {
      settle()
      return settled() as Promise<void>
    }
    // Settles the request first, then waits, so that a test can check the list in its next line.
    requests.push({
      page,
      answer: (answer) => then(() => resolve(answer)),
      fail: (error = { errMsg: 'request:fail' }) => then(() => reject(error)),
    })
  })
}

function shown() {
  return { ids: list.rows.map((row) => row.id).join(' '), state: list.state }
}

/** Loads rows 1 to 4, on two full pages. */
async function loadTwoPages() {
  // Two full pages without a total leave the state at 'more'. The requests are dropped at the end,
  // so that `requests[0]` is the first one a test causes itself.
  void list.reload()
  await requests[0]!.answer({ rows: rows(1, 2) })
  void list.loadMore()
  await requests[1]!.answer({ rows: rows(3, 4) })
  requests = []
}

describe('the end of a list', () => {
  // `hasMore` counts before `total`, and `total` before the length of the page: one row of two is
  // 'more' with a total of 5, and two rows are 'end' with `hasMore: false` in spite of a total of
  // 9. An empty page ends the list in spite of its total, as asking on would bring nothing.
  it.each<[string, Page<Row> | Row[], PagedList<Row>['state']]>([
    ['a full page', { rows: rows(1, 2) }, 'more'],
    ['a short page', { rows: rows(1) }, 'end'],
    ['a full page that reaches the total', { rows: rows(1, 2), total: 2 }, 'end'],
    ['a short page below the total', { rows: rows(1), total: 5 }, 'more'],
    ['an empty page below the total', { rows: [], total: 5 }, 'end'],
    ['a full page without more behind it', { rows: rows(1, 2), total: 9, hasMore: false }, 'end'],
    ['a short page with more behind it', { rows: rows(1), hasMore: true }, 'more'],
    ['a bare list', rows(1, 2), 'end'],
    ['more rows than were asked for', { rows: rows(1, 2, 3) }, 'end'],
  ])('is checked after %s', async (_, answer, state) => {
    // So a page that has just opened doesn't look like an empty list.
    expect(list.state).toBe('loading')
    void list.reload()
    await requests[0]!.answer(answer)
    expect(list.state).toBe(state)
  })

  it('stops further requests', async () => {
    void list.reload()
    await requests[0]!.answer({ rows: rows(1) })
    void list.loadMore()
    expect(requests).toHaveLength(1)
  })

  // The page is full, so its length alone would mean 'more'. A back end that repeats its last page
  // would then be asked without end.
  it('is reached when a page without a total contains nothing new', async () => {
    await loadTwoPages()
    void list.loadMore()
    await requests[0]!.answer({ rows: rows(3, 4) })
    expect(shown()).toEqual({ ids: '1 2 3 4', state: 'end' })
  })
})

describe('a reload', () => {
  it('empties the list at once and lets the newest call win', async () => {
    await loadTwoPages()
    void list.reload()
    void list.reload()
    expect(shown()).toEqual({ ids: '', state: 'loading' })
    // The newer request is answered first, and the older answer must not replace it. Two rows
    // would also have made the state 'more'.
    await requests[1]!.answer({ rows: rows('new') })
    await requests[0]!.answer({ rows: rows('old', 'older') })
    expect(shown()).toEqual({ ids: 'new', state: 'end' })
  })

  it('ignores answers and failures of earlier requests', async () => {
    await loadTwoPages()
    void list.loadMore()
    void list.refresh()
    void list.reload()
    // In order: page 3, then pages 1 and 2 of the refresh. The request of the reload is the fourth
    // and stays open, hence 'loading'.
    const [nextPage, first, second] = requests
    await nextPage!.fail()
    await first!.answer({ rows: rows('old') })
    await second!.answer({ rows: rows('old') })
    expect(shown()).toEqual({ ids: '', state: 'loading' })
  })

  it('tells a failure from an empty list, gives the reason, and is retried by `loadMore`', async () => {
    void list.reload()
    await requests[0]!.fail({ code: 500, msg: '您没有查看权限' })
    expect(shown()).toEqual({ ids: '', state: 'failed' })
    expect(list.errorText()).toBe('您没有查看权限')
    void list.loadMore()
    expect(list.state).toBe('loading')
    await requests[1]!.answer({ rows: rows(1) })
    expect(shown()).toEqual({ ids: '1', state: 'end' })
  })
})

describe('the next page', () => {
  // The failure leaves the rows in place, and the retry asks for page 3 again, not page 4.
  it('is requested once at a time, and again after a failure', async () => {
    await loadTwoPages()
    void list.loadMore()
    void list.loadMore()
    expect(requests.map(({ page }) => page)).toEqual([3])
    await requests[0]!.fail()
    expect(shown()).toEqual({ ids: '1 2 3 4', state: 'failed' })
    void list.loadMore()
    expect(requests.map(({ page }) => page)).toEqual([3, 3])
    await requests[1]!.answer({ rows: rows(5) })
    expect(shown()).toEqual({ ids: '1 2 3 4 5', state: 'end' })
  })

  it('shows a row only once, though new rows have moved it to this page', async () => {
    await loadTwoPages()
    void list.loadMore()
    // The id '4' is the same as 4. The row keeps its place and takes the newer price, and 5 is
    // new, so the full page counts as 'more'.
    await requests[0]!.answer({ rows: [{ id: '4', price: 7 }, { id: 5 }] })
    expect(shown()).toEqual({ ids: '1 2 3 4 5', state: 'more' })
    expect(list.rows[3]!.price).toBe(7)
  })
})

describe('a refresh', () => {
  it('moves rows from one page to another when both pages have loaded', async () => {
    await loadTwoPages()
    void list.refresh()
    expect(requests.map(({ page }) => page)).toEqual([1, 2])
    // The answer for page 2 comes first and is held back. Shown alone, it would give 1 2 2 3, or
    // lose a row, until page 1 arrives.
    await requests[1]!.answer({ rows: [{ id: 2, price: 7 }, { id: 3 }] })
    expect(shown().ids).toBe('1 2 3 4')
    await requests[0]!.answer({ rows: rows(0, 1) })
    // Row 4 is on neither page any more. It has moved on to page 3, which the state 'more' still
    // promises.
    expect(shown()).toEqual({ ids: '0 1 2 3', state: 'more' })
    expect(list.rows[2]!.price).toBe(7)
  })

  // Page 1 is now 1 9, and page 2 keeps its former 3 4.
  it('keeps the pages that have loaded if another one fails', async () => {
    await loadTwoPages()
    void list.refresh()
    await requests[0]!.answer({ rows: rows(1, 9) })
    await requests[1]!.fail()
    expect(shown()).toEqual({ ids: '1 9 3 4', state: 'more' })
  })

  it('can run at the same time as the request for the next page', async () => {
    await loadTwoPages()
    void list.loadMore()
    void list.refresh()
    // Page 3 was requested before the refresh. Its short answer ends the list, and the refresh of
    // pages 1 and 2 must neither drop row 5 nor undo that end.
    const [nextPage, first, second] = requests
    await nextPage!.answer({ rows: rows(5) })
    await first!.answer({ rows: rows('1a', 2) })
    await second!.answer({ rows: rows(3, 4) })
    expect(shown()).toEqual({ ids: '1a 2 3 4 5', state: 'end' })
  })

  // Nothing has loaded yet, so a refresh is the first load. One begun before a write may lack what
  // was written and can't be shared, but the next refresh shares the one begun after it.
  it('shares the request of the first load, unless all rows are refreshed or something was written since', async () => {
    void list.refresh()
    void list.refresh()
    expect(requests).toHaveLength(1)
    void list.refresh(true)
    expect(requests).toHaveLength(2)
    trackWrite(Promise.resolve())
    const refreshing = list.refresh()
    void list.refresh()
    expect(requests).toHaveLength(3)
    // This request is older than the write, so its rows are not shown.
    await requests[1]!.answer({ rows: rows('old') })
    await requests[2]!.answer({ rows: rows(1) })
    await refreshing
    expect(shown()).toEqual({ ids: '1', state: 'end' })
  })

  // The second refresh had joined a request that failed, so it gets one try of its own. A second
  // failure is final, or an offline phone would go on asking.
  it('repeats the first load once if that fails while the refresh waits for it', async () => {
    void list.refresh()
    void list.refresh()
    await requests[0]!.fail()
    expect(requests).toHaveLength(2)
    await requests[1]!.fail()
    expect([requests.length, shown()]).toEqual([2, { ids: '', state: 'failed' }])
  })
})

// An answer to a request from before the write may show the old state. It is thrown away and the
// pages are requested again, while the former rows stay on screen.
it.each([
  { what: 'the next page', load: () => list.loadMore(), now: rows(6), shows: '1 2 3 4 6' },
  { what: 'a refresh', load: () => list.refresh(), now: rows(1, 3), shows: '1 3 4' },
])('repeats the request for $what if something was written meanwhile', async ({ load, now, shows }) => {
  await loadTwoPages()
  void load()
  trackWrite(Promise.resolve())
  // The next page is one request and the refresh is two, one for each loaded page. That is why the
  // second is optional here and below.
  const [first, second] = requests
  requests = []
  await first!.answer({ rows: rows('deleted') })
  await second?.answer({ rows: rows(3, 4) })
  expect(shown().ids).toBe('1 2 3 4')
  await requests[0]!.answer({ rows: now })
  await requests[1]?.answer({ rows: rows(4) })
  expect(shown().ids).toBe(shows)
})

describe('a refresh of a long list', () => {
  /** The ids of all rows in the back end. Each page has three. */
  let stock: number[]
  // The pages requested since `pagesLoadedBy` was last called, in the order of the requests.
  let pages: number[]
  let isOffline = false
  let longList: PagedList<Row>

  beforeEach(async () => {
    stock = Array.from({ length: 24 }, (_, index) => index + 1)
    pages = []
    const fetchPage = async ({ page }: { page: number }) => {
      pages.push(page)
      if (isOffline) throw { errMsg: 'request:fail' }
      // Page 4 is `slice(9, 12)`, which is the ids 10 to 12 at first.
      return { rows: rows(...stock.slice(3 * page - 3, 3 * page)), total: stock.length }
    }
    longList = scope.run(() => usePagedList(fetchPage, { pageSize: 3 }))!
    // Eight pages of three reach the total of 24. Each test starts with all of them loaded.
    while (longList.state !== 'end') await longList.loadMore()
  })

  /** Returns which pages `act` loads while the rows `visible` are on screen. */
  async function pagesLoadedBy(act: () => unknown, ...visible: number[]) {
    pages = []
    // A function, so that the list can ask again after its rows have changed.
    longList.setVisibleRows(() => longList.rows.filter(({ id }) => includesId(visible, id)))
    await act()
    await settled()
    return pages
  }
  // Does nothing itself: `pagesLoadedBy` sets other visible rows, and that alone must start the
  // loading.
  const scroll = () => {}
  const ids = () => longList.rows.map(({ id }) => id)

  it('loads the pages on screen, and others when the user scrolls to them', async () => {
    // Rows 11 and 12 are on page 4, row 13 on page 5. The other six pages are outdated from now
    // on, and each is loaded when one of its rows comes on screen.
    expect(await pagesLoadedBy(longList.refresh, 11, 12, 13)).toEqual([4, 5])
    // Page 5 has loaded since the refresh, so it isn't requested again.
    expect(await pagesLoadedBy(scroll, 13, 14)).toEqual([])
    expect(await pagesLoadedBy(scroll, 2, 3)).toEqual([1])
    expect(await pagesLoadedBy(scroll, 23)).toEqual([8])
    // All pages are loaded, but the one on screen goes first.
    expect(await pagesLoadedBy(() => longList.refresh(true), 23)).toEqual([8, 1, 2, 3, 4, 5, 6, 7])
  })

  it.each([
    { what: 'added', change: () => stock.unshift(0) },
    { what: 'deleted', change: () => stock.shift() },
  ])('leaves no gaps or duplicates near the screen when rows were $what', async ({ change }) => {
    change()
    // Row 14 is on page 5 before and after the change. The rows at the edges of that page have
    // moved, so its neighbours 4 and 6 are needed too. Sorted, because the order of the requests
    // doesn't matter here.
    expect((await pagesLoadedBy(longList.refresh, 14)).sort()).toEqual([4, 5, 6])
    // Pages 4 to 6 as they are now: the rows 9 to 17 after the addition, 11 to 19 after the
    // deletion.
    const near = stock.slice(9, 18)
    expect(ids().slice(ids().indexOf(near[0]!)).slice(0, 9)).toEqual(near)

    expect(await pagesLoadedBy(scroll, near[8]!)).toEqual([7]) // page 7 loads before it comes on screen
    // Scrolls from the bottom to the top, so that each outdated page comes on screen once.
    for (const row of [...stock].reverse()) await pagesLoadedBy(scroll, row)
    // After the addition there are 25 rows, and the last one is on a ninth page.
    await longList.loadMore()
    expect(ids()).toEqual(stock)
  })

  it('loads a failed page again once the user scrolls there', async () => {
    isOffline = true
    expect(await pagesLoadedBy(longList.refresh, 11)).toEqual([4])
    // `beforeEach` doesn't reset this, so the test has to.
    isOffline = false
    expect(await pagesLoadedBy(scroll, 12)).toEqual([4])
    expect(await pagesLoadedBy(scroll, 11)).toEqual([])
  })

  it('starts with the page of the row that the user acted on', async () => {
    // The row with the id 23, on page 8. It is far from the screen, but it is the one the write
    // has changed.
    longList.expectChange(longList.rows[22]!)
    trackWrite(Promise.resolve())
    expect(await pagesLoadedBy(longList.refresh, 1)).toEqual([8, 1])
  })

  it('shows a row at its new position', async () => {
    // The inner `splice` runs first and takes row 1 out, the outer one puts it behind row 15. So
    // page 5 is now 14, 15 and 1, and the refresh around row 14 must also take row 1 away from the
    // top.
    stock.splice(14, 0, ...stock.splice(0, 1))
    await pagesLoadedBy(longList.refresh, 14)
    expect(ids().slice(0, 2)).toEqual([2, 3])
    expect(ids()).toContain(1)
  })
})

describe('a row that the user acted on before a write', () => {
  const states = () => list.rows.map(list.stateOf).join(' ')

  // Only the row that was acted on is locked. Row 4 is on the same page and stays 'loaded', even
  // when that page fails.
  it('is locked until it has loaded again, and can be retried after a failure', async () => {
    await loadTwoPages()
    list.expectChange(list.rows[2]!)
    trackWrite(Promise.resolve())
    void list.refresh()
    expect(states()).toBe('loaded loaded loading loaded')
    // The refresh waits for the write first, so its requests go out a moment later. Page 2 comes
    // before page 1 because it holds the expected row.
    await settled()
    expect(requests.map(({ page }) => page)).toEqual([2, 1])
    await requests[0]!.fail()
    await requests[1]!.answer({ rows: rows(1, 2) })
    expect(states()).toBe('loaded loaded failed loaded')

    void list.refresh()
    expect(states()).toBe('loaded loaded loading loaded')
    await settled()
    await requests[2]!.answer({ rows: rows(3, 4) })
    expect(states()).toBe('loaded loaded loaded loaded')
  })

  it('is refreshed only after the answer to the write', async () => {
    await loadTwoPages()
    list.expectChange(list.rows[0]!)
    // The promise below replaces this at once with its own `resolve`, so the test decides when the
    // write is answered.
    let answer = () => {}
    trackWrite(new Promise<void>((resolve) => (answer = resolve)))
    void list.refresh()
    await settled()
    // A request sent now could overtake the write and bring back the old row.
    expect(requests).toEqual([])
    answer()
    await settled()
    expect(requests).toHaveLength(2)
  })

  // The order is what counts: this write came before `expectChange`, so it says nothing about the
  // row.
  it('is not locked if nothing was written since', async () => {
    await loadTwoPages()
    trackWrite(Promise.resolve())
    list.expectChange(list.rows[0]!)
    void list.refresh()
    expect(states()).toBe('loaded loaded loaded loaded')
  })
})

it('ignores an answer that arrives after its page was closed', async () => {
  void list.reload()
  scope.stop()
  await requests[0]!.answer({ rows: rows(1) })
  expect(list.rows).toEqual([])
})

// Both ids are undefined. Compared like others, the second row would count as a copy of the first
// and vanish.
it('does not lose rows that came without an id', async () => {
  void list.reload()
  await requests[0]!.answer({ rows: [{}, {}] as Row[] })
  expect(list.rows).toHaveLength(2)
})
