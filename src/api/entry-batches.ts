import type { Page, Paging } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import { get } from '@/core/request/request'
import { getList, getPage } from './lists'
import { withNumbers } from './numbers'
import type { TestSample } from './quality'

/** A batch: the goods that a truck has brought through the gate. */
export interface EntryBatchRow {
  entryId: Id
  entryNo?: string | null
  /** A key of `BATCH_STATUS`. */
  batchStatus?: string | number | null
  plateNo?: string | null
  entryTime?: string | null
  traderName?: string | null
  stallName?: string | null
  /** Assigned some time after the entry. Missing until then. */
  traceCode?: string | null
}

/** The batches that the user has brought as a driver, or that belong to their companies. */
export function listEntryBatches(query: Paging): Promise<Page<EntryBatchRow>> {
  return getPage('app/quality/entry/page', query)
}

/** A batch that can be chosen when a test is requested. */
export interface EntryLookupRow {
  entryId: Id
  batchNo?: string | null
  entryNo?: string | null
  plateNo?: string | null
  driverPhone?: string | null
  entryTime?: string | null
  itemCount?: number | null
  items?: readonly { varietyName?: string | null }[] | null
}

/** Finds batches of the last seven days by the driver's phone number or the truck's plate. */
export function lookupEntries(by: { phone: string } | { plateNo: string }): Promise<EntryLookupRow[]> {
  return withNumbers(getList('app/quality/entry/lookup', by), { itemCount: true })
}

/**
 * Today's batches of the merchant who has this name, or whose contact person has this phone number. Batches that are
 * already being tested are left out.
 */
export function listTodaysEntries(by: { phone?: string; traderName?: string }): Promise<EntryLookupRow[]> {
  return withNumbers(getList('app/quality/entry/today', by), { itemCount: true })
}

// ---- tracing goods: the batch and the test report that belong to a code

export interface TraceAnswer {
  report?: TraceReport | null
  card?: TraceBatchCard | null
  reportStatusLabel?: string | null
  reportNo?: string | null
  reportTime?: string | null
  /** The user or their company has requested the test. Only they see `traderName` and `zoneKeeper` in the report. */
  self?: boolean | null
  pdfAvailable?: boolean | null
  /** What the code belongs to, such as 入场批次. */
  kindLabel?: string | null
  /** Why there is no report yet. */
  issuedHint?: string | null
  code?: string | null
}

export interface TraceReport {
  testNo?: string | null
  traceCode?: string | null
  plateNo?: string | null
  traderName?: string | null
  zoneKeeper?: string | null
  sampleTime?: string | null
  methodName?: string | null
  testItemName?: string | null
  samples?: readonly TestSample[] | null
}

export interface TraceBatchCard {
  batchNo?: string | null
  traceCode?: string | null
  originName?: string | null
  stallName?: string | null
  entryTime?: string | null
  /** A key of `BATCH_STATUS`. */
  batchStatus?: string | number | null
  /** Some goods have failed the test, and may be sold as a lower grade. */
  downgraded?: boolean | null
  downgradeVarieties?: readonly string[] | null
  downgradeDisposeNo?: string | null
  items?:
    | readonly {
        varietyName?: string | null
        categoryName?: string | null
        /** A key of `BATCH_ITEM_STATUS`. */
        itemStatus?: string | number | null
      }[]
    | null
}

/** `code` is a trace code, the number of a test or the code of a receipt. */
export function fetchTraceReport(code: string): Promise<TraceAnswer | null> {
  return get(`app/quality/report/scan/${encodeURIComponent(code)}`)
}

/** The path of the PDF, for `openAuthorizedPdf`. */
export function traceReportPdf(code: string): string {
  return `/app/quality/report/scan/${encodeURIComponent(code)}/pdf`
}
