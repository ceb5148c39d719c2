import { computed, reactive, ref, type Ref, watch } from 'vue'
import { listStockDocs } from '@/api/stock-docs'
import { useFilteredList } from '@/core/filtered-list'
import { useNarrowedList } from '@/core/narrowed-list'
import { type OwnStockDocType, STOCK_DOC_TABS, type StockDocTab } from '@/domain/warehouse-const'

/** The documents of one type, by their state; `no` finds them by their number. */
export function useStockDocs(first: OwnStockDocType, no: Ref<string> = ref('')) {
  const type = ref(first)
  const tab = ref<StockDocTab['key']>('all')
  watch(type, () => (tab.value = 'all'), { flush: 'sync' })

  const tabs = computed(() => STOCK_DOC_TABS[type.value])
  const statuses = computed(() => tabs.value.find(({ key }) => key === tab.value)!.statuses)
  /** The back end picks out a single one. */
  const status = computed(() => (statuses.value.length === 1 ? statuses.value[0]! : null))

  const found = useFilteredList(
    reactive({ type, status, no }),
    (query) => listStockDocs({ type: type.value, ...query }),
    { pageSize: 20 },
  )
  const list = useNarrowedList(
    found,
    () => (statuses.value.length > 1 ? (doc) => statuses.value.includes(Number(doc.status)) : null),
    (rows) => rows.length > 0,
  )

  return { type, tab, tabs, list }
}
