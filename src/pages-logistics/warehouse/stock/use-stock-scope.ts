import { listMyStock, listWarehouseStock, type StockBatch } from '@/api/stock'
import { usePageQuery } from '@/platform/pages'

// The pages about stock lead on to each other and hand this on in their query.

/** What lies in one's own rooms, or all that the user may see. */
export function useStockScope() {
  return usePageQuery().scope?.toLowerCase() === 'wh'
    ? ({ scope: 'wh', listStock: listWarehouseStock } as const)
    : ({ scope: 'mine', listStock: listMyStock } as const)
}

interface Goods {
  name: string
  spec: string
  /** The code of their grade. */
  level: string
}

export function goodsOf({ cargoName, specText, qualityLevel }: StockBatch): Goods {
  return { name: cargoName || '', spec: specText || '', level: String(qualityLevel ?? '') }
}

export function batchesOf({ name, spec, level }: Goods, batches: readonly StockBatch[]): StockBatch[] {
  return batches.filter((batch) => {
    const own = goodsOf(batch)
    return own.name === name && own.spec === spec && own.level === level
  })
}
