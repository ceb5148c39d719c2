import { readonly, shallowRef, watch } from 'vue'
import type { Numeric } from '@/core/format/numbers'
import type { Errand } from '@/core/request/errand'
import { get, post, type RequestOptions } from '@/core/request/request'
import { dataEpoch } from '@/core/session/data-epoch'
import { getList, getPage } from './lists'

// ---- viewing another company, read-only

export interface ViewedCompany {
  code: string
  name: string
}

const viewed = shallowRef<ViewedCompany | null>(null)

/**
 * The company whose finances the user views. null: they view those of their own company. Reset when the user signs out
 * or switches their own company.
 */
export const viewTenant = readonly(viewed)

export function setViewTenant(company: ViewedCompany | null): void {
  viewed.value = company?.code ? company : null
}

watch(dataEpoch, () => setViewTenant(null), { flush: 'sync' })

export function viewTenantHeader(): Record<string, string> {
  return viewed.value ? { 'X-View-Tenant': viewed.value.code } : {}
}

/** Options for requests that read data of the viewed company. Writes are always for the user's own company. */
export function ofViewedCompany(): RequestOptions {
  return { header: viewTenantHeader() }
}

export function financeGet<T>(path: string, query?: object): Promise<T> {
  return get(path, query, ofViewedCompany())
}

// ---- overview

/** `creditAvailable`, `loanBalance` and `pendingRepay` are in yuan. All other fields are counts. */
export interface FinanceSummary {
  creditAvailable?: Numeric
  loanBalance?: Numeric
  pendingRepay?: Numeric
  overduePlans?: Numeric
  warrantCount?: Numeric
  warrantInStock?: Numeric
  warrantPledged?: Numeric
  flowCount30d?: Numeric
  pledgeInProgress?: Numeric
  releaseInProgress?: Numeric
}

export async function fetchFinanceSummary(): Promise<FinanceSummary> {
  return (await financeGet<FinanceSummary | null>('app/finance/summary')) ?? {}
}

export interface CreditLine {
  creditNo: string
  institutionName?: string | null
  productName?: string | null
  totalLimit?: Numeric
  usedAmount?: Numeric
  availableAmount?: Numeric
  validTo?: string | null
}

export function getCredit(): Promise<CreditLine[]> {
  return getList('app/finance/credit', {}, ofViewedCompany())
}

export interface RiskEvent {
  eventNo: string
  title?: string | null
  /** A code of `RiskEventLevel`. */
  eventLevel?: Numeric
  /** See `riskEventTypeLabel`. */
  eventType?: string | null
  occurredTime?: string | null
}

/** The risk events that nobody has handled yet. */
export function listRiskEvents(): Promise<RiskEvent[]> {
  return getList('app/finance/risk-events', {}, ofViewedCompany())
}

// ---- warrants: receipts for goods in the market's warehouse. Banks lend money against them.

export interface FinanceWarrant {
  warrantNo: string
  /** A code of `WarrantStatus`. */
  bizStatus?: Numeric
  cargoName?: string | null
  batchNo?: string | null
  baseQuantity?: Numeric
  unitName?: string | null
  warehouseName?: string | null
  locationNo?: string | null
  ownerName?: string | null
  valuationAmount?: Numeric
  financeLimit?: Numeric
  expireDate?: string | null
}

export interface WarrantQuery {
  /** A code of `WarrantStatus`, or "all". */
  status: string
  keyword?: string
}

export interface WarrantList {
  rows: FinanceWarrant[]
  /** The number of warrants, by `status`. */
  counts?: Readonly<Record<string, Numeric>> | null
}

export function listFinanceWarrants(query: WarrantQuery): Promise<WarrantList> {
  return getPage('app/finance/warrants', query, ofViewedCompany())
}

export interface WarrantItem {
  batchNo?: string | null
  quantity?: Numeric
  unitName?: string | null
  freezeQty?: Numeric
}

