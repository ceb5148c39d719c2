import type { Page, Paging } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import type { Errand } from '@/core/request/errand'
import { get, post } from '@/core/request/request'
import { getList, getPage } from './lists'
import { withNumbers } from './numbers'

// Long-term agreements: negotiated in versions of their terms, signed, then fulfilled period by period.

/** The texts for its codes are in `domain/agreement-const`. */
export interface Agreement {
  agreementId: Id
  /** Lists send this in place of `agreementId`. */
  id?: Id | null
  agreementNo?: string | null
  agreementStatus: number
  /** How the price is set. */
  agreementMode: number
  initiatorSide?: number | null
  /** "BUYER" or "SELLER"; "PLATFORM" for those who run the market. Any other value: no side. */
  mySide?: string | null
  /** The user's company has started it. */
  mine?: boolean | null
  /** The user's side has yet to accept the negotiation. */
  pendingMyAccept?: boolean | null
  mySigned?: boolean | null
  /** The current version of the terms. Only in lists. */
  latestTerm?: Pick<AgreementTerm, 'termStatus' | 'mine'> | null
  /** Missing until this side has accepted the negotiation. The same goes for `sellerName`. */
  buyerName?: string | null
  sellerName?: string | null

  varietyText?: string | null
  specText?: string | null
  unitName?: string | null
  /** Price per unit. If the price is not fixed, the negotiation starts with it. */
  execPrice?: Numeric
  totalQty?: Numeric
  fulfilledQty?: Numeric
  /** In per cent. */
  fulfillRate?: Numeric
  startDate?: string | null
  endDate?: string | null
  /** Days until the agreement ends. Negative once it has ended. */
  expireInDays?: Numeric
  planPeriod?: number | null
  settlePeriod?: number | null
  deliveryAddr?: string | null
}

/** A version of the terms. */
export interface AgreementTerm {
  termId: Id
  versionNo?: number | null
  termStatus: number
  /** Proposed by the user's side. */
  mine?: boolean | null
  proposeName?: string | null
  execPrice?: Numeric
  totalQty?: Numeric
  startDate?: string | null
  endDate?: string | null
  termsText?: string | null
  rejectRemark?: string | null
  createTime?: string | null
}

/** A period of supply under an agreement. */
export interface AgreementPlan {
  planId: Id
  periodNo?: number | null
  periodName?: string | null
  planStatus: number
  planStartDate?: string | null
  planEndDate?: string | null
  planQty?: Numeric
  actualQty?: Numeric
  unitName?: string | null
  /** 0 until a price is agreed. */
  execPrice?: Numeric
  suggestPrice?: Numeric
  /** The market price that the agreed price is based on. */
  settleBasePrice?: Numeric
  /** Shown if there is no `settleBasePrice`. */
  basePriceNote?: string | null
  /** 1: both sides have confirmed the price. */
  priceConfirmed?: number | null
  /** Who has proposed the price. 1: the seller, 2: the buyer, 0: nobody. */
  priceProposeSide?: number | null
  orderCount?: number | null
  /** The total of the period's orders. */
  actualAmount?: Numeric
  remainingQty?: Numeric
  canOrder?: boolean | null
  /** Why the period's delivery can't be ordered. */
  orderBlockReason?: string | null
}

export interface AgreementTimelineEntry {
  logId: Id
  actionName?: string | null
  createTime?: string | null
  remark?: string | null
}

/** The average price of recent deals. */
export interface AgreementMarketPrice {
  sampleCount?: number | null
  avgPrice?: Numeric
  windowDays?: number | null
  /** Why there is no average. */
  note?: string | null
}

/** An order under an agreement. */
export interface FulfilRow {
  orderId?: Id | null
  orderNo?: string | null
  orderStatus?: number | null
  agreementNo?: string | null
  productName?: string | null
  varietyText?: string | null
  periodName?: string | null
  periodNo?: number | null
  quantity?: Numeric
  unitName?: string | null
  unitPrice?: Numeric
  orderAmount?: Numeric
  /** The quantities of the period. */
  planQty?: Numeric
  planActualQty?: Numeric
  /** The quantities of the whole agreement. */
  totalQty?: Numeric
  fulfilledQty?: Numeric
  fulfillRate?: Numeric
  mySide?: string | null
  mySideLabel?: string | null
  createTime?: string | null
}

/** Set one of the filters at most. */
export interface AgreementQuery extends Paging {
  queryTodo?: true
  queryAgreementStatus?: number
  /** Codes joined by commas. */
  queryAgreementStatusList?: string
  queryExpireInDays?: number
}

/** The first terms of an agreement. */
export interface AgreementStart {
  requestId: string
  agreementMode: number
  execPrice: number | null
  totalQty: number | null
  /** 0: no minimum. Likewise, a `qtyUpperLimit` of 0 means no maximum. */
  minOrderQty: number
  qtyUpperLimit: number
  startDate: string
  endDate: string
  planPeriod: number
  settlePeriod: number
  payTiming: number
  deliveryType: number
  deliveryAddr: string | null
  specText: string | null
  originText: string | null
  markupRatio: number | null
  priceFloatLimit: number
  installPlanDesc: string | null
  remark: string | null
  contractUnitId: Id | null
  sourceOrderId: Id | null
  /** Whether the order from which the agreement was started counts towards the first period. */
  absorbSourceOrder: boolean
}

