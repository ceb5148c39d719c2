import { computed, reactive, type Ref, ref, toRefs, watch } from 'vue'
import type { PagedList } from '@/core/data/use-paged-list'

/** The same list with some of its rows, or with all of them in another order. A refresh then needs all pages. */
export function withRows<Row>(list: PagedList<Row>, rows: Ref<readonly Row[]>): PagedList<Row> {
  const refresh = (all?: boolean) => list.refresh(all || (list.rows.length > 0 && rows.value !== list.rows))
  return reactive({ ...toRefs(list), rows, refresh }) as PagedList<Row>
}

/** The same list, but each refresh also updates the numbers or texts that the page shows beside the rows. */
export function alsoRefreshing<Row>(list: PagedList<Row>, renew: () => unknown): PagedList<Row> {
  function refresh(all?: boolean) {
    void renew()
    return list.refresh(all)
  }
  return reactive({ ...toRefs(list), refresh }) as PagedList<Row>
}

/**
 * Filters a list on the phone, where the back end has no such filter. `wanted` returns the test for a row, or null to
 * show all.
 *
 * Rows that pass may be on any page, so all pages are loaded. With `isEnough`, they load as the user scrolls: at first
 * until `isEnough` returns true, and then each time until there is a new row to see.
 */
export function useNarrowedList<Row>(
  list: PagedList<Row>,
  wanted: () => ((row: Row) => boolean) | null,
  isEnough?: (rows: readonly Row[]) => boolean,
): PagedList<Row> {
  const rows = computed(() => {
    const isWanted = wanted()
    return isWanted ? list.rows.filter(isWanted) : list.rows
  })

  /** Pages are loaded until this many rows have passed. The next one then waits for the user to scroll. */
  const least = ref(1)
  const isShort = () => !isEnough || rows.value.length < least.value || !isEnough(rows.value)
  watch(
    () => wanted() && list.state === 'more' && isShort(),
    (isPartial) => isPartial && list.loadMore(),
  )
  watch(
    () => rows.value.length,
    () => (least.value = 1), // there are new rows to see, or another filter
  )

  function loadMore() {
    least.value = rows.value.length + 1
    return list.loadMore()
  }

  const shown = withRows(list, rows)

  function refresh(all?: boolean) {
    const renewed = shown.refresh(all)
    if (wanted() && list.state === 'failed' && isShort()) void list.loadMore() // the next ones wait for it
    return renewed
  }

  return reactive({ ...toRefs(shown), refresh, loadMore }) as PagedList<Row>
}
