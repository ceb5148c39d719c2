import { toast } from '@/core/ui/feedback'
import { config } from '@/env/config'
import { onAppShow } from '@/platform/app-lifecycle'
import { on } from '@/platform/events'
import { lazily } from '@/platform/import-retry'
import { relaunch } from '@/platform/pages'
import { awaited, untilQuiet } from '@/platform/network-idle'
import { isNative } from '@/platform/shell'
import { getStored } from '@/platform/storage'
import { onNetworkChange } from '@/platform/system'
import { landingFor, type RoutePath } from '@/routes'
import { useAppStore } from '@/store/app'
import { loadTenantContext } from '@/store/tenant-context'
import { useUserStore } from '@/store/user'
import { openPage } from '@/utils/router'
import { loadPage } from './load-page'

/** What the first page relies on: the remembered colours, and a session that is whole or none. */
export function prepareFirstPage(): void {
  useAppStore().applyCached()

  const user = useUserStore()
  on('fyw:auth:expired', user.clear)
  const hasRemains = (['roles', 'perms', 'userInfo'] as const).some((key) => getStored(key) !== '')
  if (!user.isLogin && hasRemains) user.clear()
}

/** All that goes on beside the first page. What nobody misses at once waits until that page is complete. */
export function launch(firstPageComplete: Promise<void>): void {
  void useAppStore().loadTheme()
  void refreshAccount()

  onNetworkChange(({ isConnected }) => {
    if (!isConnected) toast('网络已断开')
  })
  onAppShow(({ link = '', startsApp, referrerInfo }) => {
    void openPage(landingFor(link))
    if (startsApp && leadsBack(link)) reopenPaidOrder()
    const handedBack = referrerInfo?.extraData
    if (handedBack) void import('./face-verification-result').then((file) => file.takeFaceResult(handedBack))
    if (isNative) void firstPageComplete.then(checkUpdate) // a browser always has the latest version
  })
  on('fyw:page:likely', (route) => void untilQuiet().then(() => fetchPage(route)))
  void firstPageComplete
    .then(() => import('./after-first-page'))
    .then((file) => file.prepareNextPages())
    .catch(() => {}) // offline: next time
}

async function refreshAccount(): Promise<void> {
  const user = useUserStore()
  if (!user.isLogin || getStored('devToken')) return
  try {
    await user.fetchProfile()
    await loadTenantContext()
  } catch {
    // The request client has told the user, and has ended a session that is over.
  }
}

/** Whether a payment app may have opened the link: one of the app's own scheme, or WeChat's on iPhones. */
function leadsBack(link: string): boolean {
  return !/^https?:/i.test(link) || Boolean(config.wechatLink && link.startsWith(config.wechatLink))
}

/** The phone has closed the app meanwhile: the page of the order asks what became of its payment. */
function reopenPaidOrder(): void {
  setTimeout(() => {
    const charge = getStored('appPendingPayCharge') // by now it is back, if only the database had it
    if (charge && charge.orderId) void relaunch(`/pages-trade/order/detail?id=${charge.orderId}`)
  }, 300)
}

const loadUpdates = lazily(() => import('@/utils/app-update'))

async function checkUpdate(): Promise<void> {
  const updates = await loadUpdates().catch(() => null) // offline: next time
  await updates?.checkUpdate()
}

async function fetchPage(route: RoutePath): Promise<void> {
  await awaited(loadPage(route)).catch(() => {}) // whoever opens it asks again
}
