import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import type { Errand } from '@/core/request/errand'
import { get, post } from '@/core/request/request'
import { ofViewedCompany, type WarrantPledge } from './finance'
import { getList } from './lists'

// ---- pledges: a bank lends money against a warrant, which is the receipt for goods in a warehouse

export interface Pledge extends Omit<WarrantPledge, 'productName'> {
  pledgeId: Id
  warrantNo?: string | null
  cargoName?: string | null
  registerNo?: string | null
  registerTime?: string | null
  releaseTime?: string | null
}

export function listPledges(): Promise<Pledge[]> {
  return getList('app/finance/pledges', {}, ofViewedCompany())
}

export interface PledgeableWarrant {
  warrantNo: string
  cargoName?: string | null
  baseQuantity?: Numeric
  unitName?: string | null
  warehouseName?: string | null
  valuationPrice?: Numeric
  financeLimit?: Numeric
  /** 0.7 means 70 %. */
  pledgeRatio?: Numeric
}

export interface FinanceProduct {
  productId: Id
  productName?: string | null
  institutionName?: string | null
  /** In per cent per year. */
  rateMin?: Numeric
  rateMax?: Numeric
  /** The possible terms in months, such as "3,6,12" or "3 6 12". */
  termMonths?: string | null
  maxAmount?: Numeric
  /** 0.7 means 70 %. */
  maxRatio?: Numeric
}

export interface PledgeOptions {
  warrants: PledgeableWarrant[]
  products: FinanceProduct[]
}

/** Loads data of the user's own company, even while they view the finances of another one (`viewTenant`). */
export async function getPledgeOptions(): Promise<PledgeOptions> {
  const answer = await get<{ [List in keyof PledgeOptions]?: PledgeOptions[List] | null } | null>(
    'app/finance/pledge/options',
  )
  return { warrants: answer?.warrants ?? [], products: answer?.products ?? [] }
}

export interface NewPledge {
  warrantNo: string
  productId: Id
  amount?: string
  price?: string
  /** 0.7 means 70 %. */
  ratio?: number
  basis?: string
}

export function applyPledge(pledge: NewPledge, errand: Errand): Promise<{ pledgeNo?: string | null } | null> {
  const requestId = `app-pledge-${pledge.warrantNo}-${errand.begun}`
  return post('app/finance/pledge/apply', { ...pledge, requestId }, { errand })
}

// ---- repaying

/** An instalment of a loan. */
export interface RepayPlan {
  planId: Id
  /** "WR": a loan against a warrant. Other loans can't be repaid in the app. */
  sourceType?: string | null
  bizNo?: string | null
  cargoName?: string | null
  period?: Numeric
  /** A code of `RepayPlanStatus`. */
  status?: Numeric
  dueDate?: string | null
  totalAmount?: Numeric
  paidAmount?: Numeric
  principal?: Numeric
  interest?: Numeric
  overdueDays?: Numeric
}

export function listRepayPlans(): Promise<RepayPlan[]> {
  return getList('app/finance/repay-plans', {}, ofViewedCompany())
}

export interface RepayRecord {
  recordNo: string
  amount?: Numeric
  payTime?: string | null
  sourceType?: string | null
  bizNo?: string | null
  principalPart?: Numeric
  interestPart?: Numeric
  channel?: string | null
  /** "10": not confirmed yet, "30": confirmed. All other values: failed. */
  status?: Numeric
}

export function listRepayRecords(): Promise<RepayRecord[]> {
  return getList('app/finance/repay-records', {}, ofViewedCompany())
}

export function applyRepay(
  planId: Id,
  amount: number,
  errand: Errand,
): Promise<{ recordNo?: string | null; amount?: Numeric } | null> {
  const requestId = `app-repay-${planId}-${errand.begun}`
  return post('app/finance/repay', { planId, amount, payChannel: 'BANK', requestId }, { loading: '提交中', errand })
}

// ---- getting the goods back

export interface ReleaseRecord {
  releaseNo: string
  warrantNo?: string | null
  pledgeNo?: string | null
  cargoName?: string | null
  /** A code of `ReleaseStatus`. */
  status?: Numeric
  reason?: string | null
  createTime?: string | null
  bankReceiptNo?: string | null
  releaseTime?: string | null
}

export function listReleases(): Promise<ReleaseRecord[]> {
  return getList('app/finance/releases', {}, ofViewedCompany())
}

/** A loan that has been repaid, so that its goods can be released. */
export interface ReleaseOption {
  applyNo: string
  cargoName?: string | null
  warrantNo?: string | null
}

export function getReleaseOptions(): Promise<ReleaseOption[]> {
  return getList('app/finance/release/options')
}

export function applyRelease(applyNo: string, errand: Errand): Promise<{ releaseNo?: string | null } | null> {
  return post('app/finance/release/apply', { applyNo, reason: 'App 端申请解押' }, { loading: '提交中', errand })
}

// ---- the documents that a loan needs

export interface FinanceDocument {
  documentId: Id
  docName?: string | null
  docType?: string | null
  stage?: string | null
  status?: Numeric
  fileUrl?: string | null
  /** The roles that can upload the document, as codes joined by commas. `verifyRole` names those that check it. */
  uploadRole?: string | null
  verifyRole?: string | null
  canUpload?: boolean | null
  remark?: string | null
  supplementCount?: Numeric
  rejectReason?: string | null
  supplementDeadline?: string | null
  supplementOverdue?: boolean | null
}

/** The loan that documents belong to. If `bizType` is "PLEDGE", `bizId` is a `pledgeId`. */
export interface FinanceBusiness {
  bizType: string
  bizId: Id
}

/** Loads data of the user's own company, even while they view the finances of another one (`viewTenant`). */
export function listFinanceDocuments({ bizType, bizId }: FinanceBusiness): Promise<FinanceDocument[]> {
  return getList('app/finance/documents', { bizType, bizId })
}

/** Creates the list of documents that a loan needs. Call this if `listFinanceDocuments` finds none. */
export function initFinanceDocuments({ bizType, bizId }: FinanceBusiness): Promise<unknown> {
  const query = new URLSearchParams({ bizType, bizId: String(bizId) })
  return post(`app/finance/documents/init?${query}`, undefined, { errand: null })
}

export interface StoredFile {
  fileUrl: string
  fileId: Id
}

export function uploadFinanceDocument(documentId: Id, file: StoredFile, errand: Errand): Promise<unknown> {
  return post(`app/finance/documents/${documentId}/upload`, file, { loading: '上传中', errand })
}

/** The loans for which the merchant still has to supply documents. */
export function listPendingFinanceDocuments(): Promise<FinanceBusiness[]> {
  return getList('app/finance/documents/pending')
}
