import { computed, reactive, toRefs, watch } from 'vue'
import type { PagedList } from '@/core/paged-list'

/**
 * The rows of a list for which `wanted` answers true, where the back end can't pick them out: so all pages are asked
 * for. While `wanted` is null it is the list itself.
 */
export function useNarrowedList<Row>(
  list: PagedList<Row>,
  wanted: () => ((row: Row) => boolean) | null,
): PagedList<Row> {
  watch(
    () => wanted() && list.state === 'more',
    (isPartial) => isPartial && list.loadMore(),
  )

  const rows = computed(() => {
    const isWanted = wanted()
    return isWanted ? list.rows.filter(isWanted) : list.rows
  })

  /** The places of the rows are those on screen. */
  function refresh(place = 0) {
    return list.refresh(list.rows.indexOf(rows.value[place]!))
  }

  return reactive({ ...toRefs(list), rows, refresh }) as PagedList<Row>
}
