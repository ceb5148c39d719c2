import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import type { Errand } from '@/core/request/errand'
import { get, post, put } from '@/core/request/request'
import { withNumbers } from './numbers'

/** The fields of a purchase demand. Most of the codes are in `domain/purchase-const`. */
export interface PurchaseTerms {
  varietyText: string
  /** A category of the lowest level. */
  categoryId: Id | null
  grade: string | null
  /** Where the variety is grown. The region that the buyer prefers is in `expectOriginText`. */
  originText: string | null
  /** The quality that the buyer wants. */
  specText: string | null
  quantityMode: number
  /** 0: no limit. */
  quantity: Numeric
  unitId: Id | null
  buyFrequency: number
  /** How often the buyer purchases, in their own words. */
  frequencyDesc: string | null
  purchaseMode: number
  // only for long-term agreements, otherwise 0
  agreementMonths: Numeric
  expectExecPrice: Numeric
  expectSupplyPeriod: number

  /** The price per unit. null: to be agreed. */
  listPrice: Numeric
  expectOriginText: string | null
  deliveryType: number | null
  payTiming: number
  deliveryAddrText: string | null
  deliveryTimeText: string | null
  invoiceIncluded: number
  /** null: no end date. */
  validUntil: string | null
  /** 1: hides the buyer's phone number. */
  contactHidden: number
  purpose: string | null
  remark: string | null
}

/** One of the user's own demands, with the fields that its form needs. */
export type StoredPurchase = { [Field in keyof PurchaseTerms]?: PurchaseTerms[Field] | null } & {
  status?: number | null
  /** The company that has published the demand. */
  tenantCode?: string | null
  /** Why the demand was rejected. */
  auditRemark?: string | null
  quoteCount?: number | null
  /** false: the terms can't be changed now. A demand that is open for quotes has to be closed first. */
  editable?: boolean | null
}

export interface PurchaseBody extends PurchaseTerms {
  /** Who can see the demand. If left out, an existing demand keeps its setting. */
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
