import type { Page, Paging } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import type { Errand } from '@/core/request/errand'
import { get, post } from '@/core/request/request'
import { isStockDocType, type OwnStockDocType, type StockDocType } from '@/domain/warehouse-const'
import { getList, getPage } from './lists'

/** Goods in a stock document. Lists only show the first six fields. */
export interface StockDocItem {
  cargoName?: string | null
  specText?: string | null
  quantity?: Numeric
  unitName?: string | null
  /** The quantity in 斤. */
  jin?: Numeric
  /** In the item's own unit. */
  loss?: Numeric

  moveQuantity?: Numeric
  planQuantity?: Numeric
  /** 斤 in a unit. */
  ratio?: Numeric
  /** In 斤. */
  baseQuantity?: Numeric
  bookQuantity?: Numeric
  actualQuantity?: Numeric
  /** In 斤. */
  lossQuantity?: Numeric
  locationNo?: string | null
  fromLocationNo?: string | null
  toLocationNo?: string | null
  batchNo?: string | null
  originName?: string | null
}

interface StockDocFields {
  whName?: string | null
  fromWhName?: string | null
  toWhName?: string | null
  traderName?: string | null
  ownerName?: string | null
  totalQuantity?: Numeric
  /** The total quantity, in 斤. */
  jinTotal?: Numeric
  /** Where the goods go. */
  receiveAddr?: string | null
  remark?: string | null
  createTime?: string | null
  planTime?: string | null
  entryTime?: string | null
  arriveTime?: string | null
  exitTime?: string | null
  outTime?: string | null
  moveTime?: string | null
  /** 1: between places (库位移库), 2: pallets (托盘移库), 3: whole batches (整批移库). */
  moveType?: Numeric
  items?: StockDocItem[] | null
}

/** A document about goods that arrive, leave, are moved or are counted. */
export interface StockDoc extends StockDocFields {
  type: StockDocType
  /** Only unique for its type: documents of two types can have the same id. */
  id: Id
  no: string
  status?: Numeric
  items: StockDocItem[]
}

/** The back end's names for the id, number and status of a document. They depend on its type. */
const KEY_FIELDS: Readonly<Record<StockDocType, { id: string; no: string; status: string }>> = {
  inbound: { id: 'inboundId', no: 'inboundNo', status: 'status' },
  outbound: { id: 'outboundId', no: 'outboundNo', status: 'status' },
  move: { id: 'moveId', no: 'moveNo', status: 'moveStatus' },
  transfer: { id: 'transferId', no: 'transferNo', status: 'status' },
  stocktake: { id: 'stId', no: 'stNo', status: 'status' },
}

type RawStockDoc = StockDocFields & Readonly<Record<string, unknown>>

function readStockDoc(type: StockDocType, row: RawStockDoc): StockDoc {
  const { id, no, status } = KEY_FIELDS[type]
  return {
    ...row,
    type,
    id: row[id] as Id,
    no: String(row[no] ?? ''),
    status: row[status] as Numeric,
    items: row.items ?? [],
  }
}

export function latestFirst(a: StockDoc, b: StockDoc): number {
  return (b.createTime ?? '').localeCompare(a.createTime ?? '')
}

export async function listStockDocs({
  page,
  ...query
}: Paging & {
  type: StockDocType
  status?: number
  /** The number of a document, or a part of it. */
  no?: string
}): Promise<Page<StockDoc>> {
  const answer = await getPage<RawStockDoc>('app/warehouse/doc/page', { pageNum: page, ...query }, { unwrap: false })
  return { ...answer, rows: answer.rows.map((row) => readStockDoc(query.type, row)) }
}

export async function fetchStockDoc(type: StockDocType, id: Id): Promise<StockDoc | null> {
  const answer = await get<{ doc?: RawStockDoc | null; items?: StockDocItem[] | null } | null>(
    'app/warehouse/doc/detail',
    { type, id },
  )
  if (!answer?.doc) return null
  const doc = readStockDoc(type, { ...answer.doc, items: answer.items })
  return { ...doc, id: doc.id ?? id }
}

/** The documents that the user has to confirm, latest first. */
export async function listPendingStockDocs(): Promise<StockDoc[]> {
  type Entry = { type?: string | null; row?: RawStockDoc | null; items?: StockDocItem[] | null }
  const entries = await getList<Entry>('app/warehouse/doc/todo')
  return entries
    .flatMap(({ type, row, items }) =>
      isStockDocType(type) && type !== 'transfer' && row ? [readStockDoc(type, { ...row, items })] : [],
    )
    .filter(({ id }) => id)
    .sort(latestFirst)
}

/** The number of documents that the user has to confirm, by type and in total. */
export function countPendingStockDocs(): Promise<Partial<Record<OwnStockDocType | 'total', Numeric>> | null> {
  return get('app/warehouse/doc/pending')
}

// ---- creating, confirming and voiding documents

interface NewStockDoc {
  inbound: {
    header: { whId: Id; planTime: string; remark: string }
    item: {
      cargoName: string
      cargoCategory: string | null
      specText: string | null
      originName: string | null
      batchNo: string | null
      quantity: number
      unitName: string
      ratio: number
      /** In 斤. */
      baseQuantity: number
      locationId: Id
    }
  }
  outbound: {
    header: { whId: Id; planTime: string; receiveAddr: string; remark: string }
    item: {
      stockId: Id
      cargoName: string
      specText: string | null
      batchNo: string | null
      unitName: string
      quantity: number
      ratio: 1
      /** The same as `quantity`: goods leave in the unit in which they are stored. */
      baseQuantity: number
      locationId: Id
    }
  }
  move: {
    header: { whId: Id; remark: string }
    item: { stockId: Id; toLocationId: Id; moveQuantity: number; lossQuantity: number }
  }
  stocktake: {
    header: { whId: Id; stType: 1; countMode: 1; remark: string }
    item: {
      stockId: Id
      locationId: Id
      locationNo: string | null
      cargoName: string
      batchNo: string | null
      unitName: string | null
      bookQuantity: number
      actualQuantity: number
      handleType: 1
      diffReasonCode: number | null
    }
  }
}

export type NewStockDocItem<Type extends OwnStockDocType> = NewStockDoc[Type]['item']

/** Creates a document. The stock only changes when the document is confirmed. Resolves to the id of the document. */
export function createStockDoc<Type extends OwnStockDocType>(
  type: Type,
  header: NewStockDoc[Type]['header'],
  items: readonly NewStockDocItem<Type>[],
  errand: Errand,
): Promise<Id | null> {
  return post('app/warehouse/doc/create', { type, [type]: header, [`${type}Items`]: items }, { errand })
}

export function confirmStockDoc(type: StockDocType, id: Id, errand: Errand): Promise<unknown> {
  return post('app/warehouse/doc/confirm', { type, id }, { errand })
}

export function voidStockDoc(type: StockDocType, id: Id, reason: string, errand: Errand): Promise<unknown> {
  return post('app/warehouse/doc/void', { type, id, reason }, { errand })
}
