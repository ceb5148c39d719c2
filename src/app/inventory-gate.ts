import { currentPagePath, markTopPage } from '@/core/page/top-page'
import { isLoggedIn } from '@/core/session/current-user'
import { recheckOnboardingPending } from '@/core/session/onboarding-status'
import { toast } from '@/core/ui/feedback'
import { relaunch } from '@/platform/pages'
import { HOME_PAGE_PATH, type PageUrl } from '@/routes'
import { loadVisibleRoutes } from '@/store/visible-routes'

const INVENTORY: PageUrl = '/pages-inventory/index/index'

/**
 * Opens the home tab if the user is on an inventory page, but has no access to the stock book (进销存). Without an
 * answer from the back end, the page stays open.
 */
export async function leaveClosedInventory(): Promise<void> {
  if (!currentPagePath().startsWith('/pages-inventory/') || !isLoggedIn()) return
  const isHere = markTopPage()
  await recheckOnboardingPending()
  const routes = await loadVisibleRoutes()
  if (!routes || routes.has(INVENTORY) || !isHere()) return
  toast('进销存仅对入驻商户开放')
  await relaunch(HOME_PAGE_PATH)
}