type NewAgreement = { agreementId?: Id | null; id?: Id | null } | null

const NUMBERS = {
  agreementStatus: true,
  agreementMode: true,
  initiatorSide: true,
  termStatus: true,
  planPeriod: true,
  settlePeriod: true,
  sampleCount: true,
  windowDays: true,
  versionNo: true,
  periodNo: true,
  planStatus: true,
  priceConfirmed: true,
  priceProposeSide: true,
  orderCount: true,
  orderStatus: true,
}

export function fetchAgreementPage(query: AgreementQuery): Promise<Page<Agreement>> {
  return withNumbers(getPage('app/trade/agreement/page', query), NUMBERS)
}

/** Some answers contain the id of the agreement only as `id`. */
export async function fetchAgreementDetail(id: Id): Promise<Agreement | null> {
  const agreement = await withNumbers(get<Agreement | null>('app/trade/agreement/detail', { id }), NUMBERS)
  return agreement && { ...agreement, agreementId: agreement.agreementId ?? id }
}

/** Oldest first. */
export function fetchAgreementTimeline(id: Id): Promise<AgreementTimelineEntry[]> {
  return getList(`app/trade/agreement/timeline/${id}`)
}

/** Starts the negotiation of an agreement, from an order, a listing or a purchase demand. */
export function startAgreement(
  source: 'order' | 'product' | 'purchase',
  sourceId: Id,
  start: AgreementStart,
  errand: Errand,
): Promise<NewAgreement> {
  return post(`app/trade/agreement/from-${source}/${sourceId}`, start, { errand })
}

/** For the other side: accepts the negotiation. */
export function acceptAgreement(id: Id, errand: Errand): Promise<unknown> {
  return post(`app/trade/agreement/accept/${id}`, undefined, { errand })
}

export function terminateAgreement(id: Id, remark: string, errand: Errand): Promise<unknown> {
  return post(`app/trade/agreement/terminate/${id}`, { remark }, { errand })
}

export function cancelAgreement(id: Id, remark: string | null, errand: Errand): Promise<unknown> {
  return post(`app/trade/agreement/cancel/${id}`, { remark }, { errand })
}

export function renewAgreement(
  id: Id,
  terms: Pick<AgreementStart, 'agreementMode' | 'execPrice' | 'totalQty' | 'startDate' | 'endDate'>,
  errand: Errand,
): Promise<NewAgreement> {
  return post(`app/trade/agreement/renew/${id}`, terms, { errand })
}

export function fetchAgreementMarketPrice(id: Id): Promise<AgreementMarketPrice | null> {
  return withNumbers(get(`app/trade/agreement/marketPrice/${id}`), NUMBERS)
}

// ---- terms

/** The newest version first. */
export function fetchAgreementTerms(agreementId: Id): Promise<AgreementTerm[]> {
  return withNumbers(getList(`app/trade/agreement/terms/${agreementId}`), NUMBERS)
}

export function proposeAgreementTerm(
  term: {
    agreementId: Id
    execPrice: number
    totalQty: number
    startDate?: string
    endDate?: string
    termsText: string | null
  },
  errand: Errand,
): Promise<unknown> {
  return post('app/trade/agreement/term/propose', term, { errand })
}

export function confirmAgreementTerm(termId: Id, errand: Errand): Promise<unknown> {
  return post(`app/trade/agreement/term/confirm/${termId}`, undefined, { errand })
}

export function rejectAgreementTerm(termId: Id, remark: string, errand: Errand): Promise<unknown> {
  return post(`app/trade/agreement/term/reject/${termId}`, { remark }, { errand })
}

/** Ends the negotiation. The agreement can then be signed. */
export function lockAgreementTerms(agreementId: Id, errand: Errand): Promise<unknown> {
  return post(`app/trade/agreement/term/lock/${agreementId}`, undefined, { errand })
}

// ---- periods

export function fetchAgreementPlans(agreementId: Id): Promise<AgreementPlan[]> {
  return withNumbers(getList(`app/trade/agreement/plans/${agreementId}`), NUMBERS)
}

export function proposePlanPrice(
  price: {
    planId: Id
    execPrice: number
    /** The market price that the proposed price is based on. */
    basePrice: number | null
    remark: string | null
  },
  errand: Errand,
): Promise<unknown> {
  return post('app/trade/agreement/plan/price', price, { errand })
}

export function confirmPlanPrice(planId: Id, errand: Errand): Promise<unknown> {
  return post(`app/trade/agreement/plan/price/confirm/${planId}`, undefined, { errand })
}

/** Orders the delivery of a period, or a part of it. */
export function createPlanOrder(
  order: {
    planId: Id
    quantity: number
    requestId: string
    remark: string | null
  },
  errand: Errand,
): Promise<{ orderId?: Id | null; id?: Id | null } | null> {
  return post(`app/trade/agreement/plan/${order.planId}/order`, order, { errand })
}

export function fetchFulfilPage(query: Paging & { agreementId?: Id }): Promise<Page<FulfilRow>> {
  return withNumbers(getPage('app/trade/agreement/fulfill/list', query), NUMBERS)
}
