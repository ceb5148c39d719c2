import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import type { Errand } from '@/core/request/errand'
import { get, post } from '@/core/request/request'
import { getList } from './lists'

// Charges and payments of the user's current company, with their receipts and invoices.

export interface SettlementSummary {
  totalAmount?: Numeric
  totalCount?: Numeric
  receiptCount?: Numeric
}

export async function fetchSettlementSummary(): Promise<SettlementSummary> {
  return (await get<SettlementSummary | null>('app/settlement/summary')) ?? {}
}

export interface SettlementRecord {
  /** Not unique in `listSettlementReceipts`: a charge with several receipts has a record for each of them. */
  chargeNo: string
  /** Such as "收款" or "付款". */
  direction?: string | null
  amount?: Numeric
  /** The number of the order, or of whatever else was paid. */
  bizNo?: string | null
  counterparty?: string | null
  payMode?: string | null
  paidTime?: string | null
  status?: Numeric
  remark?: string | null
  evidenceNo?: string | null
  evidenceUrl?: string | null
}

/** All payments of the company. */
export function getSettlementPage(): Promise<SettlementRecord[]> {
  return getList('app/settlement/page')
}

/** One record for each receipt. */
export function listSettlementReceipts(): Promise<SettlementRecord[]> {
  return getList('app/settlement/receipts')
}

// ---- receipts that the user adds

/** A receipt that the user has added. `chargeNo` is the charge that was paid. */
export type PaymentRegistration = Pick<
  SettlementRecord,
  'chargeNo' | 'evidenceNo' | 'amount' | 'counterparty' | 'payMode' | 'evidenceUrl'
>

export function listPaymentRegistrations(): Promise<PaymentRegistration[]> {
  return getList('app/settlement/payment/list')
}

export interface NewPaymentRegistration {
  chargeNo: string
  evidenceNo: string
  evidenceUrl: string
  payMode: string
  remark: string
}

export function registerPayment(registration: NewPaymentRegistration, errand: Errand): Promise<unknown> {
  return post('app/settlement/payment/register', registration, { errand })
}

// ---- statements: everything that was settled in a period

export interface SettlementStatement {
  settleNo: string
  periodStart?: string | null
  periodEnd?: string | null
  totalAmount?: Numeric
  recordCount?: Numeric
}

/** The statements that the user can confirm. */
export function listSettlementStatements(): Promise<SettlementStatement[]> {
  return getList('app/settlement/settlements')
}

export interface StatementConfirmation {
  settleNo: string
  periodStart?: string | null
  periodEnd?: string | null
  amount?: Numeric
  createTime?: string | null
}

export function listStatementConfirmations(): Promise<StatementConfirmation[]> {
  return getList('app/settlement/confirm/list')
}

/**
 * Confirms a statement. The request does not contain the amount, so check first that the statement has not changed
 * since the user saw it.
 */
export function confirmSettlementStatement(settleNo: string, remark: string, errand: Errand): Promise<unknown> {
  return post('app/settlement/confirm', { settleNo, remark }, { errand })
}

// ---- invoices

export interface EligibleCharge {
  chargeNo: string
  amount?: Numeric
  bizNo?: string | null
}

/** The charges for which the user can apply for an invoice. */
export function listEligibleInvoiceCharges(): Promise<EligibleCharge[]> {
  return getList('app/settlement/invoice/eligible')
}

export interface InvoiceApplication {
  invoiceNo: string
  status?: Numeric
  chargeNo?: string | null
  buyerName?: string | null
  /** "SPECIAL": a special VAT invoice. All other values: an ordinary one. */
  invoiceType?: string | null
  totalAmount?: Numeric
  createTime?: string | null
  issuedTime?: string | null
  providerInvoiceNo?: string | null
  failReason?: string | null
}

export function listInvoices(): Promise<InvoiceApplication[]> {
  return getList('app/settlement/invoice/list')
}

/** The buyer to whom the invoice is made out. */
export interface InvoiceTitle {
  buyerName: string
  buyerTaxNo: string
  buyerAddress: string
  buyerPhone: string
  buyerBank: string
  buyerBankAccount: string
}

export interface NewInvoiceApplication extends InvoiceTitle {
  chargeNo: string
  invoiceType: 'NORMAL' | 'SPECIAL'
}

export function submitInvoiceApplication(
  invoice: NewInvoiceApplication,
  errand: Errand,
): Promise<{ invoiceNo?: string | null } | null> {
  return post('app/settlement/invoice', { ...invoice, taxRate: '0.06' }, { errand })
}

// ---- changed company data

/** Tells the back end which of the company's data the user has changed in a form, and why. */
export interface InputOverride {
  bizType: 'INVOICE' | 'WAREHOUSE_CHECK'
  bizNo: Id
  records: {
    fieldCode: string
    fieldName: string
    sourceType: 'UPSTREAM'
    sourceValue: string
    manualValue: string
    reason: string
  }[]
}

export function saveInputOverride(override: InputOverride, errand: Errand): Promise<unknown> {
  return post('app/common/input-override', override, { showError: false, errand })
}
