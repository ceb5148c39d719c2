import { resolveScanByCode, resolveScanByToken } from '@/api/scan'
import { leaveAfter } from '@/core/form/submit'
import { markTopPage } from '@/core/page/top-page'
import { failureOf, isUnauthorized } from '@/core/request/request'
import { hideLoading, loading, toast } from '@/core/ui/feedback'
import { canScan, scan } from '@/platform/scanner'
import { setStored } from '@/platform/storage'
import { linkFrom } from '@/routes'
import { openPage } from './router'
import { acceptsScanType, parseScanPayload, scanFallbackPage, type ScanPayload, scanTypePage } from './scan-payload'

type TextHandler = (text: string) => void

const TRACE_TYPES = ['quality.test', 'quality.receipt', 'quality.trace']

/** Messages for errors of the scanner. The first match counts; '' shows nothing. */
const SCANNER_ERRORS: readonly (readonly [words: RegExp, message: string])[] = [
  [/cancel|取消/i, ''],
  [/auth|deny|permission|权限|未授权/i, '未获得相机权限，请到系统设置里开启'],
  [/not\s*support|unsupported|模块|barcode|not\s*install/i, '当前应用缺少扫码能力，请升级到最新版本'],
  [/(?:)/, '扫码失败，请重试'],
]

/** Scans a code and returns its text. '' if the user has cancelled or seen an error. */
export async function scanQrCode(): Promise<string> {
  if (!canScan()) {
    toast('当前环境不支持扫码，请用手机打开')
    return ''
  }
  try {
    const text = (await scan()).trim()
    if (!text) toast('没识别到二维码内容')
    return text
  } catch (error) {
    const { errMsg = '' } = error as { errMsg?: string }
    const message = SCANNER_ERRORS.find(([words]) => words.test(errMsg))?.[1]
    if (message) toast(message)
    return ''
  }
}

/** Scans a code and opens the page that it leads to. For the options see `routeScannedCode`. */
export async function scanAndRoute(options: { accept?: readonly string[]; onOther?: TextHandler } = {}): Promise<void> {
  const text = await scanQrCode()
  if (text) await routeScannedCode(text, options.accept, options.onOther)
}

/**
 * Opens the page for a scanned text. `accept` lists the wanted types, "warehouse.*" for a whole group. For other types,
 * the user sees a message. `onOther` is called for a text that has no page, or that the back end refuses.
 */
export async function routeScannedCode(
  text: string,
  accept?: readonly string[] | null,
  onOther?: TextHandler | null,
): Promise<void> {
  const isHere = markTopPage()
  const payload = parseScanPayload(text)
  const fallBack = (message: string) => scanFallback(message, text, payload?.type, onOther)

  if (!payload) return fallBack('未识别该码')
  if (!acceptsScanType(payload.type, accept)) return toast('这不是当前页面需要的二维码，请确认后重试')

  try {
    const target = await resolveScan(payload)
    if (!isHere()) return
    const page = target?.route ? linkFrom(target.route) : scanTypePage(target?.type, target?.code)
    if (page) return openPage(page)
    fallBack(payload.token ? '未识别该码' : '未找到该码对应的记录')
  } catch (error) {
    const message = refusalOf(error, payload.raw)
    if (message) fallBack(message)
  }
}

export function routeAnyScannedCode(text: string): Promise<void> {
  return routeScannedCode(text)
}

/**
 * Scans a code to fill in a field, without opening a page. Text in an unknown format is taken as it is. A link to
 * something else goes to `onForeign`.
 */
export async function scanForCode(
  onCode: TextHandler,
  { accept = TRACE_TYPES, onForeign }: { accept?: readonly string[]; onForeign?: TextHandler } = {},
): Promise<void> {
  const text = await scanQrCode()
  if (!text) return

  const payload = parseScanPayload(text)
  if (!payload) return onCode(text)
  const accepted = acceptsScanType(payload.type, accept)
  if (payload.token === null) return onCode(accepted ? payload.code : text)
  if (!accepted) return onForeign ? onForeign(text) : toast('这不是检测/溯源二维码，请到对应入口扫码')

  try {
    const target = await resolveScan(payload)
    const code = target?.code || target?.objectNo
    if (code) onCode(code)
    else toast('没识别到二维码内容')
  } catch (error) {
    refusalOf(error, payload.raw)
  }
}

async function resolveScan({ type, token, code }: ScanPayload) {
  loading('识别中')
  try {
    return await (token === null ? resolveScanByCode(type, code) : resolveScanByToken(type, token))
  } finally {
    hideLoading()
  }
}

function scanFallback(message: string, text: string, type?: string, onOther?: TextHandler | null): void {
  if (onOther) return onOther(text)
  toast(message)
  const page = type && scanFallbackPage(type)
  if (page) void leaveAfter(800, () => openPage(page, { raw: text.trim() }))
}

/**
 * The reason why the back end has refused the code. '' for any other failure: the user has seen a message about that.
 * If the user has to sign in first, the code is stored, and the home tab opens it afterwards.
 */
function refusalOf(error: unknown, raw: string): string {
  if (isUnauthorized(error)) {
    setStored('pendingScanRaw', raw)
    return ''
  }
  const { isRefusal, reason } = failureOf(error)
  if (!reason) toast('网络异常，请重试')
  return isRefusal ? reason : ''
}
