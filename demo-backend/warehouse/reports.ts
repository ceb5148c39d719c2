/*
 * Builds the warehouse reports and summary figures on request, from the batches and the ledger's
 * log, without changing the stock. A report route first settles which batches the caller gets, and
 * `scopeOf` pairs those in stock with the log entries of the period. The `key` in the query then
 * picks the function that turns this scope into rows. The company routes and the market routes
 * share the functions for daily flow, age and losses, but the market routes check the user's
 * permission first and can be narrowed to one warehouse. The two `board` routes skip the scope and
 * only add up the present stock.
 */
import { Hono, type Context } from 'hono'
import type { MarketReportKey, MarketReportRow, StockReportRows } from '@/api/warehouse-reports'
import { dayText } from '@/core/format/days'
import { groupBy } from '@/core/format/group-by'
import { goodsGroupKey, sumQuantities, multiplyRatio } from '@/domain/warehouse'
import type { Tour } from '../app'
import { ok, refuse } from '../envelope'
import { companyOf, type Market, nameOf, isSameId } from '../market'
import { signedIn, type Demo } from '../session'
import { type Batch, batchesOf, type Entry, ledger } from './ledger'
import { MARKET, warehouseOf } from './places'
import { tasks } from './scans'
import { visibleBatches } from './stock'

export const TOUR: Tour[] = [
  { url: '/pages-logistics/warehouse/report/index', as: '06' },
  { url: '/pages-logistics/warehouse/report/index', as: '25' },
  { url: '/pages-logistics/warehouse/report/index', as: '02', note: '没有货' },
  { url: '/pages-logistics/warehouse/market/index', as: '10' },
]

const MAX_ROWS = 500
/** In yuan per tonne and day. */
const STORAGE_PRICE = 1.6

/** The data for a report: the batches that are in stock now, and the log entries of a period. */
interface Scope {
  batches: readonly Batch[]
  log: readonly Entry[]
}

function scopeOf(
  market: Market,
  { startTime, endTime }: Record<string, string>,
  isIn: (batch: Batch) => boolean,
): Scope {
  // Has to come before `market.batches` is read below: `batchesOf` loads the ledger, which adds
  // the batches that aren't in the data files.
  const batches = batchesOf(market).filter(isIn)
  // from all batches, because the log also contains those that are no longer in stock
  const ids = new Set(market.batches.filter(isIn).map(({ stockId }) => stockId))
  // Days are compared as text and both ends are included, so `startTime` and `endTime` have to be
  // plain days. With a time appended, `startTime` would exclude its own day. An empty or missing
  // value leaves that end open.
  const log = ledger(market).log.filter(({ stockId, operateTime }) => {
    const day = operateTime.slice(0, 10)
    return ids.has(stockId) && (!startTime || day >= startTime) && (!endTime || day <= endTime)
  })
  return { batches, log }
}

/** The quantities that came and left on each day, latest first. */
function inAndOut({ log }: Scope): StockReportRows['inout'][] {
  // Codes from 3 up are left out, so stocktake differences and move losses (3 and 10) don't count
  // as goods that came or left. `losses` reports those.
  return groupBy(
    log.filter(({ bizType }) => bizType < 3),
    ({ operateTime }) => operateTime.slice(0, 10),
  )
    .map(([statDate, entries]) => {
      const changes = entries.map(({ changeQuantity }) => changeQuantity)
      // Changes of 500, -200 and -100 give 500 in and 300 out. If nothing left, the negated sum
      // would be -0, which `|| 0` turns into 0.
      return {
        statDate,
        inQuantity: sumQuantities(changes.filter((change) => change > 0)),
        outQuantity: -sumQuantities(changes.filter((change) => change < 0)) || 0,
      }
    })
    .sort((a, b) => b.statDate.localeCompare(a.statDate))
}

/**
 * Must stay in ascending order, because each range ends where the next one begins. The last is
 * open-ended.
 */
const AGES = [
  { ageRange: '7天内', least: 0 },
  { ageRange: '8~30天', least: 8 },
  { ageRange: '31~60天', least: 31 },
  { ageRange: '60天以上', least: 61 },
]

function ages({ batches }: Scope): StockReportRows['turnover'][] {
  // Elapsed time in days, with fractions, not calendar days. A batch of 7.5 days is still below 8
  // and so falls into the first range.
  const daysOf = ({ inTime }: Batch) => (Date.now() - new Date(inTime).getTime()) / 86_400_000
  return AGES.map(({ ageRange, least }, index) => {
    const own = batches.filter(
      (batch) => daysOf(batch) >= least && daysOf(batch) < (AGES[index + 1]?.least ?? Infinity),
    )
    return { ageRange, batchCount: own.length, quantity: sumQuantities(own.map(({ quantity }) => quantity)) }
  }).filter(({ batchCount }) => batchCount)
}

/** The differences that stocktakes have found, and the losses during moves. */
function losses(market: Market, { log }: Scope): StockReportRows['loss'][] {
  // The log is oldest first, so reversing it at the end puts the latest loss on top. Entries
  // without a difference are dropped.
  return log
    .filter(({ bizType, changeQuantity }) => [3, 10].includes(bizType) && changeQuantity)
    .map(({ stockId, operateTime: statDate, changeQuantity }) => {
      // Searches all batches, not those of the scope, because a loss can belong to a batch that
      // has since run out.
      const { cargoName, batchNo } = market.batches.find((batch) => batch.stockId === stockId)!
      // A change of -30 gives a loss of 30 and an overage of 0, a change of 12 the reverse.
      const lossQuantity = Math.max(0, -changeQuantity)
      return { cargoName, batchNo, statDate, lossQuantity, overageQuantity: Math.max(0, changeQuantity) }
    })
    .reverse()
}

