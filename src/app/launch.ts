import type { FaceVerificationReturn } from '@/app-events'
import { toast } from '@/core/ui'
import { onAppShow } from '@/platform/app-life'
import { emit, on } from '@/platform/events'
import { lazily } from '@/platform/lazy'
import { relaunch } from '@/platform/pages'
import { startedByScheme } from '@/platform/runtime'
import { isNative } from '@/platform/shell'
import { getStored, setStored } from '@/platform/storage'
import { onNetworkChange } from '@/platform/system'
import { landingFor, type RoutePath } from '@/routes'
import { useAppStore } from '@/store/app'
import { refreshOnboardingStatus } from '@/store/onboarding'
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
  void reopenPaidOrder()

  onNetworkChange(({ isConnected }) => {
    if (!isConnected) toast('网络已断开')
  })
  onAppShow(({ link = '', referrerInfo }) => {
    void openPage(landingFor(link))
    takeFaceResult(referrerInfo?.extraData)
    if (isNative) void firstPageComplete.then(checkUpdate) // a browser always has the latest version
  })
  on('fyw:page:likely', (route) => void firstPageComplete.then(() => fetchPage(route)))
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
    await refreshOnboardingStatus()
  } catch {
    // The request client has told the user, and has ended a session that is over.
  }
}

/** A payment in another app leads back to its order, whose page asks what became of it. */
async function reopenPaidOrder(): Promise<void> {
  if (!(await startedByScheme())) return
  const charge = getStored('appPendingPayCharge')
  if (charge && charge.orderId) setTimeout(() => relaunch(`/pages-trade/order/detail?id=${charge.orderId}`), 300)
}

/** The page that waits for a face verification takes its result from the event, or later from storage. */
function takeFaceResult(handedBack: object | string | undefined): void {
  const { partnerUserId, verifyResult, extra, ...answer } = parsed<FaceVerificationReturn>(handedBack) ?? {}
  const res = parsed<FaceVerificationReturn['res']>(answer.res)
  if (!res || !partnerUserId) return
  const result = { partnerUserId, verifyResult, extra, res }
  setStored('tpyFaceCallback', result)
  emit('tpy-face-callback', result)
}

/** Other apps hand over records or their JSON text. */
function parsed<T>(value: unknown): Partial<T> | undefined {
  if (typeof value !== 'string') return value as Partial<T>
  try {
    return JSON.parse(value)
  } catch {
    return undefined
  }
}

const loadUpdates = lazily(() => import('@/utils/app-update'))

async function checkUpdate(): Promise<void> {
  const updates = await loadUpdates().catch(() => null) // offline: next time
  await updates?.checkUpdate()
}

async function fetchPage(route: RoutePath): Promise<void> {
  await loadPage(route).catch(() => {}) // whoever opens it asks again
}
