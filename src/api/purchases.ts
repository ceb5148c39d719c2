import type { Figure } from '@/core/format'
import type { Id } from '@/core/id'
import type { Page, Paging } from '@/core/paged-list'
import { get, post } from '@/core/request'
import { withQuery } from '@/platform/query'
import { getPage } from './lists'
import type { DemandQuote } from './quotes'

/** What the user himself looks for. */
export interface PurchaseDemand {
  id: Id
  purchaseNo?: string
  variety?: string
  categoryName?: string
  grade?: string
  /** A code of `PURCHASE_STATUS`. */
  status?: number
  /** A code of `AUDIT_STATUS_OPTIONS`. */
  auditStatus?: number
  /** Why it was rejected. */
  auditRemark?: string
  /** How often it is bought, in words. */
  freqText?: string
  /** The quantity in words. */
  quantityText?: string
  /** "unlimited" without a fixed quantity. */
  quantityMode?: string | number
  quantity?: Figure
  /** Still open for quotes. */
  remainingQuantity?: Figure
  unit?: string
  /** For a unit. */
  expectPrice?: Figure
  expectOrigin?: string
  receiveAddress?: string
  deliveryTimeText?: string
  /** The company. */
  publisherName?: string
  /** Quotes received. */
  quoteCount?: number
  lowestUnitPrice?: Figure
  /** Whose quote was chosen. */
  selectedSupplierName?: string
  dealPrice?: Figure
  createTime?: string
  /** Without an end when it is missing. */
  validUntil?: string
  /** When it was dealt or has ended. */
  completeTime?: string
  closable?: boolean
  editable?: boolean
}

/** What a buyer looks for, as everybody sees it in the market. */
export interface PublicDemand {
  id: Id
  variety?: string
  categoryName?: string
  /** How often it is bought, in words. */
  freqText?: string
  /** The quantity in words. */
  quantityText?: string
  /** "unlimited" without a fixed quantity. */
  quantityMode?: string | number
  quantity?: Figure
  unit?: string
  /** For a unit. */
  expectPrice?: Figure
  expectOrigin?: string
  deliveryTimeText?: string
  receiveAddress?: string
  remark?: string
  /** By a person, not for a company. */
  publisherPersonal?: boolean
  publisherName?: string
  publisherCompany?: string
  publisherCompanyShortName?: string
  publisherDealCount?: number
  /** "企业认证" for a company. */
  certType?: string
}

/** The whole of it, with what the user may do. */
export interface DemandDetail extends PublicDemand {
  purchaseNo?: string
  statusText?: string
  unitId?: Id
  remainingQuantity?: Figure
  /** The quality that is asked for. */
  spec?: string
  /** Where the variety comes from. */
  origin?: string
  /** A code of `DELIVERY_TYPE_OPTIONS`. */
  deliveryType?: number
  payTiming?: number
  purpose?: string
  createTime?: string
  validUntil?: string
  /** In ms or as text; without an end when it is missing. */
  quoteDeadline?: number | string
  quoteCount?: number
  publisherPublishCount?: number
  publisherDealtCount?: number
  /** The user has published it. */
  mine?: boolean
  canQuote?: boolean
  /** Why he can't. */
  quoteClosedReason?: string
  myQuote?: Pick<DemandQuote, 'id' | 'unitPrice' | 'unit' | 'quoteStatus' | 'statusText' | 'orderId'> | null
  /** His quote is still in force. */
  myQuoteActive?: boolean
  favorited?: boolean
}

export interface PurchaseCounts {
  pendingAudit?: number
  publicizing?: number
  partiallyDealt?: number
  /** Quotes received. */
  quotes?: number
}

export function fetchDemandPage(
  query: Paging & { keyword?: string; categoryId?: Id; sort?: string },
): Promise<Page<PublicDemand>> {
  return getPage('app/trade/purchase/page', query)
}

export function getPurchaseDetail(id: Id): Promise<DemandDetail | null> {
  return get('app/trade/purchase/detail', { id })
}

/** The user's own demands, in which the back end calls some fields otherwise. */
interface OwnDemand extends PurchaseDemand {
  varietyText?: string
  unitName?: string
  deliveryAddrText?: string
  expectOriginText?: string
}

/** The tabs of the user's own demands. */
export type PurchaseTab = 'ongoing' | 'done' | 'ended'

export async function listMyPurchases(
  query: Paging & { tab?: PurchaseTab; keyword?: string },
): Promise<Page<PurchaseDemand>> {
  const page = await getPage<OwnDemand>('app/trade/purchase/mine/page', query)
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
  return get('app/trade/purchase/count')
}

/** Answers the new state, or nothing. */
export function setPurchaseFavorite(purchaseId: Id, favorite = true): Promise<boolean | null> {
  return post('app/trade/purchase/favorite', { purchaseId, favorite })
}

export function closePurchase(id: Id): Promise<unknown> {
  return post(withQuery('app/trade/purchase/close', { id }))
}
