import { onScopeDispose, watch } from 'vue'
import {
  type FetchPage,
  type KeyedListOptions,
  type ListOptions,
  type PagedList,
  type Paging,
  type RowKey,
  usePagedList,
} from './use-paged-list'

/** The search begins after this pause in typing. */
const QUIET_MS = 400

/** Empty filters ('' and null) are left out of the query. */
type Query<Filters> = Paging & { [Name in keyof Filters]?: Exclude<Filters[Name], '' | null> }

/**
 * A `usePagedList` that reloads when its filters change. `filters` is a reactive object. Its `keyword` takes effect
 * after a pause in typing, or at once with the search key: `@search="list.reload"`. All other filters take effect at
 * once.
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
  const keyword = () => (filters as { keyword?: string }).keyword?.trim()
  const query = () => {
    const values = Object.entries({ ...filters, keyword: keyword() }).filter(
      ([, value]) => value !== '' && value !== null,
    )
    return Object.fromEntries(values) as Query<Filters>
  }
  const list = usePagedList((paging) => fetchPage({ ...paging, ...query() }), options as KeyedListOptions<Row>)

  let pause: ReturnType<typeof setTimeout> | undefined
  const endPause = () => clearTimeout(pause)
  onScopeDispose(endPause)

  const { reload: reloadRows } = list
  const reload = () => {
    endPause()
    return reloadRows()
  }
  watch(keyword, () => {
    endPause()
    pause = setTimeout(reload, QUIET_MS)
  })
  watch(() => JSON.stringify({ ...filters, keyword: '' }), reload)

  return Object.assign(list, { reload })
}
