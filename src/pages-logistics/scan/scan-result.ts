/*
 * Translates the code types and actions of a scan result into labels, and maps an action to the
 * page that handles it. Labels and pages are independent: an action can have a label and no page,
 * like STOCKTAKE, or the reverse, like INBOUND_PRINT.
 */
import type { ScanResolution } from '@/api/warehouse-work'
import type { PageUrl } from '@/routes'
import { buildPageUrl } from '@/utils/router'

const CODE_TYPES: Readonly<Record<string, string>> = {
  LOCATION: '库位',
  PALLET: '托盘',
  STOCK: '库存批次',
  INBOUND: '入库单',
  OUTBOUND: '出库单',
  TASK: '作业任务',
  APPOINTMENT: '仓单预约',
  TRACE: '追溯码',
  ENTRY: '入场单',
  UNKNOWN: '未识别',
}

const ACTIONS: Readonly<Record<string, string>> = {
  PUTAWAY: '去上架',
  MOVE: '去移库',
  STOCKTAKE: '去盘点',
  QUERY: '查库存',
  OUTBOUND: '去出库',
  TRACE: '查溯源',
  INBOUND_DETAIL: '看入库单',
  INBOUND_CONFIRM: '确认入库',
  OUTBOUND_DETAIL: '看出库单',
  OUTBOUND_AUDIT: '审核出库',
  TASK_START: '开始任务',
  TASK_FINISH: '完成任务',
  TASK_DETAIL: '看任务',
  APPOINTMENT_DETAIL: '看预约',
  ARRIVAL: '到货登记',
  TRACE_QUERY: '查溯源',
  ENTRY_DETAIL: '看入场单',
  OUTBOUND_CONFIRM: '确认出库',
}

export function codeTypeText(codeType: string | null | undefined): string {
  // An unknown type is shown as it came; a missing or empty one becomes '-'.
  return CODE_TYPES[codeType ?? ''] ?? (codeType || '-')
}

export function actionText(action: string): string {
  return ACTIONS[action] ?? action
}

/** The page for an action; '' if there is none. `scanned` is the scanned code. */
export function actionPage(action: string, { traceCode, objectNo }: ScanResolution, scanned: string): PageUrl | '' {
  if (action === 'TRACE' || action === 'TRACE_QUERY') {
    // The first non-empty value wins. With traceCode "SY 1" and objectNo "A", the page gets
    // code=SY%201.
    return buildPageUrl('/pages-quality/trace', { code: traceCode || objectNo || scanned })
  }
  if (action === 'TASK_DETAIL') return '/pages-logistics/warehouse/home/index'
  if (action === 'ARRIVAL' || action === 'APPOINTMENT_DETAIL') return '/pages-logistics/warehouse/appointment/index'
  // Matching by prefix also covers actions that are not listed above, so a new name starting with
  // INBOUND or OUTBOUND leads to the document page.
  if (action.startsWith('INBOUND')) return '/pages-logistics/warehouse/doc/index?type=inbound'
  if (action.startsWith('OUTBOUND')) return '/pages-logistics/warehouse/doc/index?type=outbound'
  return ''
}
