/*
 * Declares the answers of the `app/finance/ops`, `app/finance/risk` and `app/manual` paths, with
 * the functions that request them. Overviews go through `get`, lists through `getList`, and the
 * two writes through `post` with an errand that the caller supplies. The functions share no state
 * and need no order of calls. Unlike the reads in `./finance`, these don't add the header of the
 * viewed company themselves; it is sent along only if a caller puts it into `options`.
 */
import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import type { Errand } from '@/core/request/errand'
import { get, post, type RequestOptions } from '@/core/request/request'
import type { RiskEvent } from './finance'
import { getList } from './lists'

// Data of all merchants, for the market's finance officers and administrators. The back end refuses all other users.

/** `amount…` and `credit…` are in yuan. All other fields are counts. */
export interface FinanceOpsOverview {
  amountDisbursed?: Numeric
  applyDisbursed?: Numeric
  applyRepaying?: Numeric
  applyOverdue?: Numeric
  applyTotal?: Numeric
  applyInProgress?: Numeric
  creditTotal?: Numeric
  creditUsed?: Numeric
  amountPendingRepay?: Numeric
  amountOverdue?: Numeric
  merchantCount?: Numeric
  pledgeActive?: Numeric
  institutionCount?: Numeric
}

/** A pledge that is waiting for its next step. */
export interface PendingPledge {
  /** The number of the pledge. */
  no: string
  warrantNo?: string | null
  cargoName?: string | null
  amount?: Numeric
  merchant?: string | null
  institutionName?: string | null
  termMonths?: Numeric
  /** 4.8 means 4.8 %. */
  annualRate?: Numeric
}

/**
 * Each list can be missing or null on its own, so read it as `pending.disburse ?? []`.
 */
export interface FinanceOpsPending {
  pledgeApprove?: PendingPledge[] | null
  pledgeRegister?: PendingPledge[] | null
  disburse?: PendingPledge[] | null
}

export interface FinanceMonth {
  month: string
  disbursed?: Numeric
  repaid?: Numeric
}

export interface FinancedMerchant {
  tenantCode: string
  merchant?: string | null
  applyCount?: Numeric
  overdueCount?: Numeric
  amount?: Numeric
}

export interface LendingInstitution {
  institutionName?: string | null
  amount?: Numeric
}

/**
 * `??` replaces only a null or undefined answer. If `get` rejects, the rejection still reaches the
 * caller and doesn't turn into an empty overview.
 */
export async function fetchFinanceOpsOverview(options?: RequestOptions): Promise<FinanceOpsOverview> {
  return (await get<FinanceOpsOverview | null>('app/finance/ops/overview', {}, options)) ?? {}
}

export async function fetchFinanceOpsPending(options?: RequestOptions): Promise<FinanceOpsPending> {
  return (await get<FinanceOpsPending | null>('app/finance/ops/pending', {}, options)) ?? {}
}

/**
 * The default applies only to undefined: `getFinanceTrend(undefined, options)` asks for 6 months
 * and still passes the options on.
 */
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
  level: Numeric
  /** The number of loans. */
  cnt?: Numeric
  amount?: Numeric
}

/**
 * The limit, the two amounts and the rate arrive as separate fields. Nothing here derives one from
 * another.
 */
export interface CreditUsage {
  creditNo: string
  merchant?: string | null
  /** 85.5 means 85.5 %. */
  usageRate?: Numeric
  totalLimit?: Numeric
  usedAmount?: Numeric
  availableAmount?: Numeric
}

/**
 * The merchant is added because these events can belong to different merchants, while
 * `listRiskEvents` reads those of one company.
 */
export interface OpenRiskEvent extends RiskEvent {
  merchant?: string | null
  detail?: string | null
}

export interface OverduePlan {
  planId: Id
  warrantNo?: string | null
  merchant?: string | null
  cargoName?: string | null
  period?: Numeric
  dueDate?: string | null
  overdueDays?: Numeric
  /** The amount that is still to be paid, in yuan. */
  remain?: Numeric
}

export interface RiskOverview {
  eventOpen?: Numeric
  eventSerious?: Numeric
  overduePlans?: Numeric
  overdueAmount?: Numeric
  eventTotal?: Numeric
  pledgeOverdue?: Numeric
  loanBalance?: Numeric
  creditFrozen?: Numeric
  fiveLevel?: LoanClass[] | null
  /** Highest usage first. */
  creditUsageTop?: CreditUsage[] | null
  events?: OpenRiskEvent[] | null
  /**
   * The rows themselves. `overduePlans` and `overdueAmount` are figures of their own, and nothing
   * here ties them to the length of this list.
   */
  overdue?: OverduePlan[] | null
}

/**
 * The `{}` stands in for a missing answer only. Lists inside a real answer, such as `fiveLevel`,
 * can still be null.
 */
export async function fetchRiskOverview(options?: RequestOptions): Promise<RiskOverview> {
  return (await get<RiskOverview | null>('app/finance/risk/overview', {}, options)) ?? {}
}

// ---- charges and warrants (仓单) that an administrator adds by hand

export interface ManualCharge {
  chargeNo: string
  amount?: Numeric
  payerName?: string | null
  payeeName?: string | null
  remark?: string | null
}

export function listManualCharges(): Promise<ManualCharge[]> {
  return getList('app/manual/charge/list')
}

/**
 * All fields are strings and go out unchanged: an amount of "1200.50" is neither parsed nor
 * checked here, so the form has to validate it first.
 */
export interface NewManualCharge {
  payerName: string
  payeeName: string
  amount: string
  bizNo: string
  remark: string
}

/**
 * The result is typed `unknown`, so don't read the new `chargeNo` from it. `listManualCharges`
 * returns entries with their numbers.
 */
export function createManualCharge(charge: NewManualCharge, errand: Errand): Promise<unknown> {
  return post('app/manual/charge', charge, { errand })
}

export interface ManualWarrantEntry {
  warrantNo: string
  bizStatus?: Numeric
  cargoName?: string | null
  quantity?: Numeric
  unitName?: string | null
  warehouseName?: string | null
}

export function listManualWarrants(): Promise<ManualWarrantEntry[]> {
  return getList('app/manual/warrant/list')
}

/**
 * `ownerName` and `locationNo` are sent but have no counterpart in `ManualWarrantEntry`, so code
 * that shows the list can't rely on them.
 */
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
