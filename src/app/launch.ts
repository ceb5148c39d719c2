import type { FaceVerificationReturn } from '@/app-events'
import { secureOldDrafts } from '@/core/local-drafts'
import { isGuest } from '@/core/session'
import { loadSmsPolicy } from '@/core/sms-policy'
import { toast } from '@/core/ui'
import { config } from '@/env/config'
import { onAppShow } from '@/platform/app-life'
import { emit, on } from '@/platform/events'
import { lazily } from '@/platform/lazy'
import { relaunch } from '@/platform/pages'
import { startedByScheme } from '@/platform/runtime'
import { isNative } from '@/platform/shell'
import { getStored, setStored } from '@/platform/storage'
import { loadFont, onNetworkChange } from '@/platform/system'
import { landingFor, LOGIN_PAGE_PATH, type RoutePath, TAB_PAGE_PATHS } from '@/routes'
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
  void firstPageComplete.then(() => {
    loadFonts()
    void loadSmsPolicy()
    void secureOldDrafts()
    void fetchNextPages()
  })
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

/** One after the other, so that a tap on any of them soon finds its page at hand. */
async function fetchNextPages(): Promise<void> {
  const paths = isGuest() ? [...TAB_PAGE_PATHS, LOGIN_PAGE_PATH] : TAB_PAGE_PATHS
  for (const path of paths) await fetchPage(path.slice(1) as RoutePath)
}

async function fetchPage(route: RoutePath): Promise<void> {
  await loadPage(route).catch(() => {}) // whoever opens it asks again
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
