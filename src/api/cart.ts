import type { Id } from '@/core/format/id'
import type { Errand } from '@/core/request/errand'
import { post, type RequestOptions, type WriteOptions } from '@/core/request/request'
import { withQuery } from '@/platform/query'

// The list of goods that the user thinks of buying (我的意向). The back end calls it a cart.

export function addCartItem(productId: Id, options: WriteOptions): Promise<unknown> {
  return post('app/trade/cart/add', { productId }, options)
}

export function removeCartItem(cartId: Id, errand: Errand): Promise<unknown> {
  return post(withQuery('app/trade/cart/remove', { id: cartId }), undefined, { errand })
}

/** Tells which of the given products are on the list. */
export function fetchCartIds(
  productIds: Id[],
  options?: RequestOptions,
): Promise<{ productId: Id; cartId: Id }[] | null> {
  return post('app/trade/cart/mine/ids', { productIds }, { ...options, readOnly: true })
}
