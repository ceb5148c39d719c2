import type { Errand } from '@/core/request/errand'
import type { Figure } from '@/core/format/numbers'
import type { Id } from '@/core/format/id'
import type { Page, Paging } from '@/core/data/use-paged-list'
import { get, post } from '@/core/request/request'
import { withQuery } from '@/platform/query'
import { getPage } from './lists'
import type { DemandQuote } from './quotes'
import { withNumbers } from './numbers'

/** What the user himself looks for. */
export interface PurchaseDemand {
  id: Id
  purchaseNo?: string | null
  variety?: string | null
  categoryName?: string | null
  grade?: string | null
  /** A code of `PURCHASE_STATUS`. */
  status?: number | null
  /** A code of `AUDIT_STATUS_OPTIONS`. */
  auditStatus?: number | null
  /** Why it was rejected. */
  auditRemark?: string | null
  /** How often it is bought, in words. */
  freqText?: string | null
  /** The quantity in words. */
  quantityText?: string | null
  /** "unlimited" without a fixed quantity. */
  quantityMode?: string | number | null
  quantity?: Figure
  /** Still open for quotes. */
  remainingQuantity?: Figure
  unit?: string | null
  /** For a unit. */
  expectPrice?: Figure
  expectOrigin?: string | null
  receiveAddress?: string | null
  deliveryTimeText?: string | null
  /** The company. */
  publisherName?: string | null
  /** Quotes received. */
  quoteCount?: number | null
  lowestUnitPrice?: Figure
  /** Whose quote was chosen. */
  selectedSupplierName?: string | null
  dealPrice?: Figure
  createTime?: string | null
  /** Without an end when it is missing. */
  validUntil?: string | null
  /** When it was dealt or has ended. */
  completeTime?: string | null
  closable?: boolean | null
  editable?: boolean | null
}

/** What a buyer looks for, as everybody sees it in the market. */
export interface PublicDemand {
  id: Id
  variety?: string | null
  categoryName?: string | null
  /** How often it is bought, in words. */
  freqText?: string | null
  /** The quantity in words. */
  quantityText?: string | null
  /** "unlimited" without a fixed quantity. */
  quantityMode?: string | number | null
  quantity?: Figure
  unit?: string | null
  /** For a unit. */
  expectPrice?: Figure
  expectOrigin?: string | null
  deliveryTimeText?: string | null
  receiveAddress?: string | null
  remark?: string | null
  /** By a person, not for a company. */
  publisherPersonal?: boolean | null
  publisherName?: string | null
  publisherCompany?: string | null
  publisherCompanyShortName?: string | null
  publisherDealCount?: number | null
  /** "企业认证" for a company. */
  certType?: string | null
}

/** The whole of it, with what the user may do. */
export interface DemandDetail extends PublicDemand {
  purchaseNo?: string | null
  statusText?: string | null
  unitId?: Id | null
  remainingQuantity?: Figure
  /** The quality that is asked for. */
  spec?: string | null
  /** Where the variety comes from. */
  origin?: string | null
  /** A code of `DELIVERY_TYPE_OPTIONS`. */
  deliveryType?: number | null
  payTiming?: number | null
  purpose?: string | null
  createTime?: string | null
  validUntil?: string | null
  /** In ms or as text; without an end when it is missing. */
  quoteDeadline?: number | string | null
  quoteCount?: number | null
  publisherPublishCount?: number | null
  publisherDealtCount?: number | null
  /** The user has published it. */
  mine?: boolean | null
  canQuote?: boolean | null
  /** Why he can't. */
  quoteClosedReason?: string | null
  myQuote?: Pick<DemandQuote, 'id' | 'unitPrice' | 'unit' | 'quoteStatus' | 'statusText' | 'orderId'> | null
  /** His quote is still in force. */
  myQuoteActive?: boolean | null
  favorited?: boolean | null
}

export interface PurchaseCounts {
  pendingAudit?: number | null
  publicizing?: number | null
  partiallyDealt?: number | null
  /** Quotes received. */
  quotes?: number | null
}

const NUMBERS = {
  publisherDealCount: true,
  deliveryType: true,
  payTiming: true,
  quoteCount: true,
  publisherPublishCount: true,
  publisherDealtCount: true,
  quoteStatus: true,
  status: true,
  auditStatus: true,
  pendingAudit: true,
  publicizing: true,
  partiallyDealt: true,
  quotes: true,
}

export function fetchDemandPage(
  query: Paging & { keyword?: string; categoryId?: Id; sort?: string },
): Promise<Page<PublicDemand>> {
  return withNumbers(getPage('app/trade/purchase/page', query), NUMBERS)
}

export function getPurchaseDetail(id: Id): Promise<DemandDetail | null> {
  return withNumbers(get('app/trade/purchase/detail', { id }), NUMBERS)
}

/** The user's own demands, in which the back end calls some fields otherwise. */
interface OwnDemand extends PurchaseDemand {
  varietyText?: string | null
  unitName?: string | null
  deliveryAddrText?: string | null
  expectOriginText?: string | null
}

/** The tabs of the user's own demands. */
export type PurchaseTab = 'ongoing' | 'done' | 'ended'

export async function listMyPurchases(
  query: Paging & { tab?: PurchaseTab; keyword?: string },
): Promise<Page<PurchaseDemand>> {
  const page = await withNumbers(getPage<OwnDemand>('app/trade/purchase/mine/page', query), NUMBERS)
  return { ...page, rows: page.rows.map(withUsualNames) }
}

function withUsualNames(demand: OwnDemand): PurchaseDemand {
  const { variety, varietyText, unit, unitName, receiveAddress, deliveryAddrText, expectOrigin, expectOriginText } =
    demand
  return {
    ...demand,
    variety: variety || varietyText,
    unit: unit || unitName,
    receiveAddress: receiveAddress || deliveryAddrText,
    expectOrigin: expectOrigin || expectOriginText,
  }
}

export function countMyPurchases(): Promise<PurchaseCounts | null> {
  return withNumbers(get('app/trade/purchase/count'), NUMBERS)
}

/** Answers the new state, or nothing. */
export function setPurchaseFavorite(purchaseId: Id, favorite = true, errand: Errand): Promise<boolean | null> {
  return post('app/trade/purchase/favorite', { purchaseId, favorite }, { errand })
}

export function closePurchase(id: Id, errand: Errand): Promise<unknown> {
  return post(withQuery('app/trade/purchase/close', { id }), undefined, { errand })
}
