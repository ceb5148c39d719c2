import type { QualityTest } from '@/api/quality'
import { isEmptyValue } from '@/core/format/numbers'

/** The status of the report, for quality staff. */
export function reportText({ reportStatus, issued, reportStatusLabel, reportPrintLabel }: QualityTest): string {
  if (isEmptyValue(reportStatus)) return reportPrintLabel || ''
  return issued === 1 ? '报告已出具' : `报告${reportStatusLabel || '待审核'}`
}
