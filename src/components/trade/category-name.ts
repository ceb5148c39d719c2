import { computed, type Ref, watch } from 'vue'
import type { Id } from '@/core/format/id'
import { useRecord } from '@/core/data/use-record'
import { loadCategoryTree } from '@/store/category-tree'

/** What the chip of a filter says: '' without one. A category whose name did not come can be removed, too. */
export function useCategoryName(id: () => Id): Readonly<Ref<string>> {
  const tree = useRecord(loadCategoryTree)
  watch(id, (chosen) => chosen && tree.load(), { immediate: true })
  return computed(() => (id() ? (tree.value?.find(id())?.name ?? '所选类目') : ''))
}
