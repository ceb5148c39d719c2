import { computed, onScopeDispose, reactive, ref, shallowRef } from 'vue'
import { resolveScanCode, type ScanResolution } from '@/api/warehouse-work'
import { createErrand } from '@/core/request/errand'
import { isBusy, isUnauthorized, type Refusal, refusalText, type RequestOptions } from '@/core/request/request'
import { activeCompanyCode, currentStoredUserId } from '@/core/session/current-user'
import { toast } from '@/core/ui/feedback'
import type { PlatformFailure } from '@/platform/failure'
import { onPageShow } from '@/platform/pages'
import { getStored, setStored } from '@/platform/storage'
import { onNetworkChange, systemInfo } from '@/platform/system'
import type { StoredValues } from '@/stored-keys'

type StoredScan = StoredValues['warehouse_scan_pending'][number]

/** The stored scans, as last read or written. The page may be open twice, so all its instances share them. */
const storedScans = shallowRef<readonly StoredScan[]>([])
/** The codes of scans that are being sent. */
const requestedCodes = reactive(new Set<string>())

function readScans(): StoredScan[] {
  const stored = getStored('warehouse_scan_pending')
  return Array.isArray(stored) ? stored : []
}

function writeScans(scans: StoredScan[]): void {
  setStored('warehouse_scan_pending', scans)
  storedScans.value = scans
}

/**
 * Whether the scan belongs to the current user and company. Scans from earlier versions name neither: they count, too.
 */
function isOwn({ userId, company }: StoredScan): boolean {
  return (!userId || userId === currentStoredUserId()) && (!company || company === activeCompanyCode())
}

const currentOwner = () => ({ userId: currentStoredUserId(), company: activeCompanyCode() })

function waitingOf(scans: readonly StoredScan[]): StoredScan[] {
  return scans.filter((scan) => isOwn(scan) && !requestedCodes.has(scan.code))
}

/** Stores a scan until it has been sent. Returns its key: the back end counts each key once. */
function storeScan(code: string, newKey = `scan-${createErrand().id}`): string {
  const scans = readScans()
  const former = scans.find((scan) => scan.code === code && isOwn(scan))
  const scan = { at: Date.now(), key: newKey, ...former, code, ...currentOwner() }
  writeScans(former ? scans.map((other) => (other === former ? scan : other)) : [...scans, scan])
  return scan.key
}

export interface Scan {
  code: string
  key: string
  found: ScanResolution
}

/** Whether the back end has refused the scan for good, not just because it was busy or the session had expired. */
function isSettled(error: unknown): boolean {
  const { code } = (error ?? {}) as Partial<Refusal>
  return code !== undefined && !isBusy(error) && !isUnauthorized(error)
}

/** Sends a scan. It stays stored until the back end has accepted or refused it, even if the app is closed meanwhile. */
export async function sendScan(
  code: string,
  deviceInfo: string,
  { key: newKey, ...options }: Pick<RequestOptions, 'showError'> & { key?: string } = {},
): Promise<Scan | null> {
  const key = storeScan(code, newKey)
  const removeScan = () => writeScans(readScans().filter((scan) => scan.key !== key))
  requestedCodes.add(code)
  try {
    const found = await resolveScanCode({ code, deviceInfo }, key, options)
    removeScan()
    return found && { code, key, found }
  } catch (error) {
    if (isSettled(error)) removeScan()
    throw error
  } finally {
    requestedCodes.delete(code)
  }
}

// ---- stored scans are sent when the page is shown, when the network returns, and when the user taps 重试

interface RefusedScan extends StoredScan {
  reason: string
}

const refused = ref<RefusedScan[]>([])
const isSending = ref(false)

async function sendWaiting(): Promise<{ sent: number; refusals: number; isComplete: boolean }> {
  const outcome = { sent: 0, refusals: 0, isComplete: true }
  for (const scan of waitingOf(readScans())) {
    // Skip a scan that is no longer waiting: its code may have been scanned again, or another user may have signed in.
    if (!waitingOf(readScans()).some(({ code }) => code === scan.code)) continue
    try {
      await sendScan(scan.code, `${systemInfo().platform} 离线补传`, { showError: false })
      outcome.sent++
    } catch (error) {
      if (isSettled(error)) {
        outcome.refusals++
        refused.value.push({ ...scan, ...currentOwner(), reason: refusalText(error, '操作失败') })
        continue
      }
      outcome.isComplete = false
      const { errMsg = 'timeout' } = error as Partial<PlatformFailure>
      // Without a network, stop: the other scans would fail, too. After a timeout, they may still get through.
      if (!/timeout/i.test(errMsg)) break
    }
  }
  return outcome
}

export function useScanQueue(onSent: () => void) {
  storedScans.value = readScans()
  const waiting = computed(() => waitingOf(storedScans.value))

  async function send(byHand = false) {
    if (isSending.value || !waiting.value.length) return
    isSending.value = true
    const { sent, refusals, isComplete } = await sendWaiting()
    isSending.value = false

    if (sent) onSent()
    if (!byHand) {
      if (sent) toast(`已自动补传 ${sent} 条`)
    } else if (!isComplete || waiting.value.length) toast('仍有未补传记录')
    else toast(refusals ? `${refusals} 条未被接受` : '已全部补传')
  }

  onPageShow(() => send())
  onScopeDispose(onNetworkChange(({ isConnected }) => isConnected && send()))

  return reactive({
    waiting,
    isSending,
    /** The stored scans that the back end has refused. They are shown until the user taps 知道了. */
    refused: computed(() => refused.value.filter(isOwn)),
    send,
    forgetRefused: () => (refused.value = []),
  })
}
