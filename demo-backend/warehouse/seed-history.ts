/*
 * Works out a past for stock whose present quantities are already given. For each batch, `stepsOf`
 * derives an arrival and whatever shipments and stocktake followed, and `seedLedger` replays them
 * so that the running quantity ends at the batch's own quantity. Each step becomes a line in a
 * document, and each step that changes the quantity also becomes a log entry with that document's
 * number. `openDocs` adds documents that have no log entries, with ids from a separate range. The
 * sample times are relative to `market.start` and are resolved before anything compares them.
 */
import { dayText } from '@/core/format/days'
import { roundQuantity } from '@/domain/warehouse'
import { doneStatusOf, type OwnStockDocType } from '@/domain/warehouse-const'
import { datedNumber, resolveDates } from '../dates'
import type { Market } from '../market'
import type { Doc, DocLine } from './documents'
import type { Batch, Entry, Part } from './ledger'

const FIRST_DOC_ID = 6401
/**
 * Documents from `seedLedger` count up from 6401, so there is room for 80 of them before they
 * would reach this range.
 */
const FIRST_OPEN_ID = 6481
const FIRST_MUSHROOM_ID = 63_001

/** Sample goods that were sent out, by `stockId`. */
const REMOVALS: Readonly<Record<number, readonly (readonly [daysAgo: number, jin: number, to: string])[]>> = {
  6301: [[8, 2000, '北京市'], [5, 1200, '天津市'], [2, 800, '北京市']], // prettier-ignore
  6302: [[5, 1000, '天津市']],
  6303: [[8, 1600, '河北省石家庄市'], [4, 2400, '北京市']], // prettier-ignore
  6308: [[9, 8000, '北京市'], [6, 4000, '天津市'], [3, 6400, '山西省太原市'], [1, 2400, '北京市']], // prettier-ignore
  6309: [[7, 4000, '北京市'], [3, 2000, '天津市']], // prettier-ignore
  6311: [[6, 10000, '北京市'], [1, 5000, '天津市']], // prettier-ignore
}

/** Sample stocktakes, by `stockId`. `missing`: how many 斤 less than expected were found. */
const STOCKTAKES: Readonly<Record<number, { daysAgo: number; missing: number }>> = {
  6304: { daysAgo: 12, missing: 0 },
  6305: { daysAgo: 12, missing: 30 },
  6306: { daysAgo: 11, missing: 40 },
  6308: { daysAgo: 4, missing: 80 },
  6311: { daysAgo: 4, missing: 50 },
}

const BIZ_TYPES: Readonly<Record<OwnStockDocType, number>> = { inbound: 1, outbound: 2, stocktake: 3, move: 6 }
/**
 * Unlike `BIZ_TYPES` this needs `transfer`, because `openDocs` has a transfer, while the replayed
 * steps that are logged are never one.
 */
const NUMBER_PREFIXES: Readonly<Record<Doc['type'], string>> = {
  inbound: 'RK',
  outbound: 'CK',
  move: 'YK',
  transfer: 'DB',
  stocktake: 'PD',
}

export function docNumber(type: Doc['type'], day: string, id: number): string {
  return datedNumber(NUMBER_PREFIXES[type], id, day)
}

/**
 * Creates the documents that have led to the sample stock, and the log of each batch. Also adds 500 batches that are
 * not in the data files.
 */
