import type { Figure } from '@/core/format'
import type { Id } from '@/core/id'
import type { PageAnswer, Paging } from '@/core/paged-list'
import { get, post } from '@/core/request'
import { withQuery } from '@/platform/query'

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

export interface PurchaseCounts {
  pendingAudit?: number
  publicizing?: number
  partiallyDealt?: number
  /** Quotes received. */
  quotes?: number
}

export function getPurchaseDetail(id: Id): Promise<PurchaseDemand> {
  return get('app/trade/purchase/detail', { id })
}

export function listMyPurchases(
  query: Paging & { tab?: 'ongoing' | 'done' | 'ended'; keyword?: string },
): Promise<PageAnswer<PurchaseDemand>> {
  return get('app/trade/purchase/mine/page', query)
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
