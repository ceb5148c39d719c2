import { Hono, type Context } from 'hono'
import type { NewStockDocItem, StockDocItem } from '@/api/stock-docs'
import type { Id } from '@/core/format/id'
import { roundQuantity, sumQuantities, multiplyRatio } from '@/domain/warehouse'
import {
  doneStatusOf,
  isStockDocOpen,
  isStockDocType,
  OWN_STOCK_DOC_TYPES,
  type OwnStockDocType,
  type StockDocType,
} from '@/domain/warehouse-const'
import type { Tour, Write } from '../app'
import { timeText } from '../dates'
import { ok, okRows, refuse } from '../envelope'
import { companyOf, type Market, nameOf, isSameId } from '../market'
import { signedIn, type Demo } from '../session'
import { bookedOf } from './appointments'
import { addLogEntry, type Batch, bringIn, changeStock, checkFree, findBatch, ledger, type Reason } from './ledger'
import { findPlace, isMarketsOwn, MARKET, ownPlace, type Place, placeNo, warehouseOf } from './places'
import { docNumber } from './seed-history'
import { issueWarrant } from './warrants'

export interface DocLine {
  /** The batch. Missing while the goods have not arrived yet. */
  stockId?: number
  cargoName: string
  specText?: string
  originName?: string
  batchNo?: string
  /** The quantity that arrives, leaves or moves. For stocktakes: the quantity that was found. */
  quantity: number
  unitName: string
  /** The number of 斤 in one unit. */
  ratio: number
  locationId: number
  toLocationId?: number
  /** For moves: how much of the quantity is lost on the way, in 斤. */
  loss?: number
  bookQuantity?: number
  /** One of `STOCKTAKE_DIFF_REASONS`. */
  reason?: number
}

export interface Doc {
  type: StockDocType
  id: number
  no: string
  /** The owner of the goods. */
  tenantCode: string
  whId: number
  toWhId?: number
  status: number
  createTime: string
  /** When the document was confirmed. Only then does the stock change. */
  doneTime?: string
  planTime?: string
  receiveAddr?: string
  remark?: string
  lines: DocLine[]
}

export const TOUR: Tour[] = [
  { url: '/pages-logistics/warehouse/doc/index' },
  { url: '/pages-logistics/warehouse/doc/index', as: '06' },
  { url: '/pages-logistics/warehouse/doc/index?type=stocktake', as: '25' },
  { url: '/pages-logistics/warehouse/doc/index?type=move', as: '07', note: '监管库还没有移库单' },
  { url: '/pages-logistics/warehouse/doc/index', as: '12', note: '没有单据' },
  { url: '/pages-logistics/warehouse/doc/detail?type=inbound&id=6481', as: '25' },
  { url: '/pages-logistics/warehouse/doc/detail?type=outbound&id=6482', as: '25' },
  { url: '/pages-logistics/warehouse/doc/detail?type=move&id=6483', as: '25' },
  { url: '/pages-logistics/warehouse/doc/detail?type=stocktake&id=6484', as: '25' },
  { url: '/pages-logistics/warehouse/doc/detail?type=transfer&id=6487', as: '25', note: '已作废' },
  { url: '/pages-logistics/warehouse/doc/detail?type=inbound&id=6481', as: '06', note: '无权查看' },
  { url: '/pages-logistics/warehouse/todo/index', as: '25' },
  { url: '/pages-logistics/warehouse/todo/index', as: '07', note: '商户送进监管库的货' },
  { url: '/pages-logistics/warehouse/todo/index', as: '06', note: '没有待办' },
  { url: '/pages-logistics/warehouse/order/index', as: '07' },
  { url: '/pages-logistics/warehouse/order/index', as: '25' },
]

/**
 * For the tests in `WRITES`: the statuses of an inbound, an outbound, a move and a stocktake document. Account 25 has
 * to confirm them.
 */
const openStatuses = (market: Market) =>
  [6481, 6482, 6483, 6484].map((id) => ledger(market).docs.find((doc) => doc.id === id)!.status)

