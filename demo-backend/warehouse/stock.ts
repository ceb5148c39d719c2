/*
 * Answers the questions about goods in stock: which batches there are, how a batch's quantity has
 * changed, and how it was packed. There are two views of the batches, by the rooms a company can
 * use and by what it may see as an owner or as the market, and both are turned into rows by
 * `stockRow`. The log and the packing come from the ledger, after `readableBatch` has checked that
 * the company may see the batch.
 */
import { Hono } from 'hono'
import type { StockBatch, StockPart } from '@/api/stock'
import { sumQuantities, multiplyRatio } from '@/domain/warehouse'
import type { Tour } from '../app'
import { ok, refuse } from '../envelope'
import { isSameId, type Market } from '../market'
import { signedIn, type Demo } from '../session'
import { type Batch, batchesAt, batchesOf, ledger } from './ledger'
import { findPlace, isMarketsOwn, MARKET, placeNo, placesOf } from './places'

export const TOUR: Tour[] = [
  { url: '/pages-logistics/warehouse/stock/index' },
  { url: '/pages-logistics/warehouse/stock/index?scope=mine', as: '06' },
  { url: '/pages-logistics/warehouse/stock/index', as: '23', note: '五百个批次' },
  { url: '/pages-logistics/warehouse/stock/index', as: '02', note: '没有在库' },
  { url: '/pages-logistics/warehouse/stock/index?scope=wh', as: '07' },
  { url: '/pages-logistics/warehouse/stock/detail?name=商都土豆&spec=3两起，80斤袋&level=2&scope=wh', as: '25' },
  { url: '/pages-logistics/warehouse/stock/detail?name=没有的货', as: '06', note: '已不在库' },
  { url: '/pages-logistics/warehouse/stock/log?stockId=6308&title=商都土豆&unit=斤', as: '25' },
  { url: '/pages-logistics/warehouse/stock/log', as: '06', note: '没有变动记录' },
]

/**
 * The batches that a company can see: its own goods in any warehouse. The market sees everybody's goods in its own
 * warehouse.
 */
export function visibleBatches(market: Market, tenantCode: string): Batch[] {
  return batchesOf(market).filter((batch) =>
    tenantCode === MARKET
      ? isMarketsOwn(findPlace(market, batch.locationId)!.warehouse)
      : tenantCode !== '' && batch.tenantCode === tenantCode,
  )
}

/** All batches in the rooms that a company can use now. */
function batchesInRooms(market: Market, tenantCode: string): Batch[] {
  // Selects by room and not by owner, which is how `/stock/mine` differs from `/stock/list`.
  return placesOf(market, tenantCode).flatMap(({ room }) => batchesAt(market, room))
}

export function stockRow(market: Market, batch: Batch): StockBatch {
  const { stockId, whId, locationId, cargoName, specText, qualityLevel, originName, batchNo } = batch
  const { quantity, availQuantity, unitName, stockStatus, inTime } = batch
  // Every batch must be at a known location. One without a place would make the whole list fail,
  // not just its own row.
  const place = findPlace(market, locationId)!
  return {
    stockId,
    whId,
    whName: place.warehouse.whName,
    locationId,
    locationNo: placeNo(place),
    cargoName,
    specText,
    qualityLevel,
    originName,
    batchNo,
    quantity,
    availQuantity,
    unitName,
    stockStatus,
    inTime,
    productNo: null,
    netWeight: null,
    packageCount: null,
    storageDays: null,
  }
}

export const routes = new Hono<Demo>()

routes.get('/app/warehouse/stock/mine', (c) => {
  const { market } = c.var
  return ok(
    c,
    batchesInRooms(market, signedIn(c).tenantCode).map((batch) => stockRow(market, batch)),
  )
})

routes.get('/app/warehouse/stock/list', (c) => {
  const { market } = c.var
  return ok(
    c,
    visibleBatches(market, signedIn(c).tenantCode).map((batch) => stockRow(market, batch)),
  )
})

/** Finds a batch whose log a company can see. Owners can see it even when nothing of the batch is left. */
function readableBatch(market: Market, tenantCode: string, stockId: unknown): Batch {
  // Searches `market.batches` directly, so that a batch that has been used up can still be found.
  // `refuse` ends the request, so the code below has a batch.
  const batch = market.batches.find((one) => isSameId(one.stockId, stockId)) ?? refuse('这批货不存在')
  // The owner passes without the second check. For others, `includes` compares objects, so
  // `batchesOf` has to hand out the very objects of `market.batches` and not copies.
  if (batch.tenantCode !== tenantCode && !visibleBatches(market, tenantCode).includes(batch)) refuse('无权查看这批货')
  return batch
}

routes.get('/app/warehouse/stock/log', (c) => {
  const { market } = c.var
  const { stockId } = readableBatch(market, signedIn(c).tenantCode, c.req.query('stockId'))
  return ok(
    c,
    ledger(market)
      .log.filter((entry) => entry.stockId === stockId)
      .reverse(),
  )
})

routes.get('/app/warehouse/stock/compose', (c) => {
  const { market } = c.var
  const { stockId } = readableBatch(market, signedIn(c).tenantCode, c.req.query('stockId'))
  const rows: Record<string, StockPart> = {}
  for (const part of ledger(market).parts.filter((one) => one.stockId === stockId)) {
    const { specText, unitName, ratio } = part
    // Arrivals with the same spec, unit and ratio are added up in one row. 100 boxes and later 50
    // boxes of 20 斤 become 150 boxes with a `jin` of 3000, while bags of the same goods get a row
    // of their own.
    const key = [specText, unitName, ratio].join()
    const quantity = sumQuantities([rows[key]?.quantity, part.quantity])
    rows[key] = { specText, quantity, unitName, ratio, jin: multiplyRatio(quantity, ratio) }
  }
  return ok(c, Object.values(rows))
})
