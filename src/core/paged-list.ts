import { computed, onScopeDispose, reactive, type Ref, ref } from 'vue'
import { createRequestTicket } from '@/core/ticket'

/** Which page of rows is asked for, from 1. */
export interface Paging {
  page: number
  pageSize: number
}

/** A page of rows as the back end sends it. */
export interface PageAnswer<Row> {
  list?: Row[] | null
  rows?: Row[] | null
  total?: number | string | null
  hasMore?: boolean
}

/** A bare list has no further pages. */
type Answer<Row> = PageAnswer<Row> | Row[] | null
type FetchPage<Row> = (page: number, pageSize: number) => Promise<Answer<Row>>
type RowKey = string | number

interface Options<Row> {
  pageSize?: number
  /** Tells rows apart that have no `id`, or where those of several kinds meet. */
  keyOf?: (row: Row) => RowKey
}

export interface PagedList<Row> {
  readonly rows: readonly Row[]
  /** An empty list is at its end and has no rows. */
  readonly state: 'loading' | 'failed' | 'more' | 'end'
  /** Of all pages, loaded or not. */
  readonly total: number
  keyOf(row: Row): RowKey
  /** For other rows: a new filter, tab or keyword. Those on screen go at once. */
  reload(): Promise<void>
  /** For the same rows anew: a pull, or the page shown again. Those on screen stay until all held pages are there. */
  refresh(): Promise<void>
  /** At the bottom; after a failure it tries the same page again. */
  loadMore(): Promise<void>
}

/**
 * The newest call wins, and no call rejects: what went wrong stands in `state`.
 * Reactive as a whole: `list.rows` in a template is the rows.
 */
export function usePagedList<Row>(
  fetchPage: FetchPage<Row>,
  options: Options<Row> & { keyOf: (row: Row) => RowKey },
): PagedList<Row>
export function usePagedList<Row extends { id: RowKey }>(
  fetchPage: FetchPage<Row>,
  options?: Options<Row>,
): PagedList<Row>
export function usePagedList<Row>(
  fetchPage: FetchPage<Row>,
  { pageSize = 10, keyOf = (row) => (row as { id: RowKey }).id }: Options<Row> = {},
): PagedList<Row> {
  // Kept by page, so that a refresh and the next page can be under way side by side.
  const pages = ref([]) as Ref<Answer<Row>[]>
  const nextPage = ref<'idle' | 'loading' | 'failed'>('idle')
  const loads = createRequestTicket()
  const refreshes = createRequestTicket()

  // New rows at the top push others to a page that is yet to come: each is shown once.
  const rows = computed(() => {
    const received = pages.value.flatMap(rowsOf)
    return [...new Map(received.map((row) => [keyOf(row)?.toString() ?? row, row])).values()]
  })

  const state = computed(() => {
    if (nextPage.value !== 'idle') return nextPage.value
    if (!pages.value.length) return 'loading'
    return isComplete(pages.value, pageSize) ? 'end' : 'more'
  })

  function dropAnswers() {
    loads.invalidate()
    refreshes.invalidate()
  }
  onScopeDispose(dropAnswers)

  function reload() {
    dropAnswers()
    pages.value = []
    nextPage.value = 'idle'
    return loadMore()
  }

  async function loadMore() {
    if (nextPage.value === 'loading' || state.value === 'end') return
    const ticket = loads.begin()
    nextPage.value = 'loading'
    try {
      const answer = await fetchPage(pages.value.length + 1, pageSize)
      if (!loads.isCurrent(ticket)) return
      pages.value.push(answer)
      nextPage.value = 'idle'
    } catch (error) {
      console.warn('[paged-list] 加载失败：', error)
      if (loads.isCurrent(ticket)) nextPage.value = 'failed'
    }
  }

  async function refresh() {
    const held = pages.value.length
    if (!held) return reload()
    const ticket = refreshes.begin()
    try {
      const answers = await Promise.all(pages.value.map((_, index) => fetchPage(index + 1, pageSize)))
      if (!refreshes.isCurrent(ticket)) return
      pages.value.splice(0, held, ...answers)
    } catch (error) {
      console.warn('[paged-list] 刷新失败：', error)
    }
  }

  const total = computed(() => totalOf(pages.value.at(-1)) ?? rows.value.length)
  return reactive({ rows, state, total, keyOf, reload, refresh, loadMore }) as PagedList<Row>
}

/** The rows of an answer in any of the forms that the back end sends. */
export function rowsOf<Row>(answer: Answer<Row> | undefined): Row[] {
  return Array.isArray(answer) ? answer : (answer?.list ?? answer?.rows ?? [])
}

function totalOf<Row>(answer: Answer<Row> | undefined): number | undefined {
  return Array.isArray(answer) || answer?.total == null ? undefined : Number(answer.total)
}

function isComplete<Row>(pages: Answer<Row>[], pageSize: number): boolean {
  const last = pages.at(-1)
  const count = rowsOf(last).length
  if (count === 0 || Array.isArray(last)) return true
  if (typeof last?.hasMore === 'boolean') return !last.hasMore
  const total = totalOf(last)
  return total === undefined ? count < pageSize : pages.flatMap(rowsOf).length >= total
}
