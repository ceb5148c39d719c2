import { computed, onScopeDispose, reactive, ref, shallowRef } from 'vue'
import { resolveScanCode, type ScanResolution } from '@/api/warehouse-work'
import { createErrand } from '@/core/request/errand'
import { isBusy, isUnauthorized, type Refusal, refusalText, type RequestOptions } from '@/core/request/request'
import { currentStoredCompany, currentStoredUserId } from '@/core/session/session'
import { toast } from '@/core/ui/feedback'
import type { PlatformFailure } from '@/platform/failure'
import { onPageShow } from '@/platform/pages'
import { getStored, setStored } from '@/platform/storage'
import { onNetworkChange, systemInfo } from '@/platform/system'
import type { StoredValues } from '@/stored-keys'

type KeptScan = StoredValues['warehouse_scan_pending'][number]

/** What lies in storage, as last read or written: the page may stand in the stack twice. */
const kept = shallowRef<readonly KeptScan[]>([])
/** Codes of which an answer is awaited. */
const asked = reactive(new Set<string>())

function readKept(): KeptScan[] {
  const stored = getStored('warehouse_scan_pending')
  return Array.isArray(stored) ? stored : []
}

function writeKept(scans: KeptScan[]): void {
  setStored('warehouse_scan_pending', scans)
  kept.value = scans
}

/** Nobody sends the scans of somebody else as his own, or those of one company as another's. */
function isOwn({ userId, company }: KeptScan): boolean {
  return (!userId || userId === currentStoredUserId()) && (!company || company === currentStoredCompany())
}

const whose = () => ({ userId: currentStoredUserId(), company: currentStoredCompany() })

function waitingOf(scans: readonly KeptScan[]): KeptScan[] {
  return scans.filter((scan) => isOwn(scan) && !asked.has(scan.code))
}

/** Answers the key under which the scan is counted once. */
function keep(code: string, newKey = `scan-${createErrand().id}`): string {
  const scans = readKept()
  const former = scans.find((scan) => scan.code === code && isOwn(scan))
  const scan = { at: Date.now(), key: newKey, ...former, code, ...whose() }
  writeKept(former ? scans.map((other) => (other === former ? scan : other)) : [...scans, scan])
  return scan.key
}

export interface Scan {
  code: string
  key: string
  found: ScanResolution
}

/**
 * Whether the back end has answered about this code, if only that it fails on it. While it is busy or wants a sign-in, it
 * may take the scan later.
 */
function isSettled(error: unknown): boolean {
  const { code } = (error ?? {}) as Partial<Refusal>
  return code !== undefined && !isBusy(error) && !isUnauthorized(error)
}

/** The scan is kept until the back end has taken or refused it, whatever happens to the app meanwhile. */
export async function sendScan(
  code: string,
  deviceInfo: string,
  { key: newKey, ...options }: Pick<RequestOptions, 'showError'> & { key?: string } = {},
): Promise<Scan | null> {
  const key = keep(code, newKey)
  const drop = () => writeKept(readKept().filter((scan) => scan.key !== key))
  asked.add(code)
  try {
    const found = await resolveScanCode({ code, deviceInfo }, key, options)
    drop()
    return found && { code, key, found }
  } catch (error) {
    if (isSettled(error)) drop()
    throw error
  } finally {
    asked.delete(code)
  }
}

// ---- what is left over goes out when the page is shown, when the network returns, and when the user says so

interface RefusedScan extends KeptScan {
  reason: string
}

const refused = ref<RefusedScan[]>([])
const isSending = ref(false)

async function sendWaiting(): Promise<{ sent: number; refusals: number; isComplete: boolean }> {
  const outcome = { sent: 0, refusals: 0, isComplete: true }
  for (const scan of waitingOf(readKept())) {
    // Meanwhile it may have been scanned anew, or somebody else has signed in.
    if (!waitingOf(readKept()).some(({ code }) => code === scan.code)) continue
    try {
      await sendScan(scan.code, `${systemInfo().platform} 离线补传`, { showError: false })
      outcome.sent++
    } catch (error) {
      if (isSettled(error)) {
        outcome.refusals++
        refused.value.push({ ...scan, ...whose(), reason: refusalText(error, '操作失败') })
        continue
      }
      outcome.isComplete = false
      const { errMsg = 'timeout' } = error as Partial<PlatformFailure>
      if (!/timeout/i.test(errMsg)) break // nothing gets through; else it may be about this code alone
    }
  }
  return outcome
}

export function useScanQueue(onSent: () => void) {
  kept.value = readKept()
  const waiting = computed(() => waitingOf(kept.value))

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
    /** Those that the back end did not take, until the user has read which. */
    refused: computed(() => refused.value.filter(isOwn)),
    send,
    forgetRefused: () => (refused.value = []),
  })
}
