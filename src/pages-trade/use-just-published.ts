import { type Ref, ref } from 'vue'
import type { Id } from '@/core/id'
import { toast } from '@/core/ui'
import { onPageShow } from '@/platform/pages'
import type { PageUrl } from '@/routes'
import { takePageParams } from '@/utils/router'

/** For the list that a publish form leads to: says how it went, and names what is new, which stands out for a moment. */
export function useJustPublished(list: PageUrl): Ref<Id | undefined> {
  const newId = ref<Id>()
  onPageShow(() => {
    const { hint, newId: id } = takePageParams(list) ?? {}
    newId.value = id as Id | undefined
    if (hint) toast(String(hint), 1600)
  })
  return newId
}