export interface WarrantParty {
  partyRole?: string | null
  partyName?: string | null
  agentName?: string | null
  agentPhone?: string | null
}

export interface WarrantPledge {
  pledgeNo: string
  /** A code of `PledgeStatus`. */
  status?: Numeric
  institutionName?: string | null
  productName?: string | null
  pledgeAmount?: Numeric
  /** 0.7 means 70 %. */
  pledgeRatio?: Numeric
}

/** An application for a loan. */
export interface FinanceApply {
  applyNo: string
  status?: Numeric
  amount?: Numeric
  termMonths?: Numeric
  /** 4.35 means 4.35 %. */
  annualRate?: Numeric
}

export interface WarrantLog {
  action?: string | null
  /** Codes of `WarrantStatus`. */
  fromStatus?: Numeric
  toStatus?: Numeric
  operatorName?: string | null
  reason?: string | null
  createTime?: string | null
}

export interface FinanceWarrantDetail extends FinanceWarrant {
  cargoCategory?: string | null
  specText?: string | null
  originName?: string | null
  produceDate?: string | null
  /** A code of `QUALITY_LEVEL`. */
  qualityLevel?: Numeric
  declaredValue?: Numeric
  valuationPrice?: Numeric
  /** 0.7 means 70 %. */
  pledgeRatio?: Numeric
  insuranceNo?: string | null
  createTime?: string | null
  items?: WarrantItem[] | null
  parties?: WarrantParty[] | null
  pledges?: WarrantPledge[] | null
  applies?: FinanceApply[] | null
  logs?: WarrantLog[] | null
}

/** null if the back end knows no such warrant. */
export async function fetchFinanceWarrant(warrantNo: string): Promise<FinanceWarrantDetail | null> {
  const warrant = await financeGet<Partial<FinanceWarrantDetail> | null>('app/finance/warrant', { warrantNo })
  return warrant?.warrantNo ? (warrant as FinanceWarrantDetail) : null
}

// ---- the history of warrants, and requests to change them

/** Something that has happened to a warrant. */
export interface WarrantFlowEvent {
  /** A value of `FLOW_EVENT_TABS`. */
  type?: string | null
  refNo?: string | null
  title?: string | null
  /** Codes of `WarrantStatus`. */
  fromStatus?: Numeric
  toStatus?: Numeric
  amount?: Numeric
  subject?: string | null
  desc?: string | null
  time?: string | null
  /** If `type` is "TRANSFER", a code of `TransferListingStatus`. If it is "ENDORSE", one of `EndorseSignStatus`. */
  status?: Numeric
  operator?: string | null
}

/** The latest first. '' as `type` or `warrantNo` means all. */
export function listWarrantFlows(query: { type: string; warrantNo: string }): Promise<WarrantFlowEvent[]> {
  return getList('app/finance/flows', query, ofViewedCompany())
}

/** A request to transfer, endorse, split or merge a warrant. The market's staff handle it. */
export interface NewWarrantFlowRequest {
  warrantNo: string
  /** "TRANSFER", "ENDORSE", "SPLIT" or "MERGE". */
  requestType: string
  targetName: string
  quantity: string
  price: string
  reason: string
}

export interface WarrantFlowRequest extends Partial<
  Record<Exclude<keyof NewWarrantFlowRequest, 'quantity' | 'price'>, string | null>
> {
  requestNo: string
  quantity?: Numeric
  price?: Numeric
  status?: Numeric
  createTime?: string | null
  handleRemark?: string | null
}

/** Loads data of the user's own company, even while they view the finances of another one (`viewTenant`). */
export function listWarrantFlowRequests(): Promise<WarrantFlowRequest[]> {
  return getList('app/finance/warrant-request/list')
}

export function createWarrantFlowRequest(request: NewWarrantFlowRequest, errand: Errand): Promise<unknown> {
  return post('app/finance/warrant-request', request, { errand })
}
