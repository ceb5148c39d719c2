import { computed, reactive, ref, toRefs, watch } from 'vue'
import type { PagedList } from '@/core/paged-list'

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

  function loadMore() {
    least.value = rows.value.length + 1
    return list.loadMore()
  }

  /** The places of the rows are those on screen. */
  function refresh(place = 0) {
    return list.refresh(list.rows.indexOf(rows.value[place]!))
  }

  return reactive({ ...toRefs(list), rows, refresh, loadMore }) as PagedList<Row>
}
