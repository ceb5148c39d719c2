import type { Id } from '@/core/format/id'
import type { Errand } from '@/core/request/errand'
import { post } from '@/core/request/request'
import { getList } from './lists'
import { withNumbers } from './numbers'

// Deals that were made face to face. The seller records them after the buyer has received the goods.

/** A company that the user can choose as the buyer of a deal, or as the payee of a charge. */
export interface BuyerCandidate {
  tenantCode: string
  companyName?: string | null
}

export interface OrderEvidence {
  requestId: string
  siteText?: string
  /** 1: a company, which then has to confirm the deal, 2: a buyer without an account. */
  buyerType: 1 | 2
  buyerTenantCode?: string
  buyerName?: string
  buyerPhone?: string
  tradeMode: number
  /** One of `PAY_TYPE_OPTIONS`. */
  payType: number
  /** 1: paid on the spot. For other values see `PAY_TIMING_OPTIONS`. */
  payTiming: number
  creditDueDate?: string
  invoiceIncluded: 0 | 1
  deliveryType: number
  freightAmount: number
  remark?: string
  items: { productName: string; categoryId: Id; unitId: Id; quantity: number; unitPrice: number }[]
}

export function fetchBuyerCandidates({ keyword }: { keyword?: string } = {}): Promise<BuyerCandidate[]> {
  return getList('app/trade/order/buyer/candidates', { keyword, limit: 50 })
}

/** Resolves to the order. If its status is 1, the buyer has yet to confirm it. */
export function createOrderEvidence(
  evidence: OrderEvidence,
  errand: Errand,
): Promise<{ id: Id; status: number } | null> {
  return withNumbers(post('app/trade/order/evidence', evidence, { loading: '生成凭证中', errand }), { status: true })
}