export function seedLedger(market: Market): { docs: Doc[]; log: Entry[]; parts: Part[] } {
  // This has to come before the loop, so that the added batches get their arrivals too. It extends
  // the market's own list, so a second call for the same market would add the same 500 ids again.
  market.batches.push(...mushrooms(market))
  const docs: Doc[] = []
  const log: Entry[] = []
  const parts: Part[] = []

  for (const batch of market.batches) {
    let left = 0
    for (const { type, time, jin, to } of stepsOf(market, batch)) {
      // Built before `left` changes, because a stocktake line shows the quantity from before the
      // count as its book quantity.
      const line = lineOf(batch, type, jin, left)
      left = roundQuantity(left + jin)
      const doc = docOf({ type, time, to }, batch)
      doc.lines.push(line)
      if (!jin) continue // a stocktake without a difference: nothing for the log
      const { stockId } = batch
      const changes = { bizType: BIZ_TYPES[type], changeQuantity: jin, afterQuantity: left }
      // The id follows the order of the replay, batch by batch. The sort below doesn't renumber,
      // so ids say nothing about time.
      log.push({ logId: 640_000 + log.length, stockId, ...changes, operateTime: time, bizNo: doc.no })
      // Keeps the arrival line in its original packing, so that a batch counted in 斤 can still be
      // broken down into boxes or bags.
      if (type === 'inbound') parts.push({ ...line, stockId })
    }
  }
  // The sort is stable, so entries with the same time stay in the order in which they were
  // replayed. The times are compared as text.
  log.sort((a, b) => a.operateTime.localeCompare(b.operateTime))
  return { docs: [...docs, ...openDocs(market)], log, parts }

  /** The document for a step. Batches of one company that arrived, left or were counted together share a document. */
  function docOf({ type, time, to }: Pick<Step, 'type' | 'time' | 'to'>, { tenantCode, whId }: Batch): Doc {
    // The 500 mushroom batches share a company and a warehouse and have only eight arrival times,
    // so they fill eight documents rather than 500.
    const existing = docs.find(
      (doc) => doc.type === type && doc.doneTime === time && doc.tenantCode === tenantCode && doc.whId === whId,
    )
    if (existing) return existing
    const id = FIRST_DOC_ID + docs.length
    const common = { type, id, no: docNumber(type, time, id), tenantCode, whId, receiveAddr: to }
    const doc = { ...common, status: doneStatusOf(type), createTime: time, doneTime: time, lines: [] }
    docs.push(doc)
    return doc
  }
}

/**
 * One change in a batch's past. `jin` is signed: positive for an arrival, negative for goods sent
 * out or found missing, and zero for a stocktake without a difference.
 */
interface Step {
  type: OwnStockDocType
  time: string
  jin: number
  to?: string
}

function stepsOf({ start }: Market, { stockId, quantity, inTime }: Batch): Step[] {
  const at = (daysAgo: number, time: string) => resolveDates(`-${daysAgo}d ${time}`, start)
  const taken = (REMOVALS[stockId] ?? []).map(([daysAgo, jin, to]): Step => {
    return { type: 'outbound', time: at(daysAgo, '04:40'), jin: -jin, to }
  })
  const count = STOCKTAKES[stockId]
  const later: Step[] = count
    ? [...taken, { type: 'stocktake', time: at(count.daysAgo, '15:30'), jin: -count.missing }]
    : taken
  // Calculates backwards: whatever has left or gone missing since must have been there on arrival.
  // Batch 6308 lost 8000 + 4000 + 6400 + 2400 to shipments and 80 to the stocktake, so it arrived
  // with 20,880 斤 more than it has now.
  const arrived = later.reduce((sum, { jin }) => sum - jin, quantity)
  const first: Step = { type: 'inbound', time: inTime, jin: arrived }
  // The arrival goes first whatever its time is, so a batch's `inTime` has to be earlier than its
  // sample shipments, or the sorted log would contradict the quantities. `later` is a fresh array,
  // so sorting it in place leaves `REMOVALS` alone.
  return [first, ...later.sort((a, b) => a.time.localeCompare(b.time))]
}

/** A batch's line in a document. Its spec tells how the goods were packed on arrival: "20斤箱" is a box of 20 斤. */
function lineOf(batch: Batch, type: OwnStockDocType, jin: number, left: number): DocLine {
  const { stockId, cargoName, specText, originName, batchNo, locationId } = batch
  const goods = { stockId, cargoName, specText, originName, batchNo, locationId }
  // "3两起，80斤袋" gives a ratio of 80 and the unit 袋, so 1600 斤 become 20 bags. A spec without such a
  // packing, such as "统货", falls through to plain 斤, and so does every step that isn't an arrival.
  const [, ratio, unitName] = (type === 'inbound' && /(\d+)斤([箱筐袋])/.exec(specText)) || []
  if (ratio && unitName) return { ...goods, quantity: jin / Number(ratio), unitName, ratio: Number(ratio) }
  const line = { ...goods, quantity: Math.abs(jin), unitName: '斤', ratio: 1 }
  return type === 'stocktake'
    ? { ...line, quantity: left + jin, bookQuantity: left, reason: jin ? 1 : undefined }
    : line
}

