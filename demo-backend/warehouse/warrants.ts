/*
 * Issues warehouse warrants for the sample market and answers the app's questions about them and
 * the goods behind them. `issueWarrant` adds a warrant to `market.warrants` and writes its id into
 * the batch, so the two point at each other: the batch by `warrantId`, the warrant by `stockId`.
 * The routes read that same market state, narrow it to the signed-in company by `tenantCode`, and
 * join both sides again when they build rows. Stocktake rows come from the ledger's finished
 * documents instead.
 */
import { Hono } from 'hono'
import type { CountedBatch, StoredBatch, WarehouseWarrant } from '@/api/warehouse-warrants'
import { dayAfter, dayText } from '@/core/format/days'
import { labelOf } from '@/core/format/options'
import { roundQuantity } from '@/domain/warehouse'
import { doneStatusOf, STOCKTAKE_DIFF_REASONS } from '@/domain/warehouse-const'
import type { Tour } from '../app'
import { datedNumber } from '../dates'
import { ok, okRows } from '../envelope'
import { isSameId, type Market } from '../market'
import { scheduleSteps } from '../scheduled-steps'
import { signedIn, type Demo } from '../session'
import { type Batch, batchesOf, ledger } from './ledger'
import { findPlace, isMarketsOwn, placeNo } from './places'
import { stockRow } from './stock'

type Warrant = Market['warrants'][number]

export const TOUR: Tour[] = [
  { url: '/pages-logistics/warehouse/warrant/index', as: '06' },
  { url: '/pages-logistics/warehouse/warrant/index', as: '21' },
  { url: '/pages-logistics/warehouse/warrant/index', as: '02', note: '没有存货' },
  { url: '/pages-logistics/warehouse/third/stock', as: '06' },
  { url: '/pages-logistics/warehouse/third/stock', as: '21' },
  { url: '/pages-logistics/warehouse/third/stock', as: '02', note: '没有存货' },
  { url: '/pages-logistics/warehouse/third/stocktake', as: '06' },
  { url: '/pages-logistics/warehouse/third/stocktake', as: '21' },
  { url: '/pages-logistics/warehouse/third/stocktake', as: '02', note: '没有存货' },
]

const TO_BE_CONFIRMED = 20
const IN_FORCE = 30

/**
 * Issues a warrant for goods that have arrived in the market's own warehouse, unless their batch already has one. The
 * warrant is confirmed automatically after a minute, at today's price.
 */
export function issueWarrant(market: Market, batch: Batch): void {
  // The link on the batch is the guard: a second call for the same batch adds no warrant and
  // schedules no further step.
  if (batch.warrantId) return
  const warrantId = market.nextId()
  const today = dayText()
  // `baseQuantity` takes the batch's quantity at the time of issue. The valuation stays 0 until
  // the scheduled step sets a price.
  const warrant: Warrant = {
    warrantId,
    warrantNo: datedNumber('CD', warrantId),
    stockId: batch.stockId,
    tenantCode: batch.tenantCode,
    bizStatus: TO_BE_CONFIRMED,
    baseQuantity: batch.quantity,
    unitName: batch.unitName,
    valuationPrice: 0,
    pledgeRatio: 0.7,
    issueDate: today,
    expireDate: dayAfter(120),
  }
  market.warrants.push(warrant)
  batch.warrantId = warrantId
  scheduleSteps(market, () => {
    // The status is checked when the step runs, not when it is scheduled, so a warrant that has
    // moved on meanwhile keeps its status and price.
    if (warrant.bizStatus !== TO_BE_CONFIRMED) return
    // The price is looked up by category at confirmation. If no variety has the category, the
    // warrant still comes into force, with a valuation of 0.
    const variety = market.varieties.find(({ categoryId }) => isSameId(categoryId, batch.categoryId))
    Object.assign(warrant, { bizStatus: IN_FORCE, valuationPrice: variety?.price ?? 0 })
  })
}

/** The statuses of warrants whose goods can be picked up: in force, or released by the bank. */
const PICKABLE = [IN_FORCE, 60]

export function isPickable(market: Market, { warrantId, availQuantity }: Batch): boolean {
  const warrant = market.warrants.find((one) => one.warrantId === warrantId)
  // A batch without a warrant falls back to status 0, which isn't in `PICKABLE`. A warrant in
  // force isn't enough either: with an `availQuantity` of 0, there is nothing to pick up.
  return availQuantity > 0 && PICKABLE.includes(warrant?.bizStatus ?? 0)
}

