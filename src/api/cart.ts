import type { Id } from '@/core/format/id'
import type { Errand } from '@/core/request/errand'
import { post, type RequestOptions, type WriteOptions } from '@/core/request/request'
import { withQuery } from '@/platform/query'

// The buyer's intent list, which the back end keeps as a cart.

export function addCartItem(productId: Id, options: WriteOptions): Promise<unknown> {
  return post('app/trade/cart/add', { productId }, options)
}

export function removeCartItem(cartId: Id, errand: Errand): Promise<unknown> {
  return post(withQuery('app/trade/cart/remove', { id: cartId }), undefined, { errand })
}

/** Returns the products that are on the list, out of the given ones. */
export function fetchCartIds(
  productIds: Id[],
  options?: RequestOptions,
): Promise<{ productId: Id; cartId: Id }[] | null> {
  return post('app/trade/cart/mine/ids', { productIds }, { ...options, readOnly: true })
}