const LISTED = { url: '/pages-logistics/warehouse/doc/index?type=stocktake', as: '25', look: openStatuses } as const
const MOVE = { url: '/pages-logistics/warehouse/doc/detail?type=move&id=6483', as: '25', look: openStatuses } as const
const PENDING = { url: '/pages-logistics/warehouse/todo/index', as: '25', look: openStatuses } as const

export const WRITES: Write[] = [
  { ...LISTED, tap: ['确认', '确认'], result: [1, 1, 1, 4] },
  { ...LISTED, tap: ['作废', '作废'], result: [1, 1, 1, 5] },
  { ...MOVE, tap: ['确认单据', '确认'], result: [1, 1, 2, 1] },
  { ...MOVE, tap: ['作废', '作废'], result: [1, 1, 3, 1] },
  { ...PENDING, tap: ['确认', '确认'], result: [1, 1, 1, 4] },
  { ...PENDING, tap: ['作废', '作废'], result: [1, 1, 1, 5] },
]

// ---- access

/**
 * The documents that a company can see, latest first: those about its own goods. The market also sees all documents of
 * its own warehouse.
 */
export function documentsOf(market: Market, tenantCode: string): Doc[] {
  return ledger(market)
    .docs.filter((doc) => doc.tenantCode === tenantCode || canConfirm(market, doc, tenantCode))
    .sort((a, b) => b.createTime.localeCompare(a.createTime) || b.id - a.id)
}

/** The company that has to confirm a document: the market for its own warehouse, otherwise the owner of the goods. */
function keeperOf(market: Market, { whId, tenantCode }: Doc): string {
  return isMarketsOwn(warehouseOf(market, whId)!) ? MARKET : tenantCode
}

/**
 * Whether this is the company that confirms or voids the document. Nobody else can. Also true if that has already
 * happened: `isStockDocOpen` tells whether the document is still open.
 */
export function canConfirm(market: Market, doc: Doc, tenantCode: string): boolean {
  return tenantCode !== '' && tenantCode === keeperOf(market, doc)
}

/** The documents that a company still has to confirm. Transfers are left out: they are handled on a computer. */
export function openDocumentsOf(market: Market, tenantCode: string): Doc[] {
  return documentsOf(market, tenantCode).filter(
    (doc) => doc.type !== 'transfer' && isStockDocOpen(doc.type, doc.status) && canConfirm(market, doc, tenantCode),
  )
}

export function findDocument(market: Market, type: unknown, id: unknown): Doc | undefined {
  return ledger(market).docs.find((doc) => doc.type === type && isSameId(doc.id, id))
}

// ---- creating, confirming and voiding

export function createDocument(market: Market, doc: Omit<Doc, 'id' | 'no' | 'status' | 'createTime'>): Doc {
  const id = market.nextId()
  const createTime = timeText()
  const made: Doc = { ...doc, id, no: docNumber(doc.type, createTime, id), status: 1, createTime }
  ledger(market).docs.push(made)
  return made
}

/** Confirms a document. Only now does the stock change. */
export function confirmDocument(market: Market, doc: Doc): void {
  checkOpen(doc)
  if (doc.type === 'transfer') refuse('调拨单请到电脑端处理')
  checkPlaces(market, doc)
  checkGoods(market, doc)
  for (const line of doc.lines) apply(market, doc, line)
  doc.status = doneStatusOf(doc.type)
  doc.doneTime = timeText()
}

export function voidDocument(doc: Doc): void {
  checkOpen(doc)
  doc.status = { inbound: 6, outbound: 10, move: 3, transfer: 6, stocktake: 5 }[doc.type]
}

function checkOpen({ type, status }: Doc): void {
  if (!isStockDocOpen(type, status)) refuse('单据已处理过了')
}

/**
 * Refuses if goods are to go to a place that the company can no longer use. It may have sublet the room or deleted the
 * slot since the document was created.
 */
function checkPlaces(market: Market, doc: Doc): void {
  for (const { locationId, toLocationId } of doc.lines) {
    if (doc.type === 'inbound') ownPlace(market, keeperOf(market, doc), locationId)
    if (doc.type === 'move') ownPlace(market, keeperOf(market, doc), toLocationId!)
  }
}

