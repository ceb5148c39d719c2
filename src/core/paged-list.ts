import { computed, onScopeDispose, reactive, type Ref, ref, shallowRef } from 'vue'
import { reasonInPlace } from '@/core/request'
import { createRequestTicket } from '@/core/ticket'
import { writeCount, writesAnswered } from '@/core/writes'

/** Which page of rows is asked for, from 1. */
export interface Paging {
  page: number
  pageSize: number
}

export interface Page<Row> {
  rows: Row[]
  /** Of all pages. */
  total?: number
  hasMore?: boolean
}

/** A bare list has no further pages. */
export type FetchPage<Row, Query = Paging> = (query: Query) => Promise<Page<Row> | Row[]>
export type RowKey = string | number

export interface ListOptions<Row> {
  pageSize?: number
  /** Tells rows apart that have no `id`, or where those of several kinds meet. */
  keyOf?: (row: Row) => RowKey
}

export type KeyedListOptions<Row> = ListOptions<Row> & { keyOf: (row: Row) => RowKey }

export interface PagedList<Row> {
  readonly rows: readonly Row[]
  /** An empty list is at its end and has no rows. */
  readonly state: 'loading' | 'failed' | 'more' | 'end'
  /** After a failure, what the back end has said; '' when it could not be reached. Whoever asks shows it. */
  reason(): string
  /** Of all pages, loaded or not; unknown until the back end has named it, or the last page has come. */
  readonly total?: number
  keyOf(row: Row): RowKey
  /** For other rows: a new filter, tab or keyword. Those on screen go at once. */
  reload(): Promise<void>
  /** For the same rows anew. Each page stays until it has come again, the one with the row at this place first. */
  refresh(place?: number): Promise<void>
  /** At the bottom; after a failure it tries the same page again. */
  loadMore(): Promise<void>
  /** For a new session: the rows go, and nothing is asked. */
  clear(): void
  /** The user acts on this row: the next write may change it. */
  touch(row: Row): void
  /** Whether a row can be used, or has to come again first since a write may have changed it. */
  stateOf(row: Row): 'there' | 'loading' | 'failed'
}

interface HeldPage<Row> extends Page<Row> {
  /** Grows from one request to the next. */
  askedAs: number
}

/** A refresh asks for so many pages at a time. */
const AT_A_TIME = 2

/**
 * The newest call wins, and no call rejects: what went wrong stands in `state`. `paged-rows` makes these calls by
 * itself. Reactive as a whole: `list.rows` in a template is the rows.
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
  // Kept by page, so that a refresh and the next page can be under way side by side.
  const pages = ref([]) as Ref<HeldPage<Row>[]>
  /** As the newest answer names it. */
  const total = ref<number>()
  const nextPage = ref<'idle' | 'loading' | 'failed'>('idle')
  const failure = shallowRef<unknown>()
  const loads = createRequestTicket()
  const refreshes = createRequestTicket()
  let requests = 0

  /** Rows without an identifier are told apart by themselves. */
  const identify = (row: Row) => keyOf(row)?.toString() ?? row

  // Rows move from page to page while others come and go: each is shown once, as it came last.
  const rows = computed(() => {
    const shown = new Map<unknown, { row: Row; askedAs: number }>()
    for (const { rows: received, askedAs } of pages.value) {
      for (const row of received) {
        const key = identify(row)
        const former = shown.get(key)
        if (!former || former.askedAs <= askedAs) shown.set(key, { row, askedAs })
      }
    }
    return Array.from(shown.values(), ({ row }) => row)
  })

  const state = computed(() => {
    if (nextPage.value !== 'idle') return nextPage.value
    if (!pages.value.length) return 'loading'
    return isComplete() ? 'end' : 'more'
  })

  function isComplete(): boolean {
    const last = pages.value.at(-1)!
    if (!last.rows.length) return true
    if (last.hasMore !== undefined) return !last.hasMore
    if (total.value !== undefined) return pages.value.flatMap((page) => page.rows).length >= total.value
    // Without a total, only a full page with something new promises more.
    const known = new Set(pages.value.slice(0, -1).flatMap((page) => page.rows.map(identify)))
    return last.rows.length !== pageSize || last.rows.every((row) => known.has(identify(row)))
  }

  async function fetch(page: number): Promise<HeldPage<Row>> {
    const askedAs = ++requests
    const answer = await fetchPage({ page, pageSize })
    return Array.isArray(answer) ? { rows: answer, hasMore: false, askedAs } : { ...answer, askedAs }
  }

  function hold(index: number, page: HeldPage<Row>) {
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
    nextPage.value = 'idle'
    outdated.value = new Set()
  }

  function reload() {
    clear()
    return loadMore()
  }

  async function loadMore() {
    if (nextPage.value === 'loading' || state.value === 'end') return
    const ticket = loads.begin()
    nextPage.value = 'loading'
    try {
      const page = await fetch(pages.value.length + 1)
      if (!loads.isCurrent(ticket)) return
      hold(pages.value.length, page)
      nextPage.value = 'idle'
    } catch (error) {
      console.warn('[paged-list] 加载失败：', error)
      if (!loads.isCurrent(ticket)) return
      nextPage.value = 'failed'
      failure.value = error
    }
  }

  // ---- the same rows anew

  const refreshing = ref(false)
  /** Rows that a write may have changed since they came. */
  const outdated = shallowRef<ReadonlySet<unknown>>(new Set())
  let touched: { key: unknown; writes: number } | undefined

  function touch(row: Row) {
    touched = { key: identify(row), writes: writeCount() }
  }

  function stateOf(row: Row) {
    if (!outdated.value.has(identify(row))) return 'there'
    return refreshing.value ? 'loading' : 'failed'
  }

  async function refresh(place = 0) {
    if (!pages.value.length) return reload()
    const ticket = refreshes.begin()
    refreshing.value = true
    if (touched && touched.writes < writeCount()) {
      outdated.value = new Set(outdated.value).add(touched.key)
      touched = undefined
    }
    if (outdated.value.size) await writesAnswered()

    const onScreen = pages.value.findIndex((page) => page.rows.includes(rows.value[place]!))
    const queue = [...pages.value.keys()].sort((a, b) => Math.abs(a - onScreen) - Math.abs(b - onScreen))
    let complete = true

    async function renewNext(): Promise<void> {
      const index = queue.shift()
      if (index === undefined || !refreshes.isCurrent(ticket)) return
      try {
        const page = await fetch(index + 1)
        if (!refreshes.isCurrent(ticket)) return
        hold(index, page)
        const renewed = new Set<unknown>(page.rows.map(identify))
        outdated.value = new Set([...outdated.value].filter((key) => !renewed.has(key)))
      } catch (error) {
        console.warn('[paged-list] 刷新失败：', error)
        complete = false
      }
      return renewNext()
    }
    await Promise.all(Array.from({ length: AT_A_TIME }, renewNext))

    if (!refreshes.isCurrent(ticket)) return
    refreshing.value = false
    if (complete) outdated.value = new Set()
  }

  return reactive({
    rows,
    state,
    reason: () => reasonInPlace(failure.value),
    total: computed(() => total.value ?? (state.value === 'end' ? rows.value.length : undefined)),
    keyOf,
    reload,
    refresh,
    loadMore,
    clear,
    touch,
    stateOf,
  }) as PagedList<Row>
}