/** 500 batches of one company, so that there is a long list to try. */
function mushrooms({ start }: Market): Batch[] {
  const kinds = ['香菇', '平菇'].flatMap((cargoName, kind) =>
    ['菇盖4~5厘米', '菇盖5~6厘米', '菇盖6厘米以上', '统货'].map((specText) => ({
      categoryId: 10010801 + kind,
      cargoName,
      specText,
    })),
  )
  const batches = Array.from({ length: 500 }, (_, index): Batch => {
    // The slot ties three things together: batches of one slot share a location, an arrival time
    // and the day in their batch number.
    const slot = index % 8
    // 37 and 40 have no common factor, so 40 batches in a row get 40 different quantities from 60
    // to 450. The first three are 60, 430 and 400.
    const quantity = 60 + 10 * ((index * 37) % 40)
    const batchNo = `KC{-${slot + 3}}${FIRST_MUSHROOM_ID + index}`
    return {
      ...kinds[Math.floor(index / 8) % kinds.length]!,
      stockId: FIRST_MUSHROOM_ID + index,
      tenantCode: '100106',
      whId: 6003,
      locationId: 6132 + slot,
      qualityLevel: 1 + (index % 3),
      originName: index % 5 ? '河北阜平' : '河北平泉',
      batchNo,
      quantity,
      availQuantity: quantity,
      unitName: '斤',
      stockStatus: 1,
      inTime: `-${slot + 3}d 05:40`,
    }
  })
  return resolveDates(batches, start)
}

/** Documents that still have to be confirmed, and some that were voided. */
function openDocs(market: Market): Doc[] {
  // The arrival lines below use these without a `stockId`. Only lines about goods already in stock
  // take one, through `stored` and `storedOnions`.
  const potatoes = { cargoName: '商都土豆', specText: '3两起，80斤袋', originName: '内蒙古商都' }
  const onions = { cargoName: '肃州紫皮洋葱', specText: '8公分起，40斤袋', originName: '甘肃肃州' }
  const jin = { unitName: '斤', ratio: 1 }
  const inC01 = { tenantCode: '100108', whId: 6003 }
  const stored = { ...potatoes, ...jin, stockId: 6308, locationId: 6120 }
  const storedOnions = { ...onions, ...jin, stockId: 6309, locationId: 6121 }
  const docs: Omit<Doc, 'id' | 'no'>[] = [
    {
      ...inC01,
      type: 'inbound',
      status: 1,
      createTime: '-70m',
      remark: '产地直发',
      lines: [
        { ...potatoes, quantity: 200, unitName: '袋', ratio: 80, locationId: 6122 },
        { ...onions, quantity: 1.5, unitName: '吨', ratio: 2000, locationId: 6122 },
      ],
    },
    {
      ...inC01,
      type: 'outbound',
      status: 1,
      createTime: '-50m',
      receiveAddr: '北京市',
      lines: [{ ...storedOnions, quantity: 2000 }],
    },
    {
      ...inC01,
      type: 'move',
      status: 1,
      createTime: '-40m',
      remark: '腾位置',
      lines: [{ ...stored, quantity: 4000, toLocationId: 6122, loss: 20 }],
    },
    {
      ...inC01,
      type: 'stocktake',
      status: 1,
      createTime: '-30m',
      lines: [{ ...storedOnions, bookQuantity: 34_000, quantity: 33_980, reason: 1 }],
    },
    {
      ...inC01,
      type: 'inbound',
      status: 6,
      createTime: '-3d 05:10',
      lines: [{ ...potatoes, quantity: 10, unitName: '吨', ratio: 2000, locationId: 6120 }],
    },
    {
      ...inC01,
      type: 'outbound',
      status: 10,
      createTime: '-4d 04:20',
      receiveAddr: '天津市',
      lines: [{ ...stored, quantity: 8000 }],
    },
    {
      ...inC01,
      type: 'transfer',
      status: 6,
      createTime: '-5d 10:00',
      toWhId: 6004,
      lines: [{ ...stored, quantity: 20_000 }],
    },
    {
      tenantCode: '100104',
      whId: 6004,
      type: 'inbound',
      status: 2,
      createTime: '-95m',
      lines: [{ cargoName: '安丘大姜', quantity: 3, unitName: '吨', ratio: 2000, locationId: 6129 }],
    },
  ]
  const today = dayText(market.start)
  return resolveDates(docs, market.start).map((doc, index) => {
    const id = FIRST_OPEN_ID + index
    // The number carries the day of creation. That can be yesterday even for "-70m", if the market
    // starts shortly after midnight. The comparison is between texts: a time of today is longer
    // than the bare day it begins with, so it sorts after it.
    const day = doc.createTime < today ? doc.createTime : today
    return { ...doc, id, no: docNumber(doc.type, day, id) }
  })
}
