import type { Figure } from '@/core/format'
import type { Id } from '@/core/id'
import { get, post } from '@/core/request'
import { withQuery } from '@/platform/query'
import type { OrderView } from './orders'
import type { SignSubmission } from './signing'

export interface ContractParty {
  roleLabel?: string
  name?: string
  contact?: string
  phone?: string
}

export interface ContractSignRecord {
  /** "A": the buyer, "B": the seller. */
  partyRole?: string
  /** 1: signed. */
  signStatus?: Figure
  signerName?: string
  signSourceText?: string
  signTime?: string
  ipMask?: string
  signImageUrl?: string
}

export interface ContractSection {
  /** Clauses have 1 to 98, the signing block 99. */
  no?: Figure
  title?: string
  body?: string
}

/** The contract of an order. */
export interface OrderContract {
  contractName?: string
  statusText?: string
  contractNo?: string
  orderNo?: string
  contractAmount?: Figure
  effectiveDateText?: string
  esignStatusText?: string
  /** 1: both sides have to sign. */
  signRequired?: number
  signRequiredText?: string
  signedTimeText?: string
  /** How it came about. */
  formationText?: string
  myRole?: OrderView
  buyer?: ContractParty | null
  seller?: ContractParty | null
  signRecords?: ContractSignRecord[] | null
  /** Of its text. */
  hashShort?: string
  sections?: ContractSection[] | null
  canSign?: boolean
  mySigned?: boolean
  pdfReady?: boolean
}

type SharedParts = 'contractName' | 'statusText' | 'contractNo' | 'effectiveDateText' | 'esignStatusText'
type SharedStates = 'signRequired' | 'signRequiredText' | 'hashShort' | 'sections' | 'canSign' | 'mySigned' | 'pdfReady'

/** The framework of a long-term agreement. */
export interface AgreementContract extends Pick<OrderContract, SharedParts | SharedStates> {
  /** 2: in force. */
  contractStatus?: number
  /** "A": the buyer. */
  myRole?: string
  signRecords?: (ContractSignRecord & { partyRoleText?: string; signMethodText?: string })[] | null
}

// ---- of an order

export function fetchOrderContract(orderId: Id, view: OrderView): Promise<OrderContract | null> {
  return get('app/trade/contract/detail', { id: orderId, view })
}

export function signOrderContract(orderId: Id, view: OrderView, signature: SignSubmission): Promise<unknown> {
  const { password, pattern, signatureId } = signature
  return post('app/trade/contract/sign', {
    orderId,
    view,
    password,
    signatureId: signatureId || undefined,
    pattern: pattern || undefined,
  })
}

/** For `openAuthorizedPdf`. */
export function orderContractPdf(orderId: Id, view: OrderView): string {
  return withQuery('/app/trade/contract/pdf', { id: orderId, kind: 'order', view })
}

// ---- of a long-term agreement

export function fetchAgreementContract(id: Id): Promise<AgreementContract | null> {
  return get('app/trade/agreement/contract', { id })
}

export function signAgreementContract(
  agreementId: Id,
  view: OrderView,
  { password, pattern, signatureId }: SignSubmission,
): Promise<unknown> {
  return post('app/trade/agreement/contract/sign', {
    agreementId,
    view,
    password: password || undefined,
    pattern: pattern || undefined,
    signatureId: signatureId || undefined,
  })
}

export function agreementContractPdf(id: Id): string {
  return withQuery('/app/trade/contract/pdf', { id, kind: 'agreement' })
}
