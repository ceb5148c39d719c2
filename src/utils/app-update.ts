import { fetchLatestVersion, type UpdateInfo } from '@/api/version'
import { hideLoading, loading, modal, toast } from '@/core/ui'
import { config } from '@/env/config'
import { download } from '@/platform/transfers'
import { installPackage, openUrl, restart, runtimeVersionCode } from '@/platform/runtime'
import { getStored, setStored } from '@/platform/storage'

const PROMPT_MEMORY_MS = 7 * 24 * 3_600_000
const ASK_AGAIN_MS = 1000

let running = false
const promptedThisRun = new Set<number>()

/**
 * Asks the back end for a newer version and offers it, each version once a run. Never rejects, and ends when the user
 * has answered: until then, nothing else is offered.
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
    if (update && !wasVersionPrompted(update.versionCode)) await offerUpdate(update)
  } catch (error) {
    console.warn('[appUpdate] 版本检查失败（静默跳过，下次启动重试）：', reasonOf(error))
  } finally {
    running = false
  }
}

/** The newer of the package installed last and the shell: a new installer may have overtaken the package. */
export async function resolveVersionCode(): Promise<number> {
  const native = await runtimeVersionCode().catch(() => 0)
  if (!(native > 0)) console.warn('[appUpdate] 读不到应用版本号，按 1 上报')
  const installed = getStored('appUpdate.installed')
  return Math.max(native || 1, (installed && installed.code) || 0)
}

function shouldCheckNow(versionCode: number): boolean {
  const checkedVersion = getStored('appUpdate.lastCheckedVersion')
  if (checkedVersion !== '' && checkedVersion !== versionCode) return true
  return Date.now() >= Number(getStored('appUpdate.lastCheck'))
}

function wasVersionPrompted(versionCode = 0): boolean {
  if (promptedThisRun.has(versionCode)) return true
  const prompted = getStored('appUpdate.prompted')
  return prompted !== '' && (prompted[versionCode] ?? 0) > Date.now()
}

function markVersionPrompted(versionCode?: number): void {
  if (!versionCode) return
  promptedThisRun.add(versionCode)
  const now = Date.now()
  const recent = Object.entries(getStored('appUpdate.prompted') || {}).filter(([, at]) => now - at <= PROMPT_MEMORY_MS)
  setStored('appUpdate.prompted', { ...Object.fromEntries(recent), [versionCode]: now })
}

async function offerUpdate(update: UpdateInfo): Promise<void> {
  if (update.updateMode === 'wgt' && installPackage) await promptHotUpdate(update, installPackage)
  else if (update.updateMode === 'wgt' || update.updateMode === 'full') await promptFullUpdate(update)
}

type Install = NonNullable<typeof installPackage>

async function promptHotUpdate(update: UpdateInfo, install: Install): Promise<void> {
  markVersionPrompted(update.versionCode)
  const answer = await ask(update, update.changelog || `最新版本 ${update.versionName ?? ''}，正在为你更新`)
  if (answer !== 'later') await applyHotUpdate(update, install)
}

async function promptFullUpdate(update: UpdateInfo): Promise<void> {
  markVersionPrompted(update.versionCode)
  const changelog = update.changelog ? `${update.changelog}\n` : ''
  const content = `请更新到最新版本 ${update.versionName ?? ''}\n${changelog}更新后将重新打开页面`
  const answer = await ask(update, content)
  if (answer === 'later') return
  if (answer === 'unasked' || !(await openInSystem(update.downloadUrl))) {
    toast('有新版本可用，请前往下载页更新', 3000)
  }
}

/** Web addresses only: another scheme could start anything on the phone. */
function openInSystem(address = ''): Promise<boolean> {
  if (!/^https?:\/\//i.test(address)) return Promise.resolve(false)
  return openUrl(address).then(
    () => true,
    () => false,
  )
}

/** A forced update has no way round it, and asks again when another page has covered its question. */
async function ask(update: UpdateInfo, content: string): Promise<'now' | 'later' | 'unasked'> {
  let unasked = false
  const { confirm } = await modal({
    waits: true,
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

async function applyHotUpdate(update: UpdateInfo, install: Install): Promise<void> {
  let step = '下载'
  loading('正在下载更新')
  try {
    const file = await downloadPackage(update.wgtUrl)
    step = '安装'
    await install(file)
  } catch (error) {
    hideLoading()
    console.warn(`[appUpdate] wgt ${step}失败，转浏览器兜底：`, reasonOf(error))
    return promptFullUpdate(update)
  }

  setStored('appUpdate.installed', { code: update.versionCode, name: update.versionName })
  hideLoading()
  try {
    restart()
  } catch (error) {
    console.warn('[appUpdate] 重启失败（wgt 已安装，下次启动生效）：', reasonOf(error))
    toast('更新完成，请手动重启应用', 3000)
  }
}

async function downloadPackage(url = ''): Promise<string> {
  if (!isTrustedPackage(url)) throw new Error('下载地址不受信任')
  const { statusCode, tempFilePath } = await download({
    url,
    onProgress: (percent) => {
      if (percent % 25 === 0) console.log(`[appUpdate] wgt 下载进度 ${percent}%`)
    },
  })
  if (statusCode !== 200 || !tempFilePath) throw new Error(`下载失败 HTTP ${statusCode}`)
  return tempFilePath
}

/** A package replaces the app's code: only https, and only the hosts of the settings. */
export function isTrustedPackage(url: string): boolean {
  try {
    const { protocol, host } = new URL(url)
    return protocol === 'https:' && config.updateHosts.includes(host)
  } catch {
    return false
  }
}

function reasonOf(error: unknown): string {
  const { errMsg, msg, message } = error as { errMsg?: string; msg?: string; message?: string }
  return errMsg ?? msg ?? message ?? String(error)
}
