import { replace } from '@/platform/pages'
import { type PageUrl, pathOf } from '@/routes'
import { type PageParams, previousPagePath, redirectPage, stashPageParams } from '@/utils/router'

/**
 * Goes to the list in which something new stands. It begins anew, also when the form lay over it: whatever tab or words
 * it was left with, the new one is there. The list takes the parameters with `takePageParams`.
 */
export async function openListAnew(list: PageUrl, params?: PageParams): Promise<void> {
  stashPageParams(pathOf(list), params)
  await (previousPagePath() === pathOf(list) ? replace(list, 2).catch(() => {}) : redirectPage(list))
}
