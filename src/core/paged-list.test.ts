/*
 * Drives a paged list by hand, with `ask` in place of the back end. Each request stays open in
 * `asked` until the test settles it through `answer` or `fail`, so answers can arrive late, in
 * reverse order or after the list has gone. Both wait for the list to react before they return,
 * and `shown` then sums up what a user would see. List and requests are made anew for each test.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { effectScope, type EffectScope } from 'vue'
import { type PageAnswer, type PagedList, usePagedList } from './paged-list'

interface Row {
  id: string | number
  /**
   * Tells an older copy of a row from a newer one with the same id.
   */
  price?: number
}

/**
 * One open request of the list. The promises resolve once the list has dealt with the outcome, so
 * await them before checking it.
 */
interface Question {
  page: number
  answer(answer: PageAnswer<Row> | Row[] | null): Promise<void>
  fail(): Promise<void>
}

const rows = (...ids: Row['id'][]) => ids.map((id) => ({ id }))
/**
 * A timeout runs after all pending promise callbacks, so the list's own awaits are through by
 * then.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve))

let scope: EffectScope
let list: PagedList<Row>
/** What the list has asked the back end for, oldest first. */
let asked: Question[]

beforeEach(() => {
  // The list logs each failed load, which would clutter the output of tests that fail on purpose.
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  asked = []
  scope = effectScope()
  // The list registers its cleanup with the active effect scope, so it is created inside one;
  // stopping the scope acts like leaving the page. Two rows make a full page here.
  list = scope.run(() => usePagedList(ask, { pageSize: 2 }))!
})

afterEach(() => {
  scope.stop()
  vi.restoreAllMocks()
})

function ask(page: number) {
  return new Promise<PageAnswer<Row> | Row[] | null>((resolve, reject) => {
    const then = (settle: () => void) => {
      settle()
      return settled() as Promise<void>
    }
    asked.push({
      page,
      answer: (answer) => then(() => resolve(answer)),
      fail: () => then(() => reject({ errMsg: 'request:fail' })),
    })
  })
}

/**
 * Joined ids show order and duplicates at a glance. The number 4 and the text "4" look alike in
 * it, and '' means no rows.
 */
function shown() {
  return { ids: list.rows.map((row) => row.id).join(' '), state: list.state }
}

/** Holds rows 1 to 4 on two full pages. */
async function holdTwoPages() {
  void list.reload()
  await asked[0]!.answer({ list: rows(1, 2) })
  void list.loadMore()
  await asked[1]!.answer({ list: rows(3, 4) })
  // Lets the tests count their own requests from asked[0].
  asked = []
}

describe('the end of a list', () => {
  // An empty page ends the list whatever the total says. Otherwise `hasMore` outranks the total,
  // and the total outranks the page size: a full page with a total of 9 is still the end if
  // `hasMore` is false.
  it.each<[string, PageAnswer<Row> | Row[] | null, PagedList<Row>['state']]>([
    ['a full page', { list: rows(1, 2) }, 'more'],
    ['a short page', { rows: rows(1) }, 'end'],
    ['a full page that reaches the total', { list: rows(1, 2), total: 2 }, 'end'],
    ['a short page below the total', { list: rows(1), total: '5' }, 'more'],
    ['an empty page below the total', { list: [], total: 5 }, 'end'],
    ['a full page without more behind it', { list: rows(1, 2), total: 9, hasMore: false }, 'end'],
    ['a short page with more behind it', { list: rows(1), hasMore: true }, 'more'],
    ['a bare list', rows(1, 2), 'end'],
    ['nothing', null, 'end'],
  ])('%s', async (_, answer, state) => {
    // A list that holds no page yet counts as loading even before it is first asked to load.
    expect(list.state).toBe('loading')
    void list.reload()
    await asked[0]!.answer(answer)
    expect(list.state).toBe(state)
  })

  it('is not asked beyond', async () => {
    void list.reload()
    await asked[0]!.answer({ list: rows(1) })
    void list.loadMore()
    expect(asked).toHaveLength(1)
  })
})

