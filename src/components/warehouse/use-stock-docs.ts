import { computed, reactive, ref, type Ref, watch } from 'vue'
import { latestFirst, listStockDocs } from '@/api/stock-docs'
import { useFilteredList } from '@/core/data/use-filtered-list'
import { type OwnStockDocType, STOCK_DOC_TABS, type StockDocTab } from '@/domain/warehouse-const'

/** The stock documents of one type, with tabs for their statuses. `no` searches for a document number. */
export function useStockDocs(first: OwnStockDocType, no: Ref<string> = ref('')) {
  const type = ref(first)
  const tab = ref<StockDocTab['key']>('all')
  watch(type, () => (tab.value = 'all'), { flush: 'sync' })

  const tabs = computed(() => STOCK_DOC_TABS[type.value])
  const statuses = computed(() => tabs.value.find(({ key }) => key === tab.value)!.statuses)

  const list = useFilteredList(
    reactive({ type, statuses, no }),
    async ({ statuses = [], ...query }) => {
      const filter = { ...query, type: type.value }
      if (statuses.length < 2) return listStockDocs({ ...filter, status: statuses[0] })

      // The back end can only filter by one status. For several, a page combines one page of each.
      const pages = await Promise.all(statuses.map((status) => listStockDocs({ ...filter, status })))
      const { page, pageSize } = query
      return {
        rows: pages.flatMap(({ rows }) => rows).sort(latestFirst),
        hasMore: pages.some(({ rows, total }) =>
          total === undefined ? rows.length === pageSize : total > page * pageSize,
        ),
      }
    },
    { pageSize: 20 },
  )

  return { type, tab, tabs, list }
}
