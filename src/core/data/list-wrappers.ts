import { computed, reactive, type Ref, ref, toRefs, watch } from 'vue'
import type { PagedList } from './use-paged-list'

/**
 * Returns the list with other `rows`: only some of its own, or all in another order. A refresh then loads all pages,
 * because the choice or order may depend on any of them.
 */
export function withRows<Row>(list: PagedList<Row>, rows: Ref<readonly Row[]>): PagedList<Row> {
  const refresh = (all?: boolean) => list.refresh(all || (list.rows.length > 0 && rows.value !== list.rows))
  return reactive({ ...toRefs(list), rows, refresh }) as PagedList<Row>
}

/**
 * Returns the list, but each refresh also calls `onRefresh`, for numbers or texts that the page shows beside the rows.
 */
export function withOnRefresh<Row>(list: PagedList<Row>, onRefresh: () => unknown): PagedList<Row> {
  function refresh(all?: boolean) {
    void onRefresh()
    return list.refresh(all)
  }
  return reactive({ ...toRefs(list), refresh }) as PagedList<Row>
}

/**
 * Filters a list on the phone, for a filter that the back end lacks. `filter` returns the test for a row, or null to
 * show all.
 *
 * Matching rows may be on any page, so all pages are loaded. With `isEnough`, pages are only loaded until it returns
 * true. Each time the user then scrolls to the end, more pages are loaded until another row matches.
 */
export function useClientFilter<Row>(
  list: PagedList<Row>,
  filter: () => ((row: Row) => boolean) | null,
  isEnough?: (rows: readonly Row[]) => boolean,
): PagedList<Row> {
  const rows = computed(() => {
    const isWanted = filter()
    return isWanted ? list.rows.filter(isWanted) : list.rows
  })

  /** With `isEnough`: pages are loaded at least until this many rows match. Later ones wait for the user to scroll. */
  const minRows = ref(1)
  const isShort = () => !isEnough || rows.value.length < minRows.value || !isEnough(rows.value)
  watch(
    () => filter() && list.state === 'more' && isShort(),
    (isPartial) => isPartial && list.loadMore(),
  )
  watch(
    () => rows.value.length,
    () => (minRows.value = 1), // `loadMore` has found another matching row, or the filter has changed
  )

  function loadMore() {
    minRows.value = rows.value.length + 1
    return list.loadMore()
  }

  const shown = withRows(list, rows)

  function refresh(all?: boolean) {
    const refreshing = shown.refresh(all)
    if (filter() && list.state === 'failed' && isShort()) void list.loadMore() // `refresh` doesn't retry the next page
    return refreshing
  }

  return reactive({ ...toRefs(shown), refresh, loadMore }) as PagedList<Row>
}
