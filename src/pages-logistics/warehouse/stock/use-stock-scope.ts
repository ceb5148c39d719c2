import { listMyStock, listWarehouseStock, type StockBatch } from '@/api/stock'
import { usePageQuery } from '@/platform/pages'

/**
 * The stock that the page shows: what is in the user's own rooms ("mine"), or all that they may see ("wh"). The page's
 * address says which, and the stock pages pass it on to each other.
 */
export function useStockScope() {
  return usePageQuery().scope?.toLowerCase() === 'wh'
    ? ({ scope: 'wh', listStock: listWarehouseStock } as const)
    : ({ scope: 'mine', listStock: listMyStock } as const)
}

interface Goods {
  name: string
  spec: string
  /** The code of the grade. */
  level: string
}

export function goodsKeyOf({ cargoName, specText, qualityLevel }: StockBatch): Goods {
  return { name: cargoName || '', spec: specText || '', level: String(qualityLevel ?? '') }
}

export function batchesOf({ name, spec, level }: Goods, batches: readonly StockBatch[]): StockBatch[] {
  return batches.filter((batch) => {
    const own = goodsKeyOf(batch)
    return own.name === name && own.spec === spec && own.level === level
  })
}
