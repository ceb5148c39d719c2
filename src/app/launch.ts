import { toast } from '@/core/ui/feedback'
import { config } from '@/env/config'
import { onAppShow } from '@/platform/app-lifecycle'
import { on } from '@/platform/events'
import { withImportRetry } from '@/platform/import-retry'
import { trackLoading, untilIdle } from '@/platform/network-idle'
import { relaunch } from '@/platform/pages'
import { isNative } from '@/platform/shell'
import { getStored } from '@/platform/storage'
import { onNetworkChange } from '@/platform/system'
import { landingFor, type RoutePath } from '@/routes'
import { useAppStore } from '@/store/app'
import { loadTenantContext } from '@/store/tenant-context'
import { useUserStore } from '@/store/user'
import { openPage } from '@/utils/router'
import { loadPage } from './load-page'

/**
 * Prepares what the first page needs: applies the stored theme, and removes what is left of a session whose token is
 * missing.
 */
export function prepareFirstPage(): void {
  useAppStore().applyCached()

  const user = useUserStore()
  on('fyw:auth:expired', user.clear)
  const hasRemains = (['roles', 'perms', 'userInfo'] as const).some((key) => getStored(key) !== '')
  if (!user.isLogin && hasRemains) user.clear()
}

/** Starts the app's background work while the first page loads. What is not urgent waits for `firstPageComplete`. */
export function launch(firstPageComplete: Promise<void>): void {
  void useAppStore().loadTheme()
  void refreshAccount()

  onNetworkChange(({ isConnected }) => {
    if (!isConnected) toast('网络已断开')
  })
  onAppShow(({ link = '', startsApp, referrerInfo }) => {
    void openPage(landingFor(link))
    if (startsApp && isFromPaymentApp(link)) reopenPaidOrder()
    const returned = referrerInfo?.extraData
    if (returned) void import('./face-verification-result').then((file) => file.handleFaceResult(returned))
    if (isNative) void firstPageComplete.then(checkUpdate) // a browser always has the latest version
  })
  on('fyw:page:likely', (route) => void untilIdle().then(() => fetchPage(route)))
  void firstPageComplete
    .then(() => import('./after-first-page'))
    .then((file) => file.prepareNextPages())
    .catch(() => {}) // offline: tried again at the next start
}

async function refreshAccount(): Promise<void> {
  const user = useUserStore()
  if (!user.isLogin || getStored('devToken')) return
  try {
    await user.fetchProfile()
    await loadTenantContext()
  } catch {
    // The request client has shown a message, and has ended the session if it has expired.
  }
}

/**
 * Whether this link may come from a payment app that sends the user back. Payment apps open our app by its own URL
 * scheme. Only WeChat on iPhones uses a web address.
 */
function isFromPaymentApp(link: string): boolean {
  return !/^https?:/i.test(link) || Boolean(config.wechatLink && link.startsWith(config.wechatLink))
}

/**
 * Opens the order that the user was paying for in another app, since the phone may have closed this one meanwhile. The
 * order's page finds out whether it is paid.
 */
function reopenPaidOrder(): void {
  setTimeout(() => {
    const charge = getStored('appPendingPayCharge') // read late: `restoreBackup` may have to restore it first
    if (charge && charge.orderId) void relaunch(`/pages-trade/order/detail?id=${charge.orderId}`)
  }, 300)
}

const loadUpdates = withImportRetry(() => import('@/utils/app-update'))

async function checkUpdate(): Promise<void> {
  const updates = await loadUpdates().catch(() => null) // offline: tried again when the app is next shown
  await updates?.checkUpdate()
}

async function fetchPage(route: RoutePath): Promise<void> {
  await trackLoading(loadPage(route)).catch(() => {}) // if this fails, opening the page tries again
}
