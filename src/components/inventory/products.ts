import { watch } from 'vue'
import { type InventoryProduct, listInventoryProducts } from '@/api/inventory'
import { type PagedList, usePagedList } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import { onPageReturn } from '@/platform/pages'

/** The fields that every form line with a product has. */
export interface ProductLine {
  /** null until a product is chosen. */
  productId: Id | null
  productName: string
  unit: string
}

export const NO_PRODUCT: ProductLine = { productId: null, productName: '', unit: '' }

export function hasProduct<Line extends ProductLine>(line: Line): line is Line & { productId: Id } {
  return line.productId !== null
}

/**
 * The enabled products of the stock book (进销存). The list refreshes when the user returns from 商品管理, where they
 * may have created one.
 */
export function useProducts(): PagedList<InventoryProduct> {
  const products = usePagedList(() => listInventoryProducts())
  void products.refresh()
  onPageReturn(() => products.refresh())
  return products
}

export function productOf({ productId }: ProductLine, { rows }: Pick<PagedList<InventoryProduct>, 'rows'>) {
  return rows.find(({ id }) => String(id) === String(productId))
}

type Take<Line> = (product: InventoryProduct, line: Line) => Partial<Line>

/**
 * Updates the lines whenever the products have been loaded. The products may have changed since the form was opened, or
 * since its draft was saved.
 */
export function followProducts<Line extends ProductLine>(
  products: PagedList<InventoryProduct>,
  lines: () => readonly Line[],
  take: Take<Line>,
): void {
  watch(
    () => products.rows,
    (rows) => updateLines(lines(), { rows }, take),
  )
}

export function updateLines<Line extends ProductLine>(
  lines: readonly Line[],
  products: Pick<PagedList<InventoryProduct>, 'rows'>,
  take: Take<Line>,
): void {
  for (const line of lines) {
    const product = productOf(line, products)
    if (product) Object.assign(line, take(product, line))
  }
}
