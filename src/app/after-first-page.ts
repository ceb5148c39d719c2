import { loadSmsPolicy } from '@/core/form/sms-policy'
import { isGuest } from '@/core/session/current-user'
import { config } from '@/env/config'
import { onAppShow } from '@/platform/app-lifecycle'
import { untilIdle } from '@/platform/network-idle'
import { loadFont } from '@/platform/system'
import { LOGIN_PAGE_PATH, type RoutePath, TAB_PAGE_PATHS } from '@/routes'
import { ownCompanies } from '@/store/own-companies'
import { secureOldDrafts } from '@/store/tillpay-drafts'
import { leaveClosedInventory } from './inventory-gate'
import { loadPage } from './load-page'
import { refreshStaleAccount } from './stale-account'

/** Starts what can wait until the first page is complete and the network is free. */
export function prepareNextPages(): void {
  keepScale()
  loadFonts()
  void loadSmsPolicy()
  void ownCompanies.load().catch(() => {}) // if this fails, the page that shows them tries again
  void secureOldDrafts()
  void fetchNextPages()
  onAppShow(async () => {
    await refreshStaleAccount().catch(() => {}) // tried again when the app is next shown
    await leaveClosedInventory()
  })
}

/** Stops iPhones from zooming in on fields with small text, since they don't zoom out again. */
function keepScale(): void {
  const isIPhone = CSS.supports('-webkit-touch-callout', 'none')
  if (isIPhone) document.querySelector<HTMLMetaElement>('meta[name="viewport"]')!.content += ', maximum-scale=1'
}

/**
 * Preloads the tab pages, and the login page for guests. One at a time, so that a page that the user opens does not
 * have to wait for all of them.
 */
async function fetchNextPages(): Promise<void> {
  const paths = isGuest() ? [...TAB_PAGE_PATHS, LOGIN_PAGE_PATH] : TAB_PAGE_PATHS
  for (const path of paths) {
    await untilIdle()
    await loadPage(path.slice(1) as RoutePath).catch(() => {}) // if this fails, opening the page tries again
  }
}

const APP_FONTS = [
  { weight: '400', file: 'SourceHanSansSC-Regular.subset.woff2' },
  { weight: '500', file: 'SourceHanSansSC-Medium.subset.woff2' },
  { weight: '700', file: 'SourceHanSansSC-Bold.subset.woff2' },
]

function loadFonts(): void {
  if (!config.ossBase) return
  for (const { weight, file } of APP_FONTS) {
    loadFont({ family: 'Source Han Sans SC', weight, source: `url("${config.ossBase}/public/fonts/${file}")` })
  }
}
