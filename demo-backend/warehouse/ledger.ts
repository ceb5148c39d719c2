import type { Id } from '@/core/format/id'
import { roundQuantity } from '@/domain/warehouse'
import { datedNumber, timeText } from '../dates'
import { refuse } from '../envelope'
import { perMarket, isSameId, type Market } from '../market'
import { seedLedger } from './seed-history'

// All quantities in stock are in 斤, whatever unit the goods came in. Only `changeStock` and `bringIn` add or remove
// goods. Each change gets an entry in the log.

export type Batch = Market['batches'][number]

/** An entry in the log of a batch. */
export interface Entry {
  logId: number
  stockId: number
  /** A code of `STOCK_LOG_BIZ_TYPE`. */
  bizType: number
  changeQuantity: number
  afterQuantity: number
  operateTime: string
  bizNo?: string
  remark?: string
}

/** Goods of one spec, packed in one way, that were added to a batch. A batch can consist of several parts. */
export interface Part {
  stockId: number
  specText?: string
  quantity: number
  unitName: string
  /** The number of 斤 in one unit. */
  ratio: number
}

export type Reason = Pick<Entry, 'bizType' | 'bizNo' | 'remark'>

/** `docs`: all documents. `log`: all changes of the stock, oldest first. `parts`: what the batches consist of. */
export const ledger = perMarket(seedLedger)

/** The batches that are in stock now. */
export function batchesOf(market: Market): Batch[] {
  ledger(market) // for its side effect: adds the batches that are not in the data files
  return market.batches.filter(({ quantity }) => quantity > 0)
}

export function findBatch(market: Market, stockId: Id): Batch {
  return batchesOf(market).find((batch) => isSameId(batch.stockId, stockId)) ?? refuse('这批货已不在库')
}

/** The batches in a room, including its slots, or in a single slot. */
export function batchesAt(market: Market, place: { locationId: number; slots?: { locationId: number }[] }): Batch[] {
  const ids = [place, ...(place.slots ?? [])].map(({ locationId }) => locationId)
  return batchesOf(market).filter(({ locationId }) => ids.includes(locationId))
}

/** Refuses if less than `jin` of a batch is available, or if `jin` is 0. */
export function checkFree({ cargoName, availQuantity }: Batch, jin: number): void {
  if (!(jin > 0)) refuse('数量需大于 0')
  if (jin > availQuantity) refuse(`「${cargoName}」库存不足，只剩 ${availQuantity} 斤可用`)
}

/** Adds `jin` to the quantity of a batch, or subtracts it if negative. Its warrant gets the new quantity, too. */
export function changeStock(market: Market, batch: Batch, jin: number, reason: Reason): void {
  if (jin < 0) checkFree(batch, -jin)
  batch.quantity = roundQuantity(batch.quantity + jin)
  batch.availQuantity = roundQuantity(batch.availQuantity + jin)
  if (jin < 0) batch.stockStatus = batch.quantity ? 2 : 3
  addLogEntry(market, batch, jin, reason)

  const warrant = market.warrants.find(({ warrantId }) => warrantId === batch.warrantId)
  if (!warrant) return
  warrant.baseQuantity = batch.quantity
  if (!batch.quantity) warrant.bizStatus = 70
}

const PLEDGED = 8
const RELEASED = 9
const FROZEN = 4

/** Freezes a batch when its warrant is pledged. Then nothing of it can be taken or moved. */
export function freeze(market: Market, batch: Batch, bizNo: string): void {
  if (batch.availQuantity < batch.quantity) refuse(`「${batch.cargoName}」有一部分已被占用，暂不能质押`)
  Object.assign(batch, { availQuantity: 0, stockStatus: FROZEN })
  addLogEntry(market, batch, 0, { bizType: PLEDGED, bizNo })
}

export function unfreeze(market: Market, batch: Batch, bizNo: string): void {
  Object.assign(batch, { availQuantity: batch.quantity, stockStatus: 1 })
  addLogEntry(market, batch, 0, { bizType: RELEASED, bizNo })
}

export function addLogEntry(market: Market, { stockId, quantity }: Batch, jin: number, reason: Reason): void {
  const logId = market.nextId()
  const entry = { logId, stockId, changeQuantity: jin, afterQuantity: quantity, operateTime: timeText(), ...reason }
  ledger(market).log.push(entry)
}

type Goods = Pick<Batch, 'tenantCode' | 'cargoName' | 'whId' | 'locationId'> &
  Partial<Pick<Batch, 'specText' | 'originName' | 'batchNo' | 'categoryId' | 'qualityLevel'>>

/**
 * Finds the variety of goods by name. A name such as 金乡白蒜 doesn't contain its variety, 大蒜. Then a listing of the owner
 * tells the variety.
 */
function categoryOf({ varieties, listings }: Market, { cargoName, tenantCode }: Goods): number | undefined {
  const variety = varieties.find(({ name }) => cargoName.includes(name))
  const sold = listings.find((one) => one.tenantCode === tenantCode && one.variety?.includes(cargoName))
  return variety?.categoryId ?? sold?.categoryId
}

/** Adds goods to the stock: to an existing batch of the same goods in that place, otherwise as a new batch. */
export function bringIn(market: Market, goods: Goods, jin: number, reason: Reason): Batch {
  const isSame = (batch: Batch) =>
    (['tenantCode', 'locationId', 'cargoName', 'batchNo'] as const).every((field) => batch[field] === goods[field])
  const existing = batchesOf(market).find(isSame)
  if (existing) {
    changeStock(market, existing, jin, reason)
    return existing
  }
  const stockId = market.nextId()
  const batch: Batch = {
    ...goods,
    stockId,
    categoryId: goods.categoryId ?? categoryOf(market, goods),
    specText: goods.specText ?? '',
    originName: goods.originName ?? '',
    batchNo: goods.batchNo || datedNumber('KC', stockId),
    quantity: 0,
    availQuantity: 0,
    unitName: '斤',
    stockStatus: 1,
    inTime: timeText(),
  }
  market.batches.push(batch)
  changeStock(market, batch, jin, reason)
  return batch
}
