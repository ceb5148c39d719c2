import { canScan } from '@/platform/scanner'
import { openPage } from '@/utils/router'
import { scanForCode } from '@/utils/scan'

const TRACE_PAGE = '/pages-quality/trace'

/** Scans a code and opens the page with its test. Without a scanner, the user types the code on that page. */
export function scanForTest(): Promise<void> {
  return canScan() ? scanForCode((code) => void openPage(TRACE_PAGE, { code })) : openPage(TRACE_PAGE)
}
