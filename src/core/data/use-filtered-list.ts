import { onScopeDispose, watch } from 'vue'
import {
  type FetchPage,
  type KeyedListOptions,
  type ListOptions,
  type PagedList,
  type Paging,
  type RowKey,
  usePagedList,
} from '@/core/data/use-paged-list'

/** How long the fingers rest before a typed word is searched for. */
const QUIET_MS = 400

/** What is empty filters nothing, and is left out. */
type Query<Filters> = Paging & { [Name in keyof Filters]?: Exclude<Filters[Name], '' | null> }

/**
 * A `usePagedList` that follows its filters, a reactive record. What is tapped counts at once. What is typed stands in
 * `keyword` and counts after a pause, or with the search key: `@search="list.reload"`.
 */
export function useFilteredList<Filters extends object, Row>(
  filters: Filters,
  fetchPage: FetchPage<Row, Query<Filters>>,
  options: KeyedListOptions<Row>,
): PagedList<Row>
export function useFilteredList<Filters extends object, Row extends { id: RowKey }>(
  filters: Filters,
  fetchPage: FetchPage<Row, Query<Filters>>,
  options?: ListOptions<Row>,
): PagedList<Row>
export function useFilteredList<Filters extends object, Row>(
  filters: Filters,
  fetchPage: FetchPage<Row, Query<Filters>>,
  options?: ListOptions<Row>,
): PagedList<Row> {
  const word = () => (filters as { keyword?: string }).keyword?.trim()
  const chosen = () => {
    const values = Object.entries({ ...filters, keyword: word() }).filter(([, value]) => value !== '' && value !== null)
    return Object.fromEntries(values) as Query<Filters>
  }
  const list = usePagedList((paging) => fetchPage({ ...paging, ...chosen() }), options as KeyedListOptions<Row>)

  let pause: ReturnType<typeof setTimeout> | undefined
  const endPause = () => clearTimeout(pause)
  onScopeDispose(endPause)

  const { reload: reloadRows } = list
  const reload = () => {
    endPause()
    return reloadRows()
  }
  watch(word, () => {
    endPause()
    pause = setTimeout(reload, QUIET_MS)
  })
  watch(() => JSON.stringify({ ...filters, keyword: '' }), reload)

  return Object.assign(list, { reload })
}
