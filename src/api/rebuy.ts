import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import { get } from '@/core/request/request'
import type { ListingSummary } from './products'

/** What the back end suggests to a buyer who wants to order the same goods again. */
interface RebuyAnswer {
  /**
   * What `productId` is. "direct": the same listing, "resend": a new listing of the same goods, "similar": similar
   * goods. "choose": there are several `candidates` instead.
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

/** Where the goods of an order can be bought again: one listing in `productId`, several in `candidates`, or none. */
export interface RebuyTarget {
  productId?: Id | null
  candidates: ListingSummary[]
}

const SINGLE_RESULTS = ['direct', 'resend', 'similar']

export async function fetchRebuyTarget(orderId: Id): Promise<RebuyTarget> {
  const answer = await get<RebuyAnswer | null>('app/trade/order/rebuy', { orderId })
  const { result, productId, candidates } = answer ?? {}
  return {
    productId: SINGLE_RESULTS.includes(result ?? '') ? productId : undefined,
    candidates: result === 'choose' ? (candidates ?? []).flatMap(toListing) : [],
  }
}

function toListing({ productId, productName, price, ...candidate }: RebuyCandidate): ListingSummary[] {
  const { variety, listPrice } = candidate
  return productId
    ? [{ ...candidate, id: productId, variety: variety || productName || '', listPrice: listPrice ?? price }]
    : []
}
