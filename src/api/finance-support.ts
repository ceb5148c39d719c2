import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import type { Errand } from '@/core/request/errand'
import { post } from '@/core/request/request'
import { getList, getPage } from './lists'
import type { Order } from './orders'

// Warehouse checks, insurance, deposits and reports, which go with loans. Users who view the finances of another
// company (`viewTenant`) still get their own data here.

// ---- checks of goods in a warehouse, before the merchant gets a receipt for them (a warrant)

export interface NewWarehouseCheck {
  categoryId: Id
  whId: Id
  locationId: Id
  ownerName: string
  ownerBusinessNo: string
  contactName: string
  contactPhone: string
  warehouseName: string
  warehouseAddress: string
  locationNo: string
  cargoName: string
  packageType: string
  quantity: string
  unitName: string
  totalWeight: string
  qualityLevel: string
  orderNo: string
  orderAmount: string
  requestedAmount: string
  bankName: string
  suggestedAmount: string
}

export interface WarehouseCheck {
  checkId: Id
  checkNo?: string | null
  status?: Numeric
  cargoName?: string | null
  quantity?: Numeric
  unitName?: string | null
  warehouseName?: string | null
  requestedAmount?: Numeric
  suggestedAmount?: Numeric
  rejectReason?: string | null
}

export function listWarehouseChecks(): Promise<WarehouseCheck[]> {
  return getList('app/finance/warehouse-check/list')
}

export function createWarehouseCheck(
  check: NewWarehouseCheck,
  errand: Errand,
): Promise<{ checkNo?: string | null } | null> {
  const requestId = `app-warehouse-${errand.begun}-${errand.id.slice(-4)}`
  return post('app/finance/warehouse-check', { ...check, requestId }, { errand })
}

/** An order that proves what the goods in the warehouse are worth. */
export interface EvidenceOrder {
  orderNo: string
  goodsName: string
  amount: Numeric
  /** Which of the user's companies has bought or sold the goods. */
  selfCompany?: string | null
}

interface EvidenceRow extends Pick<
  Order,
  'selfCompany' | 'bizNo' | 'goodsName' | 'variety' | 'goodsAmount' | 'amount'
> {
  orderNo?: string | null
  productName?: string | null
  orderAmount?: Numeric
}

/** The user's newest orders, as buyer or seller. Some fields can have another name, such as `bizNo` for `orderNo`. */
export async function listEvidenceOrders(): Promise<EvidenceOrder[]> {
  const { rows } = await getPage<EvidenceRow>('app/trade/order/page', { page: 1, pageSize: 20 })
  return rows.map((row) => ({
    orderNo: row.orderNo || row.bizNo || '',
    goodsName: row.goodsName || row.productName || row.variety || '',
    amount: row.orderAmount || row.goodsAmount || row.amount,
    selfCompany: row.selfCompany,
  }))
}

// ---- insurance

export interface InsurableWarrant {
  warrantNo: string
  cargoName?: string | null
  baseQuantity?: Numeric
  unitName?: string | null
  warehouseName?: string | null
}

export function listInsuranceWarrants(): Promise<InsurableWarrant[]> {
  return getList('app/finance/support/insurance/warrants')
}

export interface FinanceInstitution {
  institutionName: string
}

const INSURERS = 2

export function listInsurers(): Promise<FinanceInstitution[]> {
  return getList('app/finance/support/options/institutions', { type: INSURERS })
}

export interface NewInsurancePolicy {
  warrantNo: string
  policyNo: string
  insurerName: string
  insuredAmount: string
  premium: string
  effectiveFrom: string
  effectiveTo: string
  remark: string
}

export interface InsurancePolicy {
  policyNo: string
  /** "0": in force. */
  status?: Numeric
  insurerName?: string | null
  insuredAmount?: Numeric
  effectiveFrom?: string | null
  effectiveTo?: string | null
}

export function listInsurancePolicies(): Promise<InsurancePolicy[]> {
  return getList('app/finance/support/insurance/list')
}

export function createInsurancePolicy(policy: NewInsurancePolicy, errand: Errand): Promise<unknown> {
  return post('app/finance/support/insurance', policy, { errand })
}

export interface NewInsuranceClaim {
  policyNo: string
  claimAmount: string
  claimReason: string
}

export interface InsuranceClaim {
  claimNo: string
  status?: Numeric
  policyNo?: string | null
  claimAmount?: Numeric
  claimReason?: string | null
}

export function listInsuranceClaims(): Promise<InsuranceClaim[]> {
  return getList('app/finance/support/insurance/claims')
}

export function createInsuranceClaim(claim: NewInsuranceClaim, errand: Errand): Promise<unknown> {
  return post('app/finance/support/insurance/claim', claim, { errand })
}

// ---- deposits

export interface DepositRecord {
  depositId: Id
  /** "20": settled. Empty if the seller has no deposit. `buyerStatus` has the same codes. */
  sellerStatus?: Numeric
  buyerStatus?: Numeric
  sellerDeliveryAmount?: Numeric
  buyerGoodsAmount?: Numeric
  settleNo?: string | null
  createTime?: string | null
}

export function listDeposits(): Promise<DepositRecord[]> {
  return getList('app/finance/support/deposit/list')
}

// ---- what borrowers report: their own checks after the loan (贷后自查), and risks (风险事件)

export interface NewPostloanCheck {
  /** The number of the pledge. */
  bizNo: string
  checkDate: string
  checkType: string
  checkMethod: string
  checkResult: string
  riskLevel: string
  content: string
  suggestion: string
}

export interface PostloanCheck {
  checkId: Id
  checkNo?: string | null
  status?: Numeric
  checkDate?: string | null
  checkResult?: string | null
  riskLevel?: string | null
  content?: string | null
}

export function listPostloanChecks(): Promise<PostloanCheck[]> {
  return getList('app/finance/postloan/list')
}

export function createPostloanCheck(check: NewPostloanCheck, errand: Errand): Promise<unknown> {
  return post('app/finance/postloan', check, { errand })
}

export interface NewRiskReport {
  /** The number of a pledge, or ''. */
  bizNo: string
  /** Such as 经营异常: the text that the user has chosen, not a code. */
  eventType: string
  /** A code of `RiskEventLevel`. */
  eventLevel: string
  title: string
  detail: string
  occurredTime: string
}

export interface RiskEventReport {
  eventId: Id
  eventNo?: string | null
  status?: Numeric
  title?: string | null
  eventType?: string | null
  eventLevel?: Numeric
  occurredTime?: string | null
}

export function listRiskReports(): Promise<RiskEventReport[]> {
  return getList('app/finance/risk-report/list')
}

export function createRiskReport(report: NewRiskReport, errand: Errand): Promise<unknown> {
  return post('app/finance/risk-report', report, { errand })
}
