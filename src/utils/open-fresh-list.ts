import { replace } from '@/platform/pages'
import { type PageUrl, pathOf } from '@/routes'
import { type PageParams, previousPagePath, redirectPage, stashPageParams } from './router'

/**
 * Opens a list after something new was added to it. If the list is right below the form, it is replaced: a tab or
 * search that the user had left there might hide the new entry. The list takes `params` with `takePageParams`.
 */
export async function openFreshList(list: PageUrl, params?: PageParams): Promise<void> {
  stashPageParams(pathOf(list), params)
  await (previousPagePath() === pathOf(list) ? replace(list, 2).catch(() => {}) : redirectPage(list))
}
