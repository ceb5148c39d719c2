import { fetchLatestVersion, type UpdateInfo } from '@/api/version'
import { parseWebUrl } from '@/core/format/safe-urls'
import { hideLoading, loading, modal, toast } from '@/core/ui/feedback'
import { config } from '@/env/config'
import {
  downloadPackage,
  hasFailed,
  installPackage,
  restart,
  runningVersion,
  type SignedPackage,
} from '@/platform/app-package'
import { request } from '@/platform/http'
import { openUrl } from '@/platform/open-url'
import { getStored, setStored } from '@/platform/storage'

const PROMPT_MEMORY_MS = 7 * 24 * 3_600_000
const ASK_AGAIN_MS = 1000

let running = false
const promptedThisRun = new Set<number>()

/**
 * Checks for a newer version and offers it, once per version until the app restarts. Does nothing while an earlier call
 * is still running. Never rejects.
 */
export async function checkUpdate(): Promise<void> {
  if (running) return console.warn('[appUpdate] ⛔ 上一次检查还没结束（running=true）→ 本次跳过')
  running = true
  try {
    const versionCode = await resolveVersionCode()
    if (!shouldCheckNow(versionCode)) {
      return console.warn('[appUpdate] ⛔ 被节流拦下 → 本次不检查。想立即检查请清掉 storage 的 appUpdate.lastCheck')
    }

    const update = await fetchLatestVersion(versionCode)
    console.log('[appUpdate] 接口返回 =', JSON.stringify(update))
    setStored('appUpdate.lastCheck', Date.now())
    setStored('appUpdate.lastCheckedVersion', versionCode)
    if (update && !wasVersionPrompted(update.versionCode ?? 0)) await offerUpdate(update, versionCode)
  } catch (error) {
    console.warn('[appUpdate] 版本检查失败（静默跳过，下次启动重试）：', reasonOf(error))
  } finally {
    running = false
  }
}

async function resolveVersionCode(): Promise<number> {
  const version = await runningVersion().catch(() => 0)
  if (version > 0) return version
  console.warn('[appUpdate] 读不到应用版本号，按 1 上报')
  return 1
}

/**
 * Whether to check for updates now. False if the phone's clock was set back, so that the last check seems to lie in the
 * future. After an update, the app always checks.
 */
function shouldCheckNow(versionCode: number): boolean {
  const checkedVersion = getStored('appUpdate.lastCheckedVersion')
  if (checkedVersion !== '' && checkedVersion !== versionCode) return true
  return Date.now() >= Number(getStored('appUpdate.lastCheck'))
}

/**
 * Whether the version was already offered since the app started. Also true if the phone's clock was set back, so that
 * the last offer seems to lie in the future.
 */
function wasVersionPrompted(versionCode: number): boolean {
  if (promptedThisRun.has(versionCode)) return true
  const prompted = getStored('appUpdate.prompted')
  return prompted !== '' && (prompted[versionCode] ?? 0) > Date.now()
}

function markVersionPrompted(versionCode: number | null | undefined): void {
  if (!versionCode) return
  promptedThisRun.add(versionCode)
  const now = Date.now()
  const recent = Object.entries(getStored('appUpdate.prompted') || {}).filter(([, at]) => now - at <= PROMPT_MEMORY_MS)
  setStored('appUpdate.prompted', { ...Object.fromEntries(recent), [versionCode]: now })
}

async function offerUpdate(update: UpdateInfo, currentVersion: number): Promise<void> {
  const { updateMode, versionCode } = update
  // An older package would bring back old bugs.
  if (updateMode === 'wgt' && versionCode && versionCode <= currentVersion) return
  const hotUpdate = updateMode === 'wgt' && (await findPackage(update))
  if (hotUpdate) await promptHotUpdate(update, hotUpdate)
  else if (updateMode === 'wgt' || updateMode === 'full') await promptFullUpdate(update)
}

