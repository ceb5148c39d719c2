import { computed, type Ref, watch } from 'vue'
import { useRecord } from '@/core/data/use-record'
import type { Id } from '@/core/format/id'
import { loadCategoryTree } from '@/store/category-tree'

/**
 * The name of the chosen category, for a filter chip; '' if none is chosen. 所选类目 replaces a name that has not
 * loaded: without a chip, the user could not remove the filter.
 */
export function useCategoryName(id: () => Id): Readonly<Ref<string>> {
  const tree = useRecord(loadCategoryTree)
  watch(id, (chosen) => chosen && tree.load(), { immediate: true })
  return computed(() => (id() ? (tree.value?.find(id())?.name ?? '所选类目') : ''))
}
