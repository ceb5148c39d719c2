import { canScan } from '@/platform/scanner'
import { openPage } from '@/utils/router'
import { scanForCode } from '@/utils/scan'

const TRACE_PAGE = '/pages-quality/trace'

/** Without a scanner, the code can be typed in. */
export function scanForTest(): Promise<void> {
  return canScan() ? scanForCode((code) => void openPage(TRACE_PAGE, { code })) : openPage(TRACE_PAGE)
}
