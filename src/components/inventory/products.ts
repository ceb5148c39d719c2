import { type InventoryProduct, listInventoryProducts } from '@/api/inventory'
import type { Id } from '@/core/id'
import { type PagedList, usePagedList } from '@/core/paged-list'
import { onPageReturn } from '@/platform/pages'

/** What each line of a form knows of its product. */
export interface ProductLine {
  /** null until one is chosen. */
  productId: Id | null
  productName: string
  unit: string
}

export const NO_PRODUCT: ProductLine = { productId: null, productName: '', unit: '' }

export function isChosen<Line extends ProductLine>(line: Line): line is Line & { productId: Id } {
  return line.productId !== null
}

/** Those that are switched on. Whoever comes back from 商品管理 finds what he has created there. */
export function useProducts(): PagedList<InventoryProduct> {
  const products = usePagedList(() => listInventoryProducts())
  void products.refresh()
  onPageReturn(() => products.refresh())
  return products
}