/**
 * Refuses if there isn't enough stock for all lines, or if moving a part of a batch would leave less than is booked for
 * pick-up. Runs before the first line changes anything.
 */
function checkGoods(market: Market, { type, lines }: Doc): void {
  for (const stockId of new Set(lines.flatMap((line) => line.stockId ?? []))) {
    const own = lines.filter((line) => line.stockId === stockId)
    const batch = findBatch(market, stockId)
    if (type === 'stocktake') {
      const missing = sumQuantities(own.map((line) => (line.bookQuantity ?? 0) - line.quantity))
      if (missing > 0) checkFree(batch, missing)
    } else {
      const taken = sumQuantities(own.map(({ quantity }) => quantity))
      checkFree(batch, taken)
      const left = batch.quantity - taken
      if (type === 'move' && left && left < bookedOf(market, batch)) {
        refuse(`「${batch.cargoName}」已有提货预约，请整批移走，或留足预约的数量`)
      }
    }
  }
}

function apply(market: Market, { type, no: bizNo, tenantCode }: Doc, line: DocLine): void {
  const { quantity, loss = 0, ratio, unitName, specText } = line
  if (type === 'inbound') {
    const place = findPlace(market, line.locationId)!
    const { whId } = place.warehouse
    const { cargoName, originName, batchNo, locationId } = line
    const goods = { tenantCode, whId, cargoName, specText, originName, batchNo, locationId }
    const batch = bringIn(market, goods, multiplyRatio(quantity, ratio), { bizType: 1, bizNo })
    line.stockId = batch.stockId
    line.batchNo = batch.batchNo
    ledger(market).parts.push({ stockId: batch.stockId, specText, quantity, unitName, ratio })
    if (isMarketsOwn(place.warehouse)) issueWarrant(market, batch)
    return
  }
  const batch = findBatch(market, line.stockId!)
  if (type === 'outbound') changeStock(market, batch, -quantity, { bizType: 2, bizNo })
  if (type === 'move') move(market, batch, { quantity, loss, to: line.toLocationId! }, bizNo)
  if (type === 'stocktake') {
    const difference = roundQuantity(quantity - (line.bookQuantity ?? 0))
    if (!difference) return
    changeStock(market, batch, difference, { bizType: 3, bizNo })
    // Other open stocktakes of this batch still contain the former quantity. Update it, so that the difference isn't
    // applied twice.
    for (const count of openCountsOf(market, batch)) {
      if (count !== line) count.bookQuantity = roundQuantity((count.bookQuantity ?? 0) + difference)
    }
  }
}

function openCountsOf(market: Market, { stockId }: Batch): DocLine[] {
  const open = ledger(market).docs.filter(({ type, status }) => type === 'stocktake' && isStockDocOpen(type, status))
  return open.flatMap(({ lines }) => lines).filter((line) => line.stockId === stockId)
}

/**
 * Moves a batch, or a part of it. Losses on the way get a separate entry in the batch's log.
 *
 * A batch that moves as a whole keeps its id, and with it its warrant and its pick-up appointments. A part is added to
 * the same goods at the new place, or becomes a new batch. In the market's own warehouse, a new batch gets a warrant.
 */
function move(market: Market, batch: Batch, goods: { quantity: number; loss: number; to: number }, bizNo: string) {
  const arrives = roundQuantity(goods.quantity - goods.loss)
  const place = findPlace(market, goods.to) ?? refuse('目标货位不存在')
  const reason = (remark: string): Reason => ({ bizType: 6, bizNo, remark })
  const from = placeNo(findPlace(market, batch.locationId)!)
  const at = { whId: place.warehouse.whId, locationId: goods.to }
  if (goods.loss) changeStock(market, batch, -goods.loss, { bizType: 10, bizNo })
  if (arrives === batch.quantity) {
    Object.assign(batch, at)
    return addLogEntry(market, batch, 0, reason(`从 ${from} 移到 ${placeNo(place)}`))
  }
  changeStock(market, batch, -arrives, reason(`移到 ${placeNo(place)}`))
  const { tenantCode, cargoName, specText, originName, batchNo, categoryId, qualityLevel } = batch
  const unchanged = { tenantCode, cargoName, specText, originName, batchNo, categoryId, qualityLevel }
  const arrived = bringIn(market, { ...unchanged, ...at }, arrives, reason(`从 ${from} 移来`))
  if (isMarketsOwn(place.warehouse)) issueWarrant(market, arrived)
}

