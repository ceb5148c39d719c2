import { watch } from 'vue'
import { type InventoryProduct, listInventoryProducts } from '@/api/inventory'
import type { Id } from '@/core/format/id'
import { type PagedList, usePagedList } from '@/core/data/use-paged-list'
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

export function productOf({ productId }: ProductLine, { rows }: Pick<PagedList<InventoryProduct>, 'rows'>) {
  return rows.find(({ id }) => String(id) === String(productId))
}

type Take<Line> = (product: InventoryProduct, line: Line) => Partial<Line>

/** What lines know of their goods is as old as the form, or as what the phone has kept of it: it comes anew with them. */
export function followProducts<Line extends ProductLine>(
  products: PagedList<InventoryProduct>,
  lines: () => readonly Line[],
  take: Take<Line>,
): void {
  watch(
    () => products.rows,
    (rows) => takeAnew(lines(), { rows }, take),
  )
}

export function takeAnew<Line extends ProductLine>(
  lines: readonly Line[],
  products: Pick<PagedList<InventoryProduct>, 'rows'>,
  take: Take<Line>,
): void {
  for (const line of lines) {
    const product = productOf(line, products)
    if (product) Object.assign(line, take(product, line))
  }
}