describe('a reload', () => {
  it('empties the list at once and lets the newest call win', async () => {
    await holdTwoPages()
    void list.reload()
    void list.reload()
    expect(shown()).toEqual({ ids: '', state: 'loading' })
    // The newer request is answered first. The older answer then carries an overtaken ticket and
    // is dropped instead of replacing the rows.
    await asked[1]!.answer({ list: rows('new') })
    await asked[0]!.answer({ list: rows('old', 'older') })
    expect(shown()).toEqual({ ids: 'new', state: 'end' })
  })

  it('is not disturbed by the failure of what it has overtaken', async () => {
    await holdTwoPages()
    void list.loadMore()
    void list.refresh()
    void list.reload()
    // The fourth request, that of the reload, is left open, which is why the list must still be
    // loading at the end.
    const [nextPage, first, second] = asked
    await nextPage!.fail()
    await first!.answer({ list: rows('old') })
    await second!.answer({ list: rows('old') })
    expect(shown()).toEqual({ ids: '', state: 'loading' })
  })

  it('that fails is no empty list, and is tried again by loadMore', async () => {
    void list.reload()
    await asked[0]!.fail()
    expect(shown()).toEqual({ ids: '', state: 'failed' })
    // No page is held after the failure, so the next one to ask for is page 1 again.
    void list.loadMore()
    expect(list.state).toBe('loading')
    await asked[1]!.answer({ list: rows(1) })
    expect(shown()).toEqual({ ids: '1', state: 'end' })
  })
})

describe('the next page', () => {
  it('is asked once at a time, and again after a failure', async () => {
    await holdTwoPages()
    void list.loadMore()
    // Ignored, since a next page is already under way; otherwise page 3 would be asked for twice.
    void list.loadMore()
    expect(asked.map(({ page }) => page)).toEqual([3])
    await asked[0]!.fail()
    expect(shown()).toEqual({ ids: '1 2 3 4', state: 'failed' })
    void list.loadMore()
    expect(asked.map(({ page }) => page)).toEqual([3, 3])
    await asked[1]!.answer({ list: rows(5) })
    expect(shown()).toEqual({ ids: '1 2 3 4 5', state: 'end' })
  })

  it('shows a row once that new ones have pushed down', async () => {
    await holdTwoPages()
    void list.loadMore()
    // Keys are compared as text, so "4" replaces the row 4. The newer copy takes over the old
    // place, hence the price at index 3.
    await asked[0]!.answer({ list: [{ id: '4', price: 7 }, { id: 5 }] })
    expect(shown()).toEqual({ ids: '1 2 3 4 5', state: 'more' })
    expect(list.rows[3]!.price).toBe(7)
  })
})

describe('a refresh', () => {
  it('keeps the rows until all held pages are there', async () => {
    await holdTwoPages()
    void list.refresh()
    // Both held pages are requested side by side, so their answers may come in either order.
    expect(asked.map(({ page }) => page)).toEqual([1, 2])
    await asked[1]!.answer({ list: rows(2, 3) })
    expect(shown()).toEqual({ ids: '1 2 3 4', state: 'more' })
    await asked[0]!.answer({ list: rows(0, 1) })
    expect(shown()).toEqual({ ids: '0 1 2 3', state: 'more' })
  })

  it('that fails changes nothing', async () => {
    await holdTwoPages()
    const refreshed = list.refresh()
    await asked[0]!.answer({ list: rows(9) })
    await asked[1]!.fail()
    // Would throw if the refresh rejected, so this also checks that a failure stays inside the
    // list.
    await refreshed
    expect(shown()).toEqual({ ids: '1 2 3 4', state: 'more' })
  })

  it('goes on beside the next page', async () => {
    await holdTwoPages()
    void list.loadMore()
    void list.refresh()
    // Loading on and refreshing use separate tickets, so neither cancels the other: page 3 is
    // added while pages 1 and 2 are replaced.
    const [nextPage, first, second] = asked
    await nextPage!.answer({ list: rows(5) })
    await first!.answer({ list: rows('1a', 2) })
    await second!.answer({ list: rows(3, 4) })
    expect(shown()).toEqual({ ids: '1a 2 3 4 5', state: 'end' })
  })

  it('loads what has not been loaded yet', async () => {
    // With no page held there is nothing to renew, so this turns into a reload.
    void list.refresh()
    await asked[0]!.answer({ list: rows(1) })
    expect(shown()).toEqual({ ids: '1', state: 'end' })
  })
})

it('drops what comes after its page has gone', async () => {
  void list.reload()
  // Stopping the scope invalidates the open requests, so the answer below no longer reaches the
  // rows.
  scope.stop()
  await asked[0]!.answer({ list: rows(1) })
  expect(list.rows).toEqual([])
})

it('does not lose rows that came without an id', async () => {
  void list.reload()
  // Without an id the row object itself serves as its key. Sharing the key undefined would merge
  // the two into one.
  await asked[0]!.answer({ list: [{}, {}] as Row[] })
  expect(list.rows).toHaveLength(2)
})