// ---- responses

function itemOf(market: Market, type: StockDocType, line: DocLine): StockDocItem {
  const { quantity, unitName, ratio, loss, locationId, toLocationId } = line
  const { cargoName, specText, batchNo, originName, bookQuantity } = line
  const numberOf = (id?: number) => {
    const place: Place | undefined = id === undefined ? undefined : findPlace(market, id)
    return place && placeNo(place)
  }
  const jin = multiplyRatio(quantity, ratio)
  return {
    cargoName,
    specText,
    batchNo,
    originName,
    quantity,
    unitName,
    ratio,
    jin,
    baseQuantity: jin,
    loss,
    lossQuantity: loss,
    ...(type === 'move'
      ? { moveQuantity: quantity, fromLocationNo: numberOf(locationId), toLocationNo: numberOf(toLocationId) }
      : { locationNo: numberOf(locationId) }),
    ...(type === 'stocktake' && { bookQuantity, actualQuantity: quantity }),
  }
}

/** The names of the fields for id, number and status. They differ for each type of document. */
const FIELD_NAMES = {
  inbound: ['inboundId', 'inboundNo', 'status'],
  outbound: ['outboundId', 'outboundNo', 'status'],
  move: ['moveId', 'moveNo', 'moveStatus'],
  transfer: ['transferId', 'transferNo', 'status'],
  stocktake: ['stId', 'stNo', 'status'],
} as const

function rowOf(market: Market, doc: Doc) {
  const { type, id, no, status, tenantCode, createTime, doneTime, planTime, receiveAddr, remark, lines } = doc
  const items = lines.map((line) => itemOf(market, type, line))
  const jinTotal = sumQuantities(items.map(({ jin }) => jin))
  const [idField, noField, statusField] = FIELD_NAMES[type]
  const { whName } = warehouseOf(market, doc.whId)!
  return {
    [idField]: id,
    [noField]: no,
    [statusField]: status,
    ...(type === 'transfer' ? { fromWhName: whName, toWhName: warehouseOf(market, doc.toWhId)?.whName } : { whName }),
    ownerName: nameOf(companyOf(market, tenantCode)),
    totalQuantity: jinTotal,
    jinTotal,
    items,
    createTime,
    planTime,
    receiveAddr,
    remark,
    ...(type === 'inbound' && { entryTime: doneTime }),
    ...(type === 'outbound' && { exitTime: doneTime }),
    ...(type === 'move' && { moveTime: doneTime, moveType: 1 }),
  }
}

export const routes = new Hono<Demo>()

routes.get('/app/warehouse/doc/page', (c) => {
  const { type, status, no = '' } = c.req.query()
  const found = documentsOf(c.var.market, signedIn(c).tenantCode).filter(
    (doc) => doc.type === type && (!status || isSameId(doc.status, status)) && doc.no.includes(no.trim().toUpperCase()),
  )
  return okRows(c, found, (doc) => rowOf(c.var.market, doc))
})

routes.get('/app/warehouse/doc/detail', (c) => {
  const { market } = c.var
  const { type, id } = c.req.query()
  const doc = documentsOf(market, signedIn(c).tenantCode).find((one) => one.type === type && isSameId(one.id, id))
  if (!doc) return ok(c, null)
  const { items, ...row } = rowOf(market, doc)
  return ok(c, { doc: row, items })
})

routes.get('/app/warehouse/doc/todo', (c) => {
  const { market } = c.var
  const open = openDocumentsOf(market, signedIn(c).tenantCode)
  return ok(
    c,
    open.map((doc) => {
      const { items, ...row } = rowOf(market, doc)
      return { type: doc.type, row, items }
    }),
  )
})

