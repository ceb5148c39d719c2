import { isLoggedIn } from '@/core/session/session'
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

/** Without a scanner, the code can be typed in. */
export function scanCode(): Promise<void> {
  return canScan() ? scanAndRoute({ accept: ACCEPTED_CODES }) : openPage('/pages-quality/trace')
}

/** What a guest has scanned opens once he is signed in. */
export async function openPendingScan(): Promise<void> {
  const text = getStored('pendingScanRaw')
  if (!text || !isLoggedIn()) return
  removeStored('pendingScanRaw')
  await routeAnyScannedCode(text)
}
