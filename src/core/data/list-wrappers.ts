import { computed, reactive, type Ref, ref, toRefs, watch } from 'vue'
import type { PagedList } from '@/core/data/use-paged-list'

/** The same list with some of its rows, or with all of them in another order. A refresh then needs all pages. */
export function withRows<Row>(list: PagedList<Row>, rows: Ref<readonly Row[]>): PagedList<Row> {
  const refresh = (all?: boolean) => list.refresh(all || (list.rows.length > 0 && rows.value !== list.rows))
  return reactive({ ...toRefs(list), rows, refresh }) as PagedList<Row>
}

/** The same list, with what is told beside its rows: that comes anew whenever they do. */
export function alsoRefreshing<Row>(list: PagedList<Row>, renew: () => unknown): PagedList<Row> {
  function refresh(all?: boolean) {
    void renew()
    return list.refresh(all)
  }
  return reactive({ ...toRefs(list), refresh }) as PagedList<Row>
}

/**
 * The rows of a list for which `wanted` answers true, where the back end can't pick them out: so all pages are asked
 * for. While `wanted` is null it is the list itself. With `isEnough` the pages come as usual, but each time until there
 * is something new to see, and at first until that answers true.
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

  /** So many rows are to be there before the next page waits for the user. */
  const least = ref(1)
  const isShort = () => !isEnough || rows.value.length < least.value || !isEnough(rows.value)
  watch(
    () => wanted() && list.state === 'more' && isShort(),
    (isPartial) => isPartial && list.loadMore(),
  )
  watch(
    () => rows.value.length,
    () => (least.value = 1), // something new has come, or others are wanted
  )

  function loadMore() {
    least.value = rows.value.length + 1
    return list.loadMore()
  }

  const shown = withRows(list, rows)

  function refresh(all?: boolean) {
    const renewed = shown.refresh(all)
    if (wanted() && list.state === 'failed' && isShort()) void list.loadMore() // a page that the others wait for
    return renewed
  }

  return reactive({ ...toRefs(shown), refresh, loadMore }) as PagedList<Row>
}
