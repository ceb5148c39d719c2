import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import type { Errand } from '@/core/request/errand'
import { get, post } from '@/core/request/request'
import { withQuery } from '@/platform/query'
import { withNumbers } from './numbers'
import type { OrderView } from './orders'
import type { SignSubmission } from './signing'

export interface ContractParty {
  roleLabel?: string | null
  name?: string | null
  contact?: string | null
  phone?: string | null
}

export interface ContractSignRecord {
  /** "A": the buyer, "B": the seller. */
  partyRole?: string | null
  /** 1: signed. */
  signStatus?: Numeric
  signerName?: string | null
  signSourceText?: string | null
  signTime?: string | null
  ipMask?: string | null
  signImageUrl?: string | null
}

export interface ContractSection {
  /** 1 to 98: clauses, 99: the signatures. */
  no?: Numeric
  title?: string | null
  body?: string | null
}

export interface OrderContract {
  contractName?: string | null
  statusText?: string | null
  contractNo?: string | null
  orderNo?: string | null
  contractAmount?: Numeric
  effectiveDateText?: string | null
  esignStatusText?: string | null
  /** 1: both sides have to sign. All other values: the contract is valid without signatures. */
  signRequired?: number | null
  signRequiredText?: string | null
  signedTimeText?: string | null
  /** A text about how the contract came about. */
  formationText?: string | null
  myRole?: OrderView | null
  buyer?: ContractParty | null
  seller?: ContractParty | null
  signRecords?: ContractSignRecord[] | null
  /** A short hash of the contract's text. */
  hashShort?: string | null
  sections?: ContractSection[] | null
  canSign?: boolean | null
  mySigned?: boolean | null
  pdfReady?: boolean | null
}

type SharedFields =
  | 'contractName'
  | 'statusText'
  | 'contractNo'
  | 'effectiveDateText'
  | 'esignStatusText'
  | 'signRequired'
  | 'signRequiredText'
  | 'hashShort'
  | 'sections'
  | 'canSign'
  | 'mySigned'
  | 'pdfReady'

/** The framework contract of a long-term agreement. */
export interface AgreementContract extends Pick<OrderContract, SharedFields> {
  /** 2: in force. */
  contractStatus?: number | null
  /** "A": the user is the buyer. All other values: the seller. */
  myRole?: string | null
  signRecords?: (ContractSignRecord & { partyRoleText?: string | null; signMethodText?: string | null })[] | null
}

// ---- contracts of orders

export function fetchOrderContract(orderId: Id, view: OrderView): Promise<OrderContract | null> {
  return withNumbers(get('app/trade/contract/detail', { id: orderId, view }), { signRequired: true })
}

export function signOrderContract(
  orderId: Id,
  view: OrderView,
  signature: SignSubmission,
  errand: Errand,
): Promise<unknown> {
  const { password, pattern, signatureId } = signature
  return post(
    'app/trade/contract/sign',
    {
      orderId,
      view,
      password,
      signatureId: signatureId || undefined,
      pattern: pattern || undefined,
    },
    { errand },
  )
}

/** The path of the PDF, for `openAuthorizedPdf`. */
export function orderContractPdf(orderId: Id, view: OrderView): string {
  return withQuery('/app/trade/contract/pdf', { id: orderId, kind: 'order', view })
}

// ---- contracts of long-term agreements

export function fetchAgreementContract(id: Id): Promise<AgreementContract | null> {
  return withNumbers(get('app/trade/agreement/contract', { id }), { contractStatus: true, signRequired: true })
}

export function signAgreementContract(
  agreementId: Id,
  view: OrderView,
  { password, pattern, signatureId }: SignSubmission,
  errand: Errand,
): Promise<unknown> {
  return post(
    'app/trade/agreement/contract/sign',
    {
      agreementId,
      view,
      password: password || undefined,
      pattern: pattern || undefined,
      signatureId: signatureId || undefined,
    },
    { errand },
  )
}

/** The path of the PDF, for `openAuthorizedPdf`. */
export function agreementContractPdf(id: Id): string {
  return withQuery('/app/trade/contract/pdf', { id, kind: 'agreement' })
}