/** The package and its signature. undefined if it can't be installed, so that the installer is offered at once. */
async function findPackage({ versionCode, wgtUrl }: UpdateInfo): Promise<SignedPackage | undefined> {
  const url = packageAddress(wgtUrl ?? '')
  if (!versionCode || !url || (await hasFailed(versionCode))) return undefined
  const answer = await request({ url: signatureAddress(url), method: 'GET' }).catch(() => null)
  const signature = String(answer?.data).replace(/\s/g, '')
  // Some servers send a web page if a file is missing.
  const isSigned = answer?.statusCode === 200 && /^[\w+/]+=*$/.test(signature)
  return isSigned ? { version: versionCode, url, signature } : undefined
}

async function promptHotUpdate(update: UpdateInfo, hotUpdate: SignedPackage): Promise<void> {
  markVersionPrompted(update.versionCode)
  const answer = await ask(update, update.changelog || `最新版本 ${update.versionName ?? ''}，正在为你更新`)
  if (answer !== 'later') await applyHotUpdate(update, hotUpdate)
}

async function promptFullUpdate(update: UpdateInfo): Promise<void> {
  markVersionPrompted(update.versionCode)
  const changelog = update.changelog ? `${update.changelog}\n` : ''
  const content = `请更新到最新版本 ${update.versionName ?? ''}\n${changelog}更新后将重新打开页面`
  const answer = await ask(update, content)
  if (answer === 'later') return
  if (answer === 'unasked' || !(await openInSystem(update.downloadUrl ?? ''))) {
    toast('有新版本可用，请前往下载页更新', 3000)
  }
}

/** Opens a web page in the browser. Resolves to false for other addresses: they could start anything on the phone. */
function openInSystem(address: string): Promise<boolean> {
  if (!/^https?:\/\//i.test(address)) return Promise.resolve(false)
  return openUrl(address).then(
    () => true,
    () => false,
  )
}

/**
 * Asks whether to update now. A forced update can't be refused: if the question is closed without an answer, it is
 * asked again.
 */
async function ask(update: UpdateInfo, content: string): Promise<'now' | 'later' | 'unasked'> {
  let unasked = false
  const { confirm } = await modal({
    queued: true,
    title: '发现新版本',
    content,
    confirmText: '立即更新',
    cancelText: '稍后再说',
    showCancel: !update.force,
    maskClosable: !update.force,
    fail: () => (unasked = true),
  })
  if (unasked) return 'unasked'
  if (confirm) return 'now'
  if (!update.force) return 'later'
  await new Promise((resolve) => setTimeout(resolve, ASK_AGAIN_MS))
  return ask(update, content)
}

async function applyHotUpdate(update: UpdateInfo, hotUpdate: SignedPackage): Promise<void> {
  let step = '下载'
  loading('正在下载更新')
  try {
    await downloadPackage(hotUpdate, (percent) => {
      if (percent % 25 === 0) console.log(`[appUpdate] wgt 下载进度 ${percent}%`)
    })
    step = '安装'
    await installPackage(hotUpdate.version)
  } catch (error) {
    hideLoading()
    console.warn(`[appUpdate] wgt ${step}失败，转浏览器兜底：`, reasonOf(error))
    return promptFullUpdate(update)
  }

  hideLoading()
  try {
    await restart()
  } catch (error) {
    console.warn('[appUpdate] 重启失败（wgt 已安装，下次启动生效）：', reasonOf(error))
    toast('更新完成，请手动重启应用', 3000)
  }
}

/**
 * The address of a package, if it uses https and a host from the settings, since a package replaces the app's code.
 * Chinese characters are encoded: they would crash the app on older iPhones.
 */
function packageAddress(text: string): string | undefined {
  const address = parseWebUrl(text)
  return address?.protocol === 'https:' && config.updateHosts.includes(address.host) ? address.href : undefined
}

/** The signature is next to the package: "205.wgt?v=1" has "205.wgt.sig?v=1". */
function signatureAddress(url: string): string {
  return url.replace(/[?#]|$/, '.sig$&')
}

function reasonOf(error: unknown): string {
  const { errMsg, msg, message } = error as { errMsg?: string; msg?: string; message?: string }
  return errMsg ?? msg ?? message ?? String(error)
}