routes.get('/app/warehouse/doc/pending', (c) => {
  const open = openDocumentsOf(c.var.market, signedIn(c).tenantCode)
  const counts = OWN_STOCK_DOC_TYPES.map((type) => [type, open.filter((doc) => doc.type === type).length])
  return ok(c, { ...Object.fromEntries(counts), total: open.length })
})

// ---- writes

/** Finds a document for a write. Refuses if another company has to confirm it. */
export function documentToChange(c: Context<Demo>, type: unknown, id: unknown): Doc {
  const { market } = c.var
  const doc = findDocument(market, type, id) ?? refuse('单据不存在或无权查看')
  if (!canConfirm(market, doc, signedIn(c).tenantCode)) refuse('这张单由仓库管理员确认')
  return doc
}

routes.post('/app/warehouse/doc/confirm', async (c) => {
  const { type, id } = await c.req.json<{ type: string; id: Id }>()
  confirmDocument(c.var.market, documentToChange(c, type, id))
  return ok(c, null)
})

routes.post('/app/warehouse/doc/void', async (c) => {
  const { type, id } = await c.req.json<{ type: string; id: Id }>()
  voidDocument(documentToChange(c, type, id))
  return ok(c, null)
})

interface Header {
  planTime?: string
  receiveAddr?: string
  remark?: string
}

routes.post('/app/warehouse/doc/create', async (c) => {
  const { market } = c.var
  const { tenantCode } = signedIn(c)
  const { type, ...body } = await c.req.json<{ type: OwnStockDocType } & Record<string, unknown>>()
  if (!isStockDocType(type)) refuse('单据类型不对')
  const { planTime, receiveAddr, remark } = body[type] as Header
  const lines = linesFrom(market, tenantCode, type, body[`${type}Items`] as never)
  const { locationId } = lines[0] ?? refuse('请先添加货物')
  const { whId } = findPlace(market, locationId)!.warehouse
  const doc = createDocument(market, { type, tenantCode, whId, planTime, receiveAddr, remark, lines })
  return ok(c, doc.id)
})

function linesFrom(market: Market, tenantCode: string, type: OwnStockDocType, items: never): DocLine[] {
  if (type === 'inbound') {
    return (items as NewStockDocItem<'inbound'>[]).map((item) => {
      const { specText, originName, batchNo, quantity, unitName, ratio } = item
      if (!(quantity > 0 && ratio > 0)) refuse(`「${item.cargoName}」的数量需大于 0`)
      const { slot, room } = ownPlace(market, tenantCode, item.locationId)
      const goods = { cargoName: item.cargoName, specText: specText ?? undefined, originName: originName ?? undefined }
      const locationId = (slot ?? room).locationId
      return { ...goods, batchNo: batchNo ?? undefined, quantity, unitName, ratio, locationId }
    })
  }
  return (items as { stockId: Id }[]).map((item) => {
    const batch = findBatch(market, item.stockId)
    ownPlace(market, tenantCode, batch.locationId)
    const { stockId, cargoName, specText, originName, batchNo, locationId } = batch
    const goods = { stockId, cargoName, specText, originName, batchNo, locationId, unitName: '斤', ratio: 1 }
    if (type === 'stocktake') {
      const { actualQuantity, bookQuantity, diffReasonCode } = item as NewStockDocItem<'stocktake'>
      if (!(actualQuantity >= 0)) refuse('实盘数量不对')
      return { ...goods, quantity: actualQuantity, bookQuantity, reason: diffReasonCode ?? undefined }
    }
    if (type === 'outbound') {
      const { quantity } = item as NewStockDocItem<'outbound'>
      checkFree(batch, quantity)
      return { ...goods, quantity }
    }
    const { moveQuantity, lossQuantity, toLocationId } = item as NewStockDocItem<'move'>
    checkFree(batch, moveQuantity)
    if (!(lossQuantity >= 0 && lossQuantity < moveQuantity)) refuse('损耗必须小于移动数量')
    const { slot, room } = ownPlace(market, tenantCode, toLocationId)
    const to = (slot ?? room).locationId
    if (to === locationId) refuse(`「${cargoName}」已经在这个货位了`)
    return { ...goods, quantity: moveQuantity, loss: lossQuantity || undefined, toLocationId: to }
  })
}
