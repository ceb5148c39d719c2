import {
  computed,
  type MaybeRefOrGetter,
  nextTick,
  onScopeDispose,
  reactive,
  type Ref,
  ref,
  shallowRef,
  toValue,
} from 'vue'
import { markTopPage } from '@/core/page/top-page'
import { inlineErrorText } from '@/core/request/request'
import { createRequestTicket } from '@/core/request/request-ticket'
import { fetchFresh, writeCount, untilWritesSettled } from '@/core/request/write-tracker'

/** Which page of rows to load. The first is page 1. */
export interface Paging {
  page: number
  pageSize: number
}

export interface Page<Row> {
  rows: Row[]
  /** The number of rows on all pages. */
  total?: number
  hasMore?: boolean
}

/** Loads one page. A plain array counts as the whole list. */
export type FetchPage<Row, Query = Paging> = (query: Query) => Promise<Page<Row> | Row[]>
export type RowKey = string | number

export interface ListOptions<Row> {
  pageSize?: MaybeRefOrGetter<number>
  /** The unique key of a row. Needed if rows have no `id`, or if records of several kinds could share one. */
  keyOf?: (row: Row) => RowKey
}

export type KeyedListOptions<Row> = ListOptions<Row> & { keyOf: (row: Row) => RowKey }

export interface PagedList<Row> {
  readonly rows: readonly Row[]
  /**
   * What comes after the last row. 'end': nothing, all rows are loaded. In the other states, `rows` may be empty
   * although the list isn't.
   */
  readonly state: 'loading' | 'failed' | 'more' | 'end'
  /**
   * The back end's error message after a failure; '' if none came. Show it on the page, since calling this suppresses
   * the toast with the same message.
   */
  errorText(): string
  /** The number of rows on all pages. Undefined until the back end sends it or the last page has loaded. */
  readonly total?: number
  keyOf(row: Row): RowKey
  /** A refresh is running: rows may soon move. */
  readonly isRefreshing: boolean
  /** For a new filter, tab or keyword: removes all rows at once, and loads others. */
  reload(): Promise<void>
  /**
   * Loads the same rows again, and keeps them on screen meanwhile. The page with the row that the user has just changed
   * comes first (see `expectChange`), then the pages on screen. The others follow when the user scrolls to them, or at
   * once with `all`.
   *
   * If the first page is still loading, waits for that request, unless `all` is set or something was written meanwhile.
   */
  refresh(all?: boolean): Promise<void>
  /**
   * Called by the component that renders the rows, whenever other rows scroll into view. If nobody calls it, all rows
   * count as visible.
   */
  setVisibleRows(onScreen: () => readonly Row[]): void
  /** Loads the next page. After a failure, it tries the same page again. */
  loadMore(): Promise<void>
  /** Removes all rows without loading new ones, for instance because they belong to another company. */
  clear(): void
  /** Call this when the user taps a row. The next write may change it, so the next refresh loads it first. */
  expectChange(row: Row): void
  /**
   * Whether a row is up to date. A row that a write may have changed is 'loading' or 'failed' until it has been loaded
   * again.
   */
  stateOf(row: Row): 'loaded' | 'loading' | 'failed'
}

interface LoadedPage<Row> extends Page<Row> {
  /** The running number of the request that loaded this page. Higher is newer. */
  requestNumber: number
  /** A refresh has begun since this page was loaded. */
  isStale?: boolean
  /** Other pages have changed since this one was loaded. Where they meet, rows may be missing or appear twice. */
  isMisaligned?: boolean
}

/** How many pages a refresh loads at a time. */
const PARALLEL_REQUESTS = 2

/**
 * A list that loads page by page. `paged-rows` renders it, and calls `refresh` and `loadMore` by itself. No call
 * rejects: if a new page fails to load, `state` is 'failed'; if a refresh fails, the rows stay. The list is a reactive
 * object, so write `list.rows` without `.value`.
 */
