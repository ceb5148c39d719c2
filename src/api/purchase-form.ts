import type { Errand } from '@/core/request/errand'
import type { Figure } from '@/core/format/numbers'
import type { Id } from '@/core/format/id'
import { get, post, put } from '@/core/request/request'
import { withNumbers } from './numbers'

/** What a buyer says of his demand, with codes of `domain/purchase-const`. */
export interface PurchaseTerms {
  varietyText: string
  /** Of the lowest level. */
  categoryId: Id | null
  grade: string | null
  /** Where the variety comes from. */
  originText: string | null
  /** The quality that is asked for. */
  specText: string | null
  quantityMode: number
  /** 0 without a limit. */
  quantity: Figure
  unitId: Id | null
  buyFrequency: number
  /** The same in his own words. */
  frequencyDesc: string | null
  purchaseMode: number
  /** 0 for a single deal, as the two that follow. */
  agreementMonths: Figure
  expectExecPrice: Figure
  expectSupplyPeriod: number
  /** For a unit; null: to be agreed. */
  listPrice: Figure
  expectOriginText: string | null
  deliveryType: number | null
  payTiming: number
  deliveryAddrText: string | null
  deliveryTimeText: string | null
  invoiceIncluded: number
  /** null: for good. */
  validUntil: string | null
  contactHidden: number
  purpose: string | null
  remark: string | null
}

/** The user's own demand, as its form needs it. */
export type StoredPurchase = { [Field in keyof PurchaseTerms]?: PurchaseTerms[Field] | null } & {
  status?: number | null
  /** The company that publishes it. */
  tenantCode?: string | null
  /** Why it was rejected. */
  auditRemark?: string | null
  /** Quotes received. */
  quoteCount?: number | null
  /** false: its terms are fixed. */
  editable?: boolean | null
}

export interface PurchaseBody extends PurchaseTerms {
  /** Who may see it. Without it a demand that is changed keeps what it has. */
  visibility?: number
  visibleUserIds?: readonly Id[]
  submit: true
  requestId: string
  /** The company that publishes. */
  tenantCode: string | null
}

const NUMBERS = {
  quantityMode: true,
  buyFrequency: true,
  purchaseMode: true,
  expectSupplyPeriod: true,
  deliveryType: true,
  payTiming: true,
  invoiceIncluded: true,
  contactHidden: true,
  status: true,
  quoteCount: true,
}

export function fetchMyPurchaseDetail(id: Id): Promise<StoredPurchase | null> {
  return withNumbers(get('app/trade/purchase/mine/detail', { id }), NUMBERS)
}

export function createPurchase(purchase: PurchaseBody, errand: Errand): Promise<unknown> {
  return post('app/trade/purchase/create', purchase, { loading: '发布中', errand })
}

export function updatePurchase(purchaseId: Id, purchase: PurchaseBody, errand: Errand): Promise<unknown> {
  return put('app/trade/purchase/update', { ...purchase, purchaseId }, { errand })
}
