import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import { get } from '@/core/request/request'
import type { ListingSummary } from './products'

interface RebuyAnswer {
  /**
   * "direct": the same listing, "resend": the same goods, published again, "similar": similar goods, "choose": several
   * listings.
   */
  result?: string | null
  productId?: Id | null
  candidates?: RebuyCandidate[] | null
}

interface RebuyCandidate extends Partial<ListingSummary> {
  productId?: Id | null
  productName?: string | null
  price?: Numeric
}

/** Listings with the goods of an order: either one in `productId`, or several in `candidates`, or none. */
export interface RebuyTarget {
  productId?: Id | null
  candidates: ListingSummary[]
}

const ONE = ['direct', 'resend', 'similar']

export async function fetchRebuyTarget(orderId: Id): Promise<RebuyTarget> {
  const answer = await get<RebuyAnswer | null>('app/trade/order/rebuy', { orderId })
  const { result, productId, candidates } = answer ?? {}
  return {
    productId: ONE.includes(result ?? '') ? productId : undefined,
    candidates: result === 'choose' ? (candidates ?? []).flatMap(toListing) : [],
  }
}

function toListing({ productId, productName, price, ...candidate }: RebuyCandidate): ListingSummary[] {
  const { variety, listPrice } = candidate
  return productId
    ? [{ ...candidate, id: productId, variety: variety || productName || '', listPrice: listPrice ?? price }]
    : []
}