export function usePagedList<Row>(fetchPage: FetchPage<Row>, options: KeyedListOptions<Row>): PagedList<Row>
export function usePagedList<Row extends { id: RowKey }>(
  fetchPage: FetchPage<Row>,
  options?: ListOptions<Row>,
): PagedList<Row>
export function usePagedList<Row>(
  fetchPage: FetchPage<Row>,
  { pageSize = 10, keyOf = (row) => (row as { id: RowKey }).id }: ListOptions<Row> = {},
): PagedList<Row> {
  // Stored by page, so that a refresh and the next page can load at the same time.
  const pages = ref([]) as Ref<LoadedPage<Row>[]>
  /** The number of rows on all pages, from the newest answer. */
  const total = ref<number>()
  const nextPageState = ref<'idle' | 'loading' | 'failed'>('idle')
  const failure = shallowRef<unknown>()
  const loads = createRequestTicket()
  const refreshes = createRequestTicket()
  let requestCount = 0

  /** A row's key. For rows without one, the row itself. */
  const identify = (row: Row) => keyOf(row)?.toString() ?? row
  const keysOf = ({ rows }: Page<Row>) => rows.map(identify).join()

  // Rows move from page to page when others are added or removed. So a row may be on two loaded pages: only the newer
  // one counts.
  const newestByKey = computed(() => {
    const newest = new Map<unknown, { row: Row; index: number; requestNumber: number }>()
    for (const [index, { rows: received, requestNumber }] of pages.value.entries()) {
      for (const row of received) {
        const key = identify(row)
        if ((newest.get(key)?.requestNumber ?? 0) > requestNumber) continue
        newest.delete(key)
        newest.set(key, { row, index, requestNumber })
      }
    }
    return newest
  })
  const rows = computed(() => Array.from(newestByKey.value.values(), ({ row }) => row))

  const state = computed(() => {
    if (nextPageState.value !== 'idle') return nextPageState.value
    if (!pages.value.length) return 'loading'
    return isComplete() ? 'end' : 'more'
  })

  function isComplete(): boolean {
    const last = pages.value.at(-1)!
    if (!last.rows.length) return true
    if (last.hasMore !== undefined) return !last.hasMore
    if (total.value !== undefined) return pages.value.flatMap((page) => page.rows).length >= total.value
    // Without a total, expect more rows only after a full page that contained new ones.
    const earlierKeys = new Set(pages.value.slice(0, -1).flatMap((page) => page.rows.map(identify)))
    return last.rows.length !== toValue(pageSize) || last.rows.every((row) => earlierKeys.has(identify(row)))
  }

  async function fetch(page: number, isCurrent: () => boolean): Promise<LoadedPage<Row>> {
    let requestNumber = 0
    const send = () => {
      requestNumber = ++requestCount
      return fetchPage({ page, pageSize: toValue(pageSize) })
    }
    const isHere = markTopPage()
    const answer = await (pages.value.length ? fetchFresh(send, () => isCurrent() && isHere()) : send())
    return Array.isArray(answer) ? { rows: answer, hasMore: false, requestNumber } : { ...answer, requestNumber }
  }

  function setPage(index: number, page: LoadedPage<Row>) {
    pages.value[index] = page
    total.value = page.total
  }

  function dropAnswers() {
    loads.invalidate()
    refreshes.invalidate()
  }
  onScopeDispose(dropAnswers)

  function clear() {
    dropAnswers()
    pages.value = []
    total.value = undefined
    nextPageState.value = 'idle'
    isRefreshing.value = false
  }

  /** The newest `reload`, and `writeCount()` when it began. */
  let firstLoad = { writes: NaN, done: Promise.resolve() }

  function reload() {
    clear()
    firstLoad = { writes: writeCount(), done: loadMore() }
    return firstLoad.done
  }

  async function loadMore() {
    if (nextPageState.value === 'loading' || state.value === 'end') return
    const ticket = loads.begin()
    nextPageState.value = 'loading'
    try {
      const page = await fetch(pages.value.length + 1, () => loads.isCurrent(ticket))
      if (!loads.isCurrent(ticket)) return
      setPage(pages.value.length, page)
      nextPageState.value = 'idle'
    } catch (error) {
      console.warn('[paged-list] 加载失败：', error)
      if (!loads.isCurrent(ticket)) return
      nextPageState.value = 'failed'
      failure.value = error
    }
  }

  // ---- refreshing

  const isRefreshing = ref(false)
  let visibleRows: () => readonly Row[] = () => rows.value

  /**
   * Rows that a write may have changed. Maps a row's key to a request number: if the row was loaded by that request or
   * an earlier one, it is outdated.
   */
  const changedRows = reactive(new Map<unknown, number>())
  let expectedChange: { key: unknown; writes: number } | undefined

  function expectChange(row: Row) {
    expectedChange = { key: identify(row), writes: writeCount() }
  }

  function isOutdated(row: Row) {
    const key = identify(row)
    return newestByKey.value.get(key)!.requestNumber <= (changedRows.get(key) ?? 0)
  }

  function stateOf(row: Row) {
    if (!isOutdated(row)) return 'loaded'
    return isRefreshing.value ? 'loading' : 'failed'
  }

  async function refresh(all = false) {
    if (!pages.value.length) {
      const isComing = nextPageState.value === 'loading' && firstLoad.writes === writeCount()
      if (!isComing || all) return reload()
      await firstLoad.done
      const hasFailed = !pages.value.length && nextPageState.value === 'failed'
      return hasFailed ? reload() : undefined
    }
    const ticket = refreshes.begin()
    isRefreshing.value = true
    for (const page of pages.value) page.isStale = true
    if (expectedChange && expectedChange.writes < writeCount()) {
      changedRows.set(expectedChange.key, requestCount)
      expectedChange = undefined
    }
    if (rows.value.some(isOutdated)) await untilWritesSettled()
    await refreshStalePages(ticket, all)
  }

  function setVisibleRows(onScreen: () => readonly Row[]) {
    visibleRows = onScreen
    if (!isRefreshing.value && pages.value.some(({ isStale }) => isStale)) void refreshStalePages(refreshes.begin())
  }

  async function refreshStalePages(ticket: number, all = false) {
    /** Each page is requested once. If that fails, it is tried again when the user scrolls there. */
    const requestedPages = new Set<number>()
    /**
     * Refreshed pages with other rows than before. A row may have moved to the next page. So these pages are not shown
     * until their neighbours are refreshed, too.
     */
    const changedPages = new Map<number, LoadedPage<Row>>()

    async function refreshPage(index: number) {
      requestedPages.add(index)
      const isCurrent = () => refreshes.isCurrent(ticket)
      const page = await fetch(index + 1, isCurrent).catch((error) => console.warn('[paged-list] 刷新失败：', error))
      if (!page || !isCurrent()) return
      const isSame = keysOf(page) === keysOf(pages.value[index]!)
      if (!isSame) for (const other of pages.value) other.isMisaligned ||= other.isStale
      if (isSame || all) setPage(index, page)
      else changedPages.set(index, page)
    }

    while (refreshes.isCurrent(ticket)) {
      const next = stalePagesToFetch(all).filter((index) => !requestedPages.has(index))
      isRefreshing.value = next.length + changedPages.size > 0
      if (!isRefreshing.value) return
      if (!next.length) {
        changedPages.forEach((page, index) => setPage(index, page))
        changedPages.clear()
      }
      await Promise.all(next.slice(0, PARALLEL_REQUESTS).map(refreshPage))
      await nextTick() // renders the new rows, which may bring other pages onto the screen
    }
  }

  /** The indexes of the pages to load again now, most urgent first. */
  function stalePagesToFetch(all: boolean): number[] {
    // `visibleRows` may still contain a row that has just been removed. It counts as one of the first page.
    const pageOf = (row: Row) => newestByKey.value.get(identify(row))?.index ?? 0
    const near = visibleRows().map(pageOf)
    const wanted = [
      ...rows.value.filter(isOutdated).map(pageOf),
      ...near,
      pages.value.findIndex((page) => !page.rows.length), // an empty last page, too: it has no visible rows
      ...near.flatMap((index) => [index + 1, index - 1]).filter((index) => pages.value[index]?.isMisaligned),
      ...(all ? pages.value.keys() : []),
    ]
    return [...new Set(wanted)].filter((index) => pages.value[index]?.isStale)
  }

  return reactive({
    rows,
    state,
    errorText: () => inlineErrorText(failure.value),
    isRefreshing,
    total: computed(() => total.value ?? (state.value === 'end' ? rows.value.length : undefined)),
    keyOf,
    reload,
    refresh,
    setVisibleRows,
    loadMore,
    clear,
    expectChange,
    stateOf,
  }) as PagedList<Row>
}