/** A company's goods in the market's own warehouse. */
function storedBatches(market: Market, tenantCode: string): Batch[] {
  // The company is compared first, so a place is looked up for its own batches only. Each of these
  // must have a `locationId` that `findPlace` knows.
  return batchesOf(market).filter(
    (batch) => batch.tenantCode === tenantCode && isMarketsOwn(findPlace(market, batch.locationId)!.warehouse),
  )
}

function storedRow(market: Market, batch: Batch): StoredBatch {
  // Goods without a warrant are still listed: the empty object leaves their `warrantNo` undefined.
  const { warrantNo } = market.warrants.find(({ warrantId }) => warrantId === batch.warrantId) ?? {}
  return { ...stockRow(market, batch), warrantNo }
}

function warrantRow(market: Market, { stockId, ...warrant }: Warrant): WarehouseWarrant {
  const { warrantId, warrantNo, bizStatus, baseQuantity, unitName, issueDate } = warrant
  // The goods' details come from the batch, which must still be in the market, but the quantity of
  // the row is the warrant's `baseQuantity`. `inboundNo` is taken from the first log entry of the
  // same stock, and stays undefined without one.
  const { cargoName, specText, batchNo, locationId } = market.batches.find((batch) => batch.stockId === stockId)!
  const place = findPlace(market, locationId)!
  return {
    warrantId,
    warrantNo,
    bizStatus,
    cargoName,
    specText,
    quantity: baseQuantity,
    unitName,
    whName: place.warehouse.whName,
    locationNo: placeNo(place),
    batchNo,
    inboundNo: ledger(market).log.find((entry) => entry.stockId === stockId)?.bizNo,
    issueDate,
  }
}

export const routes = new Hono<Demo>()

routes.get('/app/warehouse/warrant/mine', (c) => {
  const { market } = c.var
  const { tenantCode } = signedIn(c)
  const own = market.warrants.filter((warrant) => warrant.tenantCode === tenantCode)
  // `filter` has made a new array, so `reverse` leaves the market's own list alone. New warrants
  // are appended there, so the latest comes first here.
  return okRows(c, own.reverse(), (warrant) => warrantRow(market, warrant))
})

routes.get('/app/warehouse/warrant/pickable', (c) => {
  const { market } = c.var
  const own = storedBatches(market, signedIn(c).tenantCode).filter((batch) => isPickable(market, batch))
  return ok(
    c,
    own.map((batch) => storedRow(market, batch)),
  )
})

routes.get('/app/warehouse/third/stock', (c) => {
  const { market } = c.var
  return ok(
    c,
    storedBatches(market, signedIn(c).tenantCode).map((batch) => storedRow(market, batch)),
  )
})

routes.get('/app/warehouse/third/stocktake', (c) => {
  const { market } = c.var
  const { tenantCode } = signedIn(c)
  const counts = ledger(market).docs.filter(
    ({ type, status }) => type === 'stocktake' && status === doneStatusOf('stocktake'),
  )
  // A counted line is matched to its company through the batch with the same `stockId`. A line
  // without one belongs to nobody and is left out.
  const isOwn = (stockId?: number) =>
    market.batches.some((batch) => batch.stockId === stockId && batch.tenantCode === tenantCode)
  const rows = counts.flatMap(({ id, no, doneTime, lines }) =>
    lines.flatMap((line, index): CountedBatch[] => {
      const { warehouse, ...at } = findPlace(market, line.locationId)!
      if (!isMarketsOwn(warehouse) || !isOwn(line.stockId)) return []
      // Without a book quantity, the whole count is a surplus. With 50 in the books and 48.5
      // counted, the difference is -1.5.
      const { cargoName, unitName, batchNo, bookQuantity = 0, quantity, reason } = line
      return [
        {
          itemId: `${id}-${index}`,
          cargoName,
          diffQuantity: roundQuantity(quantity - bookQuantity),
          unitName,
          stNo: no,
          whName: warehouse.whName,
          locationNo: placeNo({ warehouse, ...at }),
          bookQuantity,
          actualQuantity: quantity,
          batchNo,
          diffReason: labelOf(STOCKTAKE_DIFF_REASONS, reason) || undefined,
          confirmTime: doneTime,
        },
      ]
    }),
  )
  // A difference that rounds to 0 is falsy, so `onlyDiff=true` hides it. Any other value of the
  // query, or none, keeps all rows.
  return ok(
    c,
    rows.filter(({ diffQuantity }) => c.req.query('onlyDiff') !== 'true' || diffQuantity),
  )
})
