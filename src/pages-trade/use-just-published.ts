import { type Ref, ref } from 'vue'
import type { Id } from '@/core/format/id'
import { toast } from '@/core/ui/feedback'
import { onPageReturn, usePageQuery } from '@/platform/pages'
import type { PageUrl } from '@/routes'
import { type PageParams, takePageParams } from '@/utils/router'

/**
 * For the list that a publish form leads to. Shows the form's message, and returns the id of the new entry, which the
 * list highlights for a moment. `follow` receives all parameters that the form or link has passed to the list.
 */
export function useJustPublished(list: PageUrl, follow?: (params: PageParams) => void): Ref<Id | undefined> {
  const newId = ref<Id>()

  function apply(params: PageParams) {
    newId.value = params.newId as Id | undefined
    if (params.hint) toast(String(params.hint), 1600)
    follow?.(params)
  }

  apply({ ...usePageQuery(), ...takePageParams(list) })
  onPageReturn(() => apply(takePageParams(list) ?? {}))
  return newId
}