/**
 * `ratio` converts from 斤. With 1 / 2000 the totals are in tonnes: 3000 斤 become 1.5.
 */
function figures(batches: readonly Batch[], ratio = 1) {
  return {
    stockBatchCount: batches.length,
    baseTotal: multiplyRatio(sumQuantities(batches.map(({ quantity }) => quantity)), ratio),
    availTotal: multiplyRatio(sumQuantities(batches.map(({ availQuantity }) => availQuantity)), ratio),
  }
}

export const routes = new Hono<Demo>()

// ---- reports for the user's company: merchants see their own goods, the market those in its warehouse

routes.get('/app/warehouse/admin/board', (c) => {
  return ok(c, figures(visibleBatches(c.var.market, signedIn(c).tenantCode)))
})

routes.get('/app/warehouse/admin/report', (c) => {
  const { market } = c.var
  const { tenantCode } = signedIn(c)
  const visible = new Set(visibleBatches(market, tenantCode))
  // `visible` compares objects, so `visibleBatches` has to return the market's own batch objects,
  // not copies. The second condition keeps the company's own batches that aren't among them, so
  // that their log entries still count.
  const scope = scopeOf(market, c.req.query(), (batch) => visible.has(batch) || batch.tenantCode === tenantCode)
  // Functions, so that only the requested report is computed. An empty report is a valid answer;
  // only an unknown key is refused.
  const reports: { [Key in keyof StockReportRows]: () => StockReportRows[Key][] } = {
    stock: () => scope.batches.map(({ cargoName, quantity }) => ({ cargoName, baseQuantity: quantity })),
    inout: () => inAndOut(scope),
    turnover: () => ages(scope),
    loss: () => losses(market, scope),
  }
  return ok(c, reports[c.req.query('key') as keyof StockReportRows]?.() ?? refuse('没有这张报表'))
})

// ---- reports about the whole market

function checkAdmin(c: Context<Demo>): void {
  const { person, tenantCode } = signedIn(c)
  if (tenantCode !== MARKET || !person.perms.includes('*:*:*')) refuse('没有市场仓储权限', 403)
}

function inWarehouse(c: Context<Demo>) {
  const { whId } = c.req.query()
  return (batch: Batch) => !whId || isSameId(batch.whId, whId)
}

routes.get('/app/warehouse/market/warehouses', (c) => {
  checkAdmin(c)
  return ok(
    c,
    c.var.market.warehouses.map(({ whId, whName }) => ({ whId, whName })),
  )
})

routes.get('/app/warehouse/market/board', (c) => {
  checkAdmin(c)
  return ok(c, figures(batchesOf(c.var.market).filter(inWarehouse(c)), 1 / 2000))
})

routes.get('/app/warehouse/market/report', (c) => {
  checkAdmin(c)
  const { market } = c.var
  const scope = scopeOf(market, c.req.query(), inWarehouse(c))
  const report = MARKET_REPORTS[c.req.query('key') as MarketReportKey] ?? refuse('没有这张报表')
  // Daily flow and losses come latest first, so the limit cuts off their oldest rows.
  return ok(c, report(market, scope).slice(0, MAX_ROWS))
})

const MARKET_REPORTS: Readonly<Record<MarketReportKey, (market: Market, scope: Scope) => MarketReportRow[]>> = {
  stock: (market, { batches }) =>
    groupBy(batches, (batch) => [batch.tenantCode, batch.whId, goodsGroupKey(batch)].join()).map(([, own]) => {
      const { stockBatchCount: batchCount, baseTotal: baseQuantity, availTotal: availQuantity } = figures(own)
      return { ...ownerOf(market, own[0]!), baseQuantity, availQuantity, batchCount }
    }),
  inout: (_, scope) =>
    inAndOut(scope).map((day) => ({ ...day, netQuantity: sumQuantities([day.inQuantity, -Number(day.outQuantity)]) })),
  turnover: (_, scope) => ages(scope),
  loss: losses,
  // Ignores the scope, so neither the period nor the warehouse changes these counts.
  op: (market) => {
    const all = tasks(market)
    const doneCount = all.filter(({ status }) => status === 3).length
    return [{ assignUserName: '郝国顺', totalCount: all.length, doneCount, avgMinutes: 26 }]
  },
  // Charges for one day, based on the stock of now, whatever the period. For 3000 斤 that is 1.5
  // tonnes × 1.6 = 2.4 yuan, rounded to two decimals.
  billing: (market, { batches }) =>
    groupBy(batches, ({ tenantCode, whId, cargoName }) => [tenantCode, whId, cargoName].join()).map(([, own]) => {
      const storageWeightTon = figures(own, 1 / 2000).baseTotal
      const priceAmount = Math.round(storageWeightTon * STORAGE_PRICE * 100) / 100
      const statDate = dayText()
      return { ...ownerOf(market, own[0]!), statDate, storageWeightTon, priceAmount, priceUnit: '元/吨·天' }
    }),
}

function ownerOf(market: Market, { tenantCode, whId, cargoName }: Batch) {
  const { whName } = warehouseOf(market, whId)!
  return { whName, ownerName: nameOf(companyOf(market, tenantCode)), cargoName }
}
