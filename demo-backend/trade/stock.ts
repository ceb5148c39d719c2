import type { SaleUnit } from '@/api/products'
import { groupBy } from '@/core/format/group-by'
import type { Id } from '@/core/format/id'
import { ORDER_SOURCE } from '@/domain/trade-const'
import { roundQuantity, sumQuantities } from '@/domain/warehouse'
import { refuse } from '../envelope'
import { perMarket, isSameId, type Market } from '../market'

type Line = Pick<Market['orders'][number]['items'][number], 'productId'> & { categoryId?: number }
type Listing = Market['listings'][number]

interface KnownUnit extends SaleUnit {
  unitId: number
  unitName: string
  ratio: number
}

/**
 * The units in which a listing is sold: the unit of its price, and the package in `packageSpec`, such as 20斤纸箱. The app
 * calculates the price of a package from its weight.
 */
export function saleUnits({ units }: Market, listing: Listing): KnownUnit[] {
  const { unitId, unit, baseUnitRatio, listPrice, packageSpec = '' } = listing
  const base = { unitId, unitName: unit, isBase: 1, isSale: 1, ratio: baseUnitRatio, price: listPrice }
  const [, jin] = /^(\d+)斤/.exec(packageSpec) ?? []
  const pack = units.find(({ isWeight, unitName }) => !isWeight && packageSpec.includes(unitName))
  if (!jin || !pack || pack.unitId === unitId) return [base]
  return [base, { unitId: pack.unitId, unitName: pack.unitName, isBase: 0, isSale: 1, ratio: Number(jin) / 2 }]
}

/** Refuses a quantity of 0, or more than the listing has left. Unlimited and deleted listings have no limit. */
export function checkStock({ listings }: Market, productId: Id, kilograms: number): void {
  if (!(kilograms > 0)) refuse('请填写采购数量')
  const listing = listings.find(({ id }) => isSameId(id, productId))
  if (!listing || listing.quantityMode === 'unlimited') return
  const { remainingQuantity = 0, unit, baseUnitRatio } = listing
  if (kilograms > remainingQuantity * baseUnitRatio) refuse(`库存不足，只剩 ${remainingQuantity}${unit}`)
}

interface Goods {
  /** Missing or 0 for goods without a listing. Their stock is not counted. */
  productId?: number
  quantity: number
  unitRatio: number
}

const inKilograms = ({ productId, quantity, unitRatio }: Goods) => ({ productId, kilograms: quantity * unitRatio })

/** The goods that orders and auctions have taken from the stock, by the id of the order or auction. */
export const deductedGoods = perMarket(({ orders, auctions }) => {
  const sold = orders.filter(
    ({ status, sourceType }) => [2, 3, 4].includes(status) && sourceType < ORDER_SOURCE.AGREEMENT,
  )
  const lots = auctions.filter(holdsGoods).map((lot) => ({ id: lot.id, items: [lot] }))
  return new Map([...sold, ...lots].map(({ id, items }) => [id, items.map(inKilograms)]))
})

/**
 * Whether an auction reserves its goods now. Nobody else can buy them until the seller has chosen a bid or given up, or
 * the auction has ended without bids. Tenders reserve nothing.
 */
export function holdsGoods({ bidMode, statusKey }: Pick<Market['auctions'][number], 'bidMode' | 'statusKey'>): boolean {
  return bidMode === 1 && ['pending', 'running', 'confirm'].includes(statusKey)
}

/**
 * Takes goods from the stock for an order or auction, and puts back what it had taken before. If any of the goods are
 * short, nothing changes. Orders and auctions change the stock only here.
 */
export function takeGoods(market: Market, { id, items }: { id: number; items: readonly Goods[] }): void {
  const taken = items.map(inKilograms)
  const former = (deductedGoods(market).get(id) ?? []).map((goods) => ({ ...goods, kilograms: -goods.kilograms }))
  const moves = groupBy([...taken, ...former], ({ productId }) => productId).flatMap(([productId, group]) =>
    productId ? { productId, kilograms: sumQuantities(group.map(({ kilograms }) => kilograms)) } : [],
  )
  for (const { productId, kilograms } of moves) if (kilograms > 0) checkStock(market, productId, kilograms)
  for (const { productId, kilograms } of moves) {
    const listing = market.listings.find((one) => one.id === productId) // may have been deleted
    if (!listing || listing.quantityMode === 'unlimited') continue
    listing.remainingQuantity = roundQuantity((listing.remainingQuantity ?? 0) - kilograms / listing.baseUnitRatio)
    if (!listing.remainingQuantity && listing.status === 'online') listing.status = 'soldout'
    else if (listing.remainingQuantity && listing.status === 'soldout') listing.status = 'online'
  }
  deductedGoods(market).set(id, taken)
}

/** Puts back all goods of an order or auction. */
export function returnGoods(market: Market, { id }: { id: number }): void {
  takeGoods(market, { id, items: [] })
}

/** Passes the goods that an auction has reserved to the order of its winner. */
export function handOverGoods(market: Market, auction: { id: number }, order: { id: number }): void {
  deductedGoods(market).set(order.id, deductedGoods(market).get(auction.id) ?? [])
  deductedGoods(market).delete(auction.id)
}

/** The variety of an order line, from the line itself or from its listing. */
export function categoryOf({ listings }: Market, { productId, categoryId }: Line): number | undefined {
  return categoryId ?? listings.find(({ id }) => id === productId)?.categoryId
}

export function listingOf({ listings }: Market, productId: Id): Listing {
  return listings.find(({ id }) => isSameId(id, productId)) ?? refuse('商品不存在或已下架')
}
