import type { Page, Paging } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import type { Errand } from '@/core/request/errand'
import { get, post } from '@/core/request/request'
import { getList, getPage } from './lists'
import { withNumbers } from './numbers'

// Long-term agreements (长协) between a buyer and a seller. One side starts the agreement, and the other one accepts the
// negotiation. Then they propose versions of the terms until both agree. Once both have signed, the goods are supplied
// period by period.

/** A long-term agreement. `domain/agreement-const.ts` has the texts for its codes. */
export interface Agreement {
  agreementId: Id
  /** Some answers have this instead of `agreementId`. */
  id?: Id | null
  agreementNo?: string | null
  agreementStatus: number
  /** How the price is set. 1: fixed, 2: follows the market, 3: negotiated for each period. */
  agreementMode: number
  /** Who has started the agreement. 1: the seller, 2: the buyer. */
  initiatorSide?: number | null
  /** "BUYER", "SELLER", or "PLATFORM" for the market's staff. Empty for all other users. */
  mySide?: string | null
  /** The user's company has started the agreement. */
  mine?: boolean | null
  /** The other side has started the agreement, and the user's side has not accepted the negotiation yet. */
  pendingMyAccept?: boolean | null
  mySigned?: boolean | null
  /** The current version of the terms. Only in lists. */
  latestTerm?: Pick<AgreementTerm, 'termStatus' | 'mine'> | null
  /** Missing if the seller has started the agreement, until the buyer accepts the negotiation. `sellerName` likewise. */
  buyerName?: string | null
  sellerName?: string | null

  varietyText?: string | null
  specText?: string | null
  unitName?: string | null
  /** Yuan per unit. If `agreementMode` is not 1, this is only the price with which the negotiation starts. */
  execPrice?: Numeric
  totalQty?: Numeric
  fulfilledQty?: Numeric
  /** The supplied part of `totalQty`, in per cent. */
  fulfillRate?: Numeric
  startDate?: string | null
  endDate?: string | null
  /** Days until `endDate`. Negative after that day. */
  expireInDays?: Numeric
  planPeriod?: number | null
  settlePeriod?: number | null
  deliveryAddr?: string | null
}

/** A version of an agreement's terms. */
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
  /** The price that was proposed or agreed on, in yuan per unit. 0 or missing if there is none yet. */
  execPrice?: Numeric
  suggestPrice?: Numeric
  /** The market price that `execPrice` is based on. */
  settleBasePrice?: Numeric
  /** A note to show if there is no `settleBasePrice`. */
  basePriceNote?: string | null
  /** 1: both sides have agreed on `execPrice`. */
  priceConfirmed?: number | null
  /** Who has proposed `execPrice`. 1: the seller, 2: the buyer, 0: nobody. */
  priceProposeSide?: number | null
  orderCount?: number | null
  /** The total of the period's orders, in yuan. */
  actualAmount?: Numeric
  remainingQty?: Numeric
  /** The user can create an order for the period's delivery. Only sellers can. */
  canOrder?: boolean | null
  /** Why the seller can't create an order for the period now. */
  orderBlockReason?: string | null
}

export interface AgreementTimelineEntry {
  logId: Id
  actionName?: string | null
  createTime?: string | null
  remark?: string | null
}

/** The average price of `sampleCount` deals in the same variety, from the last `windowDays` days. */
export interface AgreementMarketPrice {
  sampleCount?: number | null
  avgPrice?: Numeric
  windowDays?: number | null
  /** Why there is no average. */
  note?: string | null
}

/** An order for a period's delivery, with the progress of the period and of the whole agreement. */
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
  /** The planned quantity of the period. `planActualQty` is the supplied one. */
  planQty?: Numeric
  planActualQty?: Numeric
  /** The quantity of the whole agreement. `fulfilledQty` is the supplied part, `fulfillRate` the same in per cent. */
  totalQty?: Numeric
  fulfilledQty?: Numeric
  fulfillRate?: Numeric
  mySide?: string | null
  mySideLabel?: string | null
  createTime?: string | null
}

/** Set at most one of the filters. */
export interface AgreementQuery extends Paging {
  /** Only agreements that are waiting for the user. */
  queryTodo?: true
  queryAgreementStatus?: number
  /** Codes joined by commas, such as "3,4,5,6". */
  queryAgreementStatusList?: string
  /** Only agreements that end within this number of days. */
  queryExpireInDays?: number
}

/** What the user fills in to start an agreement. */
export interface AgreementStart {
  requestId: string
  agreementMode: number
  execPrice: number | null
  totalQty: number | null
  /** The smallest quantity of a delivery. 0: no minimum. */
  minOrderQty: number
  /** The app always sends 0: no maximum. */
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
  /** How much the price lies above the market price. 0.05 means 5 %. */
  markupRatio: number | null
  /** How far the price may rise or fall, in per cent. 0: no limit. */
  priceFloatLimit: number
  installPlanDesc: string | null
  remark: string | null
  contractUnitId: Id | null
  sourceOrderId: Id | null
  /** Whether the order `sourceOrderId` counts towards the first period. */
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

/** The answer may have only `id`, so this fills in `agreementId`. */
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

/** Accepts the negotiation that the other side has started. */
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

/** Makes the agreed version final. This ends the negotiation, and the agreement can be signed. */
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

/** For the seller: creates the order for a period's delivery, or for a part of it. */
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
