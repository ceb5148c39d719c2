import type { Errand } from '@/core/request/errand'
import type { Figure } from '@/core/format/numbers'
import type { Id } from '@/core/format/id'
import type { Page, Paging } from '@/core/data/use-paged-list'
import { get, post } from '@/core/request/request'
import { getList, getPage } from './lists'
import { withNumbers } from './numbers'

// Long-term agreements: negotiated in versions of their terms, signed, then fulfilled period by period.

/** The words for its codes stand in domain/agreement-const. */
export interface Agreement {
  agreementId: Id
  /** In place of `agreementId` in lists. */
  id?: Id | null
  agreementNo?: string | null
  agreementStatus: number
  /** How the price is set. */
  agreementMode: number
  initiatorSide?: number | null
  /** "BUYER", "SELLER", "PLATFORM" for who runs the market; else no side. */
  mySide?: string | null
  /** The user's company has started it. */
  mine?: boolean | null
  /** The user's side has yet to take it up. */
  pendingMyAccept?: boolean | null
  mySigned?: boolean | null
  /** The current version, in lists. */
  latestTerm?: Pick<AgreementTerm, 'termStatus' | 'mine'> | null
  /** Without a name while that side has not taken it up. */
  buyerName?: string | null
  sellerName?: string | null

  varietyText?: string | null
  specText?: string | null
  unitName?: string | null
  /** For a unit. Where the price is not fixed, talks begin with it. */
  execPrice?: Figure
  totalQty?: Figure
  fulfilledQty?: Figure
  /** In per cent. */
  fulfillRate?: Figure
  startDate?: string | null
  endDate?: string | null
  /** Below 0 once it has ended. */
  expireInDays?: Figure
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
  execPrice?: Figure
  totalQty?: Figure
  startDate?: string | null
  endDate?: string | null
  termsText?: string | null
  rejectRemark?: string | null
  createTime?: string | null
}

/** A period of supply. */
export interface AgreementPlan {
  planId: Id
  periodNo?: number | null
  periodName?: string | null
  planStatus: number
  planStartDate?: string | null
  planEndDate?: string | null
  planQty?: Figure
  actualQty?: Figure
  unitName?: string | null
  /** 0 while none is agreed. */
  execPrice?: Figure
  suggestPrice?: Figure
  /** The market's price that it refers to. */
  settleBasePrice?: Figure
  /** In place of that price. */
  basePriceNote?: string | null
  /** 1: by both sides. */
  priceConfirmed?: number | null
  /** 1: the seller, 2: the buyer, 0: nobody. */
  priceProposeSide?: number | null
  orderCount?: number | null
  /** What these orders cost. */
  actualAmount?: Figure
  remainingQty?: Figure
  canOrder?: boolean | null
  /** Why it can't be ordered. */
  orderBlockReason?: string | null
}

export interface AgreementTimelineEntry {
  logId: Id
  actionName?: string | null
  createTime?: string | null
  remark?: string | null
}

/** The average of recent deals. */
export interface AgreementMarketPrice {
  sampleCount?: number | null
  avgPrice?: Figure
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
  quantity?: Figure
  unitName?: string | null
  unitPrice?: Figure
  orderAmount?: Figure
  /** Of its period. */
  planQty?: Figure
  planActualQty?: Figure
  /** Of the whole agreement. */
  totalQty?: Figure
  fulfilledQty?: Figure
  fulfillRate?: Figure
  mySide?: string | null
  mySideLabel?: string | null
  createTime?: string | null
}

/** One filter at most. */
export interface AgreementQuery extends Paging {
  queryTodo?: true
  queryAgreementStatus?: number
  /** Codes joined by commas. */
  queryAgreementStatusList?: string
  queryExpireInDays?: number
}

/** What an agreement begins with. */
export interface AgreementStart {
  requestId: string
  agreementMode: number
  execPrice: number | null
  totalQty: number | null
  /** 0 for none, like the next. */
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
  /** The order that it grows out of counts for the first period. */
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

/** Some answers have the agreement's id as `id` only. */
export async function fetchAgreementDetail(id: Id): Promise<Agreement | null> {
  const agreement = await withNumbers(get<Agreement | null>('app/trade/agreement/detail', { id }), NUMBERS)
  return agreement && { ...agreement, agreementId: agreement.agreementId ?? id }
}

/** Oldest first. */
export function fetchAgreementTimeline(id: Id): Promise<AgreementTimelineEntry[]> {
  return getList(`app/trade/agreement/timeline/${id}`)
}

/** From an order, a listing or a purchase demand. */
export function startAgreement(
  source: 'order' | 'product' | 'purchase',
  sourceId: Id,
  start: AgreementStart,
  errand: Errand,
): Promise<NewAgreement> {
  return post(`app/trade/agreement/from-${source}/${sourceId}`, start, { errand })
}

/** The other side takes up the negotiation. */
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

/** Ends the negotiation: the agreement can be signed. */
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
    /** The market's price that it refers to. */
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

/** Orders the period's delivery, or a part of it. */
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
