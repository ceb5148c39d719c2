import type { Page, Paging } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import type { Errand } from '@/core/request/errand'
import { get, post, put, type RequestOptions } from '@/core/request/request'
import { getPage } from './lists'

// The daily work of warehouse keepers.

/** What a scanned code belongs to, and what the keeper can do with it. */
export interface ScanResolution {
  codeType?: string | null
  displayName?: string | null
  objectNo?: string | null
  objectId?: Id | null
  batchNo?: string | null
  locationNo?: string | null
  stockId?: Id | null
  status?: string | number | null
  traceCode?: string | null
  actions?: string[] | null
}

/** Looks up a scanned code. `key` identifies the scan, so that it is counted once, however often it is sent. */
export function resolveScanCode(
  scan: { code: string; deviceInfo: string },
  key: string,
  options?: Pick<RequestOptions, 'showError'>,
): Promise<ScanResolution | null> {
  return get('app/warehouse/scan/resolve', scan, { ...options, header: { 'Idempotency-Key': key } })
}

export interface ScanStats {
  days?: Numeric
  total?: Numeric
  failed?: Numeric
}

export function fetchScanStats(): Promise<ScanStats | null> {
  return get('app/warehouse/scan/stats', { days: 7 })
}

export function startTask(taskId: Id, deviceInfo: string, errand: Errand): Promise<unknown> {
  return post('app/warehouse/work/task/start', { taskId, deviceInfo }, { errand })
}

/** Without `doneQty`, the whole planned quantity counts as done. */
export function finishTask(taskId: Id, doneQty: number | undefined, errand: Errand): Promise<unknown> {
  return post('app/warehouse/work/task/finish', { taskId, doneQty }, { errand })
}

/** Reports that goods were put into their place. */
export function finishPutaway(id: Id, locationId: Id, errand: Errand): Promise<unknown> {
  return put(`app/warehouse/putaway/${id}/scan-finish`, { locationId }, { errand })
}

export function confirmScannedDoc(type: 'inbound' | 'outbound', id: Id, errand: Errand): Promise<unknown> {
  return put(`app/warehouse/${type}/${id}/confirm`, undefined, { errand })
}

// ---- inspections

export interface Inspection {
  inspectionId: Id
  inspectionNo?: string | null
  /** 1: still to be done. */
  status?: Numeric
  whName?: string | null
  /** 2: a special inspection (专项巡检). All other values: a routine one. */
  inspectType?: Numeric
  planTime?: string | null
  itemCount?: Numeric
}

/** The inspections that have yet to be done. */
export function listInspections(paging: Paging): Promise<Page<Inspection>> {
  return getPage('app/logistics/inspection/page', { ...paging, status: 1 })
}

export function confirmInspection(id: Id, errand: Errand): Promise<unknown> {
  return put(`app/logistics/inspection/${id}/confirm`, undefined, { errand })
}
