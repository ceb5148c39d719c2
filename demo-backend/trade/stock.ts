import type { SaleUnit } from '@/api/products'
import type { Id } from '@/core/id'
import { roundQuantity } from '@/domain/warehouse'
import { refuse } from '../envelope'
import { ownRecords, same, type Market } from '../market'

type Order = Pick<Market['orders'][number], 'id' | 'items'>
type Line = Pick<Order['items'][number], 'productId'> & { categoryId?: number }
type Listing = Market['listings'][number]

interface KnownUnit extends SaleUnit {
  unitId: number
  unitName: string
  ratio: number
}

/** The unit that the price is for, and the one that the goods are packed in: its price follows by weight. */
export function saleUnits({ units }: Market, listing: Listing): KnownUnit[] {
  const { unitId, unit, baseUnitRatio, listPrice, packageSpec = '' } = listing
  const base = { unitId, unitName: unit, isBase: 1, isSale: 1, ratio: baseUnitRatio, price: listPrice }
  const [, jin] = /^(\d+)斤/.exec(packageSpec) ?? []
  const pack = units.find(({ isWeight, unitName }) => !isWeight && packageSpec.includes(unitName))
  if (!jin || !pack || pack.unitId === unitId) return [base]
  return [base, { unitId: pack.unitId, unitName: pack.unitName, isBase: 0, isSale: 1, ratio: Number(jin) / 2 }]
}

/** Refuses more than is left. */
export function checkStock(market: Market, productId: Id, kilograms: number): void {
  const { quantityMode, remainingQuantity = 0, unit, baseUnitRatio } = listingOf(market, productId)
  if (quantityMode !== 'unlimited' && kilograms > remainingQuantity * baseUnitRatio) {
    refuse(`库存不足，只剩 ${remainingQuantity}${unit}`)
  }
}

/** Orders whose goods were taken from the stock. */
const taken = ownRecords(() => new Set<number>())

/** When a deal is made. */
export function takeGoods(market: Market, order: Order): void {
  for (const line of order.items) takeStock(market, line, 1)
  taken(market).add(order.id)
}

/** When the deal is off. */
export function giveBack(market: Market, order: Order): void {
  if (taken(market).delete(order.id)) for (const line of order.items) takeStock(market, line, -1)
}

/** Goods without a listing, offered on demand, have no stock here. */
function takeStock(market: Market, { productId, quantity, unitRatio }: Order['items'][number], sign: 1 | -1): void {
  if (!productId) return
  const listing = listingOf(market, productId)
  const kilograms = sign * quantity * unitRatio
  checkStock(market, productId, kilograms)
  if (listing.quantityMode === 'unlimited') return
  const left = (listing.remainingQuantity ?? 0) - kilograms / listing.baseUnitRatio
  listing.remainingQuantity = roundQuantity(left)
}

/** Its variety. Goods without a listing have brought it along. */
export function categoryOf({ listings }: Market, { productId, categoryId }: Line): number | undefined {
  return categoryId ?? listings.find(({ id }) => id === productId)?.categoryId
}

export function listingOf({ listings }: Market, productId: Id): Listing {
  return listings.find(({ id }) => same(id, productId)) ?? refuse('商品不存在或已下架')
}
