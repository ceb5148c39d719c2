import { isLoggedIn } from '@/core/session/current-user'
import { canScan } from '@/platform/scanner'
import { getStored, removeStored } from '@/platform/storage'
import { openPage } from '@/utils/router'
import { routeAnyScannedCode, scanAndRoute } from '@/utils/scan'

const ACCEPTED_CODES = [
  'quality.trace',
  'quality.test',
  'quality.receipt',
  'warehouse.*',
  'merchant.detail',
  'finance.warrant',
]

/** Scans a code and opens its page. Without a scanner, it opens a page where the user can type the code. */
export function scanCode(): Promise<void> {
  return canScan() ? scanAndRoute({ accept: ACCEPTED_CODES }) : openPage('/pages-quality/trace')
}

/** Opens the page of a code that the user scanned before signing in. Does nothing until they have. */
export async function openPendingScan(): Promise<void> {
  const text = getStored('pendingScanRaw')
  if (!text || !isLoggedIn()) return
  removeStored('pendingScanRaw')
  await routeAnyScannedCode(text)
}
