import type { Figure } from '@/core/format'
import type { Id } from '@/core/id'
import type { Page, Paging } from '@/core/paged-list'
import { get, post } from '@/core/request'
import { withQuery } from '@/platform/query'
import { getPage } from './lists'

/** What a buyer looks for. */
export interface PurchaseDemand {
  id: Id
  variety?: string
  /** The quantity in words. */
  quantityText?: string
  /** "unlimited" without a fixed quantity. */
  quantityMode?: string | number
  quantity?: Figure
  unit?: string
  receiveAddress?: string
  /** Quotes received. */
  quoteCount?: number
  createTime?: string
}

/** The same as everybody sees it in the market. */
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

export function getPurchaseDetail(id: Id): Promise<PurchaseDemand> {
  return get('app/trade/purchase/detail', { id })
}

/** The user's own demands, in which the back end calls some fields otherwise. */
interface OwnDemand extends PurchaseDemand {
  varietyText?: string
  unitName?: string
  deliveryAddrText?: string
}

export async function listMyPurchases(
  query: Paging & { tab?: 'ongoing' | 'done' | 'ended'; keyword?: string },
): Promise<Page<PurchaseDemand>> {
  const page = await getPage<OwnDemand>('app/trade/purchase/mine/page', query)
  return { ...page, rows: page.rows.map(withUsualNames) }
}

function withUsualNames(demand: OwnDemand): PurchaseDemand {
  const { variety, varietyText, unit, unitName, receiveAddress, deliveryAddrText } = demand
  return {
    ...demand,
    variety: variety || varietyText,
    unit: unit || unitName,
    receiveAddress: receiveAddress || deliveryAddrText,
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
