import { canScan } from '@/platform/scanner'
import { openPage } from '@/utils/router'
import { scanForCode } from '@/utils/scan'

const TRACE_PAGE = '/pages-quality/trace'

/** Scans a code and opens the test that it belongs to. Without a scanner, the page lets the user type in the code. */
export function scanForTest(): Promise<void> {
  return canScan() ? scanForCode((code) => void openPage(TRACE_PAGE, { code })) : openPage(TRACE_PAGE)
}
