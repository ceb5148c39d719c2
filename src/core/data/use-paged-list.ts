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
import { reasonInPlace } from '@/core/request/request'
import { whileOnTop } from '@/core/page/top-page'
import { createRequestTicket } from '@/core/request/request-ticket'
import { askAcrossWrites, writeCount, writesAnswered } from '@/core/request/write-tracker'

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
  pageSize?: MaybeRefOrGetter<number>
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
  /** Rows are coming anew: others may soon lie in their places. */
  readonly isRenewing: boolean
  /** For other rows: a new filter, tab or keyword. Those on screen go at once. */
  reload(): Promise<void>
  /**
   * For the same rows anew, those on screen and the one that the user has acted on. The others stay until he comes near
   * them, or follow at once where `all` are wanted. While the first rows are on their way, it goes on waiting for them,
   * unless something was written since, and asks again when they don't come; `all`, as by a pull, asks anew.
   */
  refresh(all?: boolean): Promise<void>
  /** Told by who draws the rows, whenever others have come on screen. Without him all count as such. */
  show(onScreen: () => readonly Row[]): void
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
  /** It has not come since the last refresh. */
  isDue?: boolean
  /** Others have come with other rows meanwhile: it no longer fits in beside them. */
  isTorn?: boolean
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
  const keysOf = ({ rows }: Page<Row>) => rows.map(identify).join()

  // Rows move from page to page while others come and go: each is shown once, as and where it came last.
  const shown = computed(() => {
    const newest = new Map<unknown, { row: Row; index: number; askedAs: number }>()
    for (const [index, { rows: received, askedAs }] of pages.value.entries()) {
      for (const row of received) {
        const key = identify(row)
        if ((newest.get(key)?.askedAs ?? 0) > askedAs) continue
        newest.delete(key)
        newest.set(key, { row, index, askedAs })
      }
    }
    return newest
  })
  const rows = computed(() => Array.from(shown.value.values(), ({ row }) => row))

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
    return last.rows.length !== toValue(pageSize) || last.rows.every((row) => known.has(identify(row)))
  }

  async function fetch(page: number, isCurrent: () => boolean): Promise<HeldPage<Row>> {
    let askedAs = 0
    const ask = () => {
      askedAs = ++requests
      return fetchPage({ page, pageSize: toValue(pageSize) })
    }
    const isHere = whileOnTop()
    const answer = await (pages.value.length ? askAcrossWrites(ask, () => isCurrent() && isHere()) : ask())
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
    isRenewing.value = false
  }

  /** The first rows, and how many writes had set out before they were asked for. */
  let first = { writes: NaN, load: Promise.resolve() }

  function reload() {
    clear()
    first = { writes: writeCount(), load: loadMore() }
    return first.load
  }

  async function loadMore() {
    if (nextPage.value === 'loading' || state.value === 'end') return
    const ticket = loads.begin()
    nextPage.value = 'loading'
    try {
      const page = await fetch(pages.value.length + 1, () => loads.isCurrent(ticket))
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

  const isRenewing = ref(false)
  let onScreen: () => readonly Row[] = () => rows.value

  /** Rows that a write may have changed, with the last request before that. */
  const changed = reactive(new Map<unknown, number>())
  let touched: { key: unknown; writes: number } | undefined

  function touch(row: Row) {
    touched = { key: identify(row), writes: writeCount() }
  }

  function isOutdated(row: Row) {
    const key = identify(row)
    return shown.value.get(key)!.askedAs <= (changed.get(key) ?? 0)
  }

  function stateOf(row: Row) {
    if (!isOutdated(row)) return 'there'
    return isRenewing.value ? 'loading' : 'failed'
  }

  async function refresh(all = false) {
    if (!pages.value.length) {
      const isComing = nextPage.value === 'loading' && first.writes === writeCount()
      if (!isComing || all) return reload()
      await first.load
      const isLost = !pages.value.length && nextPage.value === 'failed'
      return isLost ? reload() : undefined
    }
    const ticket = refreshes.begin()
    isRenewing.value = true
    for (const page of pages.value) page.isDue = true
    if (touched && touched.writes < writeCount()) {
      changed.set(touched.key, requests)
      touched = undefined
    }
    if (rows.value.some(isOutdated)) await writesAnswered()
    await renewDue(ticket, all)
  }

  function show(seen: () => readonly Row[]) {
    onScreen = seen
    if (!isRenewing.value && pages.value.some(({ isDue }) => isDue)) void renewDue(refreshes.begin())
  }

  async function renewDue(ticket: number, all = false) {
    /** Each once: what is lost stays due until somebody comes there again. */
    const asked = new Set<number>()
    /** Pages with other rows than before: they are shown with their neighbours, to which some have gone. */
    const moved = new Map<number, HeldPage<Row>>()

    async function renew(index: number) {
      asked.add(index)
      const isCurrent = () => refreshes.isCurrent(ticket)
      const page = await fetch(index + 1, isCurrent).catch((error) => console.warn('[paged-list] 刷新失败：', error))
      if (!page || !isCurrent()) return
      const isSame = keysOf(page) === keysOf(pages.value[index]!)
      if (!isSame) for (const other of pages.value) other.isTorn ||= other.isDue
      if (isSame || all) hold(index, page)
      else moved.set(index, page)
    }

    while (refreshes.isCurrent(ticket)) {
      const next = duePages(all).filter((index) => !asked.has(index))
      isRenewing.value = next.length + moved.size > 0
      if (!isRenewing.value) return
      if (!next.length) {
        moved.forEach((page, index) => hold(index, page))
        moved.clear()
      }
      await Promise.all(next.slice(0, AT_A_TIME).map(renew))
      await nextTick() // by then other rows may be on screen
    }
  }

  /** Those that are wanted now, most urgent first. */
  function duePages(all: boolean): number[] {
    const pageOf = (row: Row) => shown.value.get(identify(row))?.index ?? 0 // unless it has just gone
    const near = onScreen().map(pageOf)
    const wanted = [
      ...rows.value.filter(isOutdated).map(pageOf),
      ...near,
      pages.value.findIndex((page) => !page.rows.length), // the end, where no row can be seen
      ...near.flatMap((index) => [index + 1, index - 1]).filter((index) => pages.value[index]?.isTorn),
      ...(all ? pages.value.keys() : []),
    ]
    return [...new Set(wanted)].filter((index) => pages.value[index]?.isDue)
  }

  return reactive({
    rows,
    state,
    reason: () => reasonInPlace(failure.value),
    isRenewing,
    total: computed(() => total.value ?? (state.value === 'end' ? rows.value.length : undefined)),
    keyOf,
    reload,
    refresh,
    show,
    loadMore,
    clear,
    touch,
    stateOf,
  }) as PagedList<Row>
}
