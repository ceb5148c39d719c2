import type { Errand } from '@/core/request/errand'
import type { Figure } from '@/core/format/numbers'
import type { Id } from '@/core/format/id'
import { get, post, type RequestOptions } from '@/core/request/request'
import type { RiskEvent } from './finance'
import { getList } from './lists'

// For the market's finance officers and administrators: data of all merchants. All other users are refused.

export interface FinanceOpsOverview {
  amountDisbursed?: Figure
  applyDisbursed?: Figure
  applyRepaying?: Figure
  applyOverdue?: Figure
  applyTotal?: Figure
  applyInProgress?: Figure
  creditTotal?: Figure
  creditUsed?: Figure
  amountPendingRepay?: Figure
  amountOverdue?: Figure
  merchantCount?: Figure
  pledgeActive?: Figure
  institutionCount?: Figure
}

/** A pledge that is waiting for its next step. */
export interface PendingPledge {
  no: string
  warrantNo?: string | null
  cargoName?: string | null
  amount?: Figure
  merchant?: string | null
  institutionName?: string | null
  termMonths?: Figure
  /** 4.8 means 4.8 %. */
  annualRate?: Figure
}

export interface FinanceOpsPending {
  pledgeApprove?: PendingPledge[] | null
  pledgeRegister?: PendingPledge[] | null
  disburse?: PendingPledge[] | null
}

export interface FinanceMonth {
  month: string
  disbursed?: Figure
  repaid?: Figure
}

export interface FinancedMerchant {
  tenantCode: string
  merchant?: string | null
  applyCount?: Figure
  overdueCount?: Figure
  amount?: Figure
}

export interface LendingInstitution {
  institutionName?: string | null
  amount?: Figure
}

export async function fetchFinanceOpsOverview(options?: RequestOptions): Promise<FinanceOpsOverview> {
  return (await get<FinanceOpsOverview | null>('app/finance/ops/overview', {}, options)) ?? {}
}

export async function fetchFinanceOpsPending(options?: RequestOptions): Promise<FinanceOpsPending> {
  return (await get<FinanceOpsPending | null>('app/finance/ops/pending', {}, options)) ?? {}
}

export function getFinanceTrend(months = 6, options?: RequestOptions): Promise<FinanceMonth[]> {
  return getList('app/finance/ops/trend', { months }, options)
}

export function listFinanceOpsMerchants(options?: RequestOptions): Promise<FinancedMerchant[]> {
  return getList('app/finance/ops/merchants', {}, options)
}

export function listFinanceOpsInstitutions(options?: RequestOptions): Promise<LendingInstitution[]> {
  return getList('app/finance/ops/institutions', {}, options)
}

// ---- risks

export interface LoanClass {
  /** From 1 (normal) to 5 (loss). */
  level: Figure
  cnt?: Figure
  amount?: Figure
}

export interface CreditUsage {
  creditNo: string
  merchant?: string | null
  /** 85.5 means 85.5 %. */
  usageRate?: Figure
  totalLimit?: Figure
  usedAmount?: Figure
  availableAmount?: Figure
}

export interface OpenRiskEvent extends RiskEvent {
  merchant?: string | null
  detail?: string | null
}

export interface OverduePlan {
  planId: Id
  warrantNo?: string | null
  merchant?: string | null
  cargoName?: string | null
  period?: Figure
  dueDate?: string | null
  overdueDays?: Figure
  remain?: Figure
}

export interface RiskOverview {
  eventOpen?: Figure
  eventSerious?: Figure
  overduePlans?: Figure
  overdueAmount?: Figure
  eventTotal?: Figure
  pledgeOverdue?: Figure
  loanBalance?: Figure
  creditFrozen?: Figure
  fiveLevel?: LoanClass[] | null
  /** Highest usage first. */
  creditUsageTop?: CreditUsage[] | null
  events?: OpenRiskEvent[] | null
  overdue?: OverduePlan[] | null
}

export async function fetchRiskOverview(options?: RequestOptions): Promise<RiskOverview> {
  return (await get<RiskOverview | null>('app/finance/risk/overview', {}, options)) ?? {}
}

// ---- what an administrator records by hand

export interface ManualCharge {
  chargeNo: string
  amount?: Figure
  payerName?: string | null
  payeeName?: string | null
  remark?: string | null
}

export function listManualCharges(): Promise<ManualCharge[]> {
  return getList('app/manual/charge/list')
}

export interface NewManualCharge {
  payerName: string
  payeeName: string
  amount: string
  bizNo: string
  remark: string
}

export function createManualCharge(charge: NewManualCharge, errand: Errand): Promise<unknown> {
  return post('app/manual/charge', charge, { errand })
}

export interface ManualWarrantEntry {
  warrantNo: string
  bizStatus?: Figure
  cargoName?: string | null
  quantity?: Figure
  unitName?: string | null
  warehouseName?: string | null
}

export function listManualWarrants(): Promise<ManualWarrantEntry[]> {
  return getList('app/manual/warrant/list')
}

export interface NewManualWarrant {
  ownerName: string
  cargoName: string
  warehouseName: string
  locationNo: string
  quantity: string
  unitName: string
}

export function createManualWarrant(warrant: NewManualWarrant, errand: Errand): Promise<unknown> {
  return post('app/manual/warrant', warrant, { errand })
}
