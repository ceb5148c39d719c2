import type { Page, Paging } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import type { Errand } from '@/core/request/errand'
import { get, post } from '@/core/request/request'
import { withQuery } from '@/platform/query'
import { getPage } from './lists'
import { withNumbers } from './numbers'
import type { DemandQuote } from './quotes'

/** One of the user's own purchase demands. */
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
  /** Why the demand was rejected. */
  auditRemark?: string | null
  /** How often the buyer needs the goods, such as "每周". */
  freqText?: string | null
  /** The quantity with its unit, such as "2000斤". */
  quantityText?: string | null
  /** "unlimited" or 2: no fixed quantity. */
  quantityMode?: string | number | null
  quantity?: Numeric
  /** The quantity that the user still wants to buy. */
  remainingQuantity?: Numeric
  unit?: string | null
  /** The price per unit that the buyer expects. 0: to be agreed. */
  expectPrice?: Numeric
  expectOrigin?: string | null
  receiveAddress?: string | null
  deliveryTimeText?: string | null
  /** The company that has published the demand. */
  publisherName?: string | null
  quoteCount?: number | null
  lowestUnitPrice?: Numeric
  /** The supplier whose quote was chosen. */
  selectedSupplierName?: string | null
  dealPrice?: Numeric
  createTime?: string | null
  /** Missing: no end date. */
  validUntil?: string | null
  /** When the demand ended: the whole quantity was bought, or the demand was closed or expired. */
  completeTime?: string | null
  closable?: boolean | null
  editable?: boolean | null
}

/** A purchase demand, as suppliers see it in the market. */
export interface PublicDemand {
  id: Id
  variety?: string | null
  categoryName?: string | null
  /** How often the buyer needs the goods, such as "每周". */
  freqText?: string | null
  /** The quantity with its unit, such as "2000斤". */
  quantityText?: string | null
  /** "unlimited" or 2: no fixed quantity. */
  quantityMode?: string | number | null
  quantity?: Numeric
  unit?: string | null
  /** The price per unit that the buyer expects. 0: to be agreed. */
  expectPrice?: Numeric
  expectOrigin?: string | null
  deliveryTimeText?: string | null
  receiveAddress?: string | null
  remark?: string | null
  /** Published by a person, not by a company. */
  publisherPersonal?: boolean | null
  publisherName?: string | null
  publisherCompany?: string | null
  publisherCompanyShortName?: string | null
  publisherDealCount?: number | null
  /** The certification of the buyer: "企业认证" for a company. */
  certType?: string | null
}

/** A demand with all its terms, and what the user can do with it. */
export interface DemandDetail extends PublicDemand {
  purchaseNo?: string | null
  statusText?: string | null
  unitId?: Id | null
  remainingQuantity?: Numeric
  /** The quality that the buyer wants. */
  spec?: string | null
  /** Where the variety is grown. The region that the buyer prefers is in `expectOrigin`. */
  origin?: string | null
  /** A code of `DELIVERY_TYPE_OPTIONS`. */
  deliveryType?: number | null
  payTiming?: number | null
  purpose?: string | null
  createTime?: string | null
  validUntil?: string | null
  /** In ms or as text. Missing: no end date. */
  quoteDeadline?: number | string | null
  quoteCount?: number | null
  /** How many demands the buyer has published, and how many of them have led to a deal. */
  publisherPublishCount?: number | null
  publisherDealtCount?: number | null
  /** The user has published the demand. */
  mine?: boolean | null
  canQuote?: boolean | null
  /** Why the user can't send a quote. */
  quoteClosedReason?: string | null
  myQuote?: Pick<DemandQuote, 'id' | 'unitPrice' | 'unit' | 'quoteStatus' | 'statusText' | 'orderId'> | null
  /** The user's own quote is still valid. */
  myQuoteActive?: boolean | null
  favorited?: boolean | null
}

export interface PurchaseCounts {
  pendingAudit?: number | null
  publicizing?: number | null
  partiallyDealt?: number | null
  /** The number of quotes received. */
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

/** One of the user's own demands, as the back end sends it. Some fields may have other names. */
interface OwnDemand extends PurchaseDemand {
  varietyText?: string | null
  unitName?: string | null
  deliveryAddrText?: string | null
  expectOriginText?: string | null
}

/** 'done': the whole quantity was bought. 'ended': closed or expired. */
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

/** Resolves to whether the demand is a favourite now. null if the back end doesn't say. */
export function setPurchaseFavorite(purchaseId: Id, favorite = true, errand: Errand): Promise<boolean | null> {
  return post('app/trade/purchase/favorite', { purchaseId, favorite }, { errand })
}

export function closePurchase(id: Id, errand: Errand): Promise<unknown> {
  return post(withQuery('app/trade/purchase/close', { id }), undefined, { errand })
}
