/*
 * Serves the specs that the stock forms suggest, and describes how to try those forms out. `TOUR`
 * lists the form pages with the accounts to open them as, and `WRITES` holds filled-in forms with
 * the document lines each should leave behind, which `newLines` reads back from the ledger. Specs
 * that a company has typed are kept in memory for each market: one route adds to them and another
 * returns them.
 */
import { Hono } from 'hono'
import type { Tour, Write } from '../app'
import { resolveDates } from '../dates'
import { ok } from '../envelope'
import { perMarket, type Market } from '../market'
import { signedIn, type Demo } from '../session'
import { ledger } from './ledger'

export const TOUR: Tour[] = [
  { url: '/pages-logistics/warehouse/self/inbound', as: '06' },
  { url: '/pages-logistics/warehouse/self/inbound', as: '23', note: '只有一间仓，五百个批次' },
  { url: '/pages-logistics/warehouse/self/inbound', as: '02', note: '没有仓' },
  { url: '/pages-logistics/warehouse/self/outbound', as: '06' },
  { url: '/pages-logistics/warehouse/self/outbound', as: '23', note: '只有一间仓，五百个批次' },
  { url: '/pages-logistics/warehouse/self/outbound', as: '02', note: '没有仓' },
  { url: '/pages-logistics/warehouse/self/move', as: '06' },
  { url: '/pages-logistics/warehouse/self/move', as: '23', note: '只有一间仓，五百个批次' },
  { url: '/pages-logistics/warehouse/self/move', as: '02', note: '没有仓' },
  { url: '/pages-logistics/warehouse/self/stocktake', as: '06' },
  { url: '/pages-logistics/warehouse/self/stocktake', as: '23', note: '只有一间仓，五百个批次' },
  { url: '/pages-logistics/warehouse/self/stocktake', as: '02', note: '没有仓' },
  { url: '/pages-logistics/warehouse/self/inbound' },
]

/**
 * The batch number in this text depends on the date, so it can't be written out. It is resolved
 * once, when the module loads.
 */
const POTATOES = resolveDates('76000斤 · 批次 KC{-62}308', new Date())

/**
 * Each row of `result` has the shape that `newLines` returns: type, goods, quantity and location.
 * For the move, the location is 6120, where the goods come from, and not the target that was
 * filled in.
 */
export const WRITES: Write[] = [
  {
    url: '/pages-logistics/warehouse/self/inbound',
    as: '25',
    fill: { 入库位置: ['货位 C01-3'], 品类: ['蔬菜', '叶菜类', '大白菜', '确认'], 数量: '300' },
    tap: ['提交登记'],
    look: newLines,
    result: [['inbound', '大白菜', 300, 6122]],
  },
  {
    url: '/pages-logistics/warehouse/self/outbound',
    as: '25',
    fill: {
      出库仓: ['3号常温库 · C01仓 一级承租'],
      销地: ['河北省', '保定市', '确认'],
      出库明细: [`商都土豆（3两起，80斤袋） +添加 货位 C01-1 · 在库 ${POTATOES}`],
      本次出库: '400',
    },
    tap: ['提交登记'],
    look: newLines,
    result: [['outbound', '商都土豆', 400, 6120]],
  },
  {
    url: '/pages-logistics/warehouse/self/move',
    as: '25',
    fill: {
      '从（源仓库）': ['3号常温库 · C01仓 一级承租'],
      '到（目标位置）': ['货位 C01-3'],
      移动货物: [`商都土豆（3两起，80斤袋） +添加 货位 C01-1 · 可移动 ${POTATOES}`],
      本次移动: '500',
    },
    tap: ['提交登记'],
    look: newLines,
    result: [['move', '商都土豆', 500, 6120]],
  },
  {
    url: '/pages-logistics/warehouse/self/stocktake',
    as: '25',
    fill: { 盘点位置: ['货位 C01-1'], 盘点信息: [], 商都土豆实盘: '75980', 差异原因: ['自然损耗'] },
    tap: ['提交盘点单'],
    look: newLines,
    result: [['stocktake', '商都土豆', 75_980, 6120]],
  },
]

function newLines(market: Market) {
  // The sample documents have ids from 6401 upwards, far below this limit, so only documents
  // created since then are left. One with several lines gives several rows.
  return ledger(market)
    .docs.filter(({ id }) => id > 100_000)
    .flatMap(({ type, lines }) => lines.map((line) => [type, line.cargoName, line.quantity, line.locationId]))
}

/** The specs that users have typed, by company. */
const typedSpecs = perMarket(() => new Map([['100103', ['单果6两']]]))

export const routes = new Hono<Demo>()

routes.get('/app/quality/specs', (c) => {
  const specs = ['80毫米，20斤箱', '75毫米，筐装', '统货']
  return ok(
    c,
    specs.map((label) => ({ label, value: label })),
  )
})

// A company that hasn't typed a spec yet gets an empty list.
routes.get('/app/warehouse/spec/list', (c) => ok(c, typedSpecs(c.var.market).get(signedIn(c).tenantCode) ?? []))

routes.post('/app/warehouse/spec/remember', async (c) => {
  const { tenantCode } = signedIn(c)
  const { specName } = await c.req.json<{ specName: string }>()
  const specs = typedSpecs(c.var.market)
  // The set drops a spec that is already known and keeps the order of first use, so typing "单果6两"
  // again as company 100103 changes nothing. The map gets a new array instead of a change to the
  // old one.
  specs.set(tenantCode, [...new Set([...(specs.get(tenantCode) ?? []), specName])])
  return ok(c, null)
})
