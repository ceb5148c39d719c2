import type { Page, Paging } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import type { Errand } from '@/core/request/errand'
import { get, post } from '@/core/request/request'
import { filledFields } from './inventory'
import { getPage } from './lists'

// Purchases, sales and stock counts. Each document changes the stock at once, and voiding it reverses the change. The
// back end calculates all totals.

export interface InventoryDocument {
  id: Id
  /** See `INVENTORY_STATUS`. */
  status?: Numeric
  statusText?: string | null
  itemCount?: Numeric
}

interface TradeDocument extends InventoryDocument {
  /** The names of the goods. Only in lists. */
  productSummary?: string | null
  totalQty?: Numeric
  /** The unit of `totalQty`. '' if the products have different units. */
  qtyUnit?: string | null
  totalAmount?: Numeric
  remark?: string | null
}

interface TradeItem {
  id: Id
  productName?: string | null
  unit?: string | null
  qty?: Numeric
  unitPrice?: Numeric
  amount?: Numeric
}

interface DocumentQuery extends Paging {
  /** The number of the document, or a part of it. */
  billNo?: string
  status?: string
}

export interface TradeDocumentQuery extends DocumentQuery {
  beginDate?: string
  endDate?: string
  sort: string
}

function list<Row>(kind: string, { page, ...query }: DocumentQuery): Promise<Page<Row>> {
  return getPage(`app/inventory/${kind}/list`, { pageNum: page, ...filledFields(query) })
}

function create<Doc extends { items: readonly object[] }>(
  kind: string,
  { items, ...fields }: Doc,
  errand: Errand,
): Promise<unknown> {
  return post(`app/inventory/${kind}`, { ...filledFields(fields), items: items.map(filledFields) }, { errand })
}

interface NewTradeItem {
  productId: Id
  qty: number
  unitPrice: number
  unit: string
}

// ---- purchases

export interface InventoryPurchase extends TradeDocument {
  inNo?: string | null
  inDate?: string | null
  supplierName?: string | null
  supplierPhone?: string | null
  items?: InventoryPurchaseItem[] | null
}

export interface InventoryPurchaseItem extends TradeItem {
  origin?: string | null
}

export function listInventoryPurchases(query: TradeDocumentQuery): Promise<Page<InventoryPurchase>> {
  return list('purchase', query)
}

export function fetchInventoryPurchase(id: Id): Promise<InventoryPurchase | null> {
  return get(`app/inventory/purchase/${id}`)
}

export function createInventoryPurchase(
  {
    inDate,
    ...purchase
  }: {
    /** Such as 2026-12-31. */
    inDate: string
    supplierName: string
    supplierPhone: string
    remark: string
    items: readonly (NewTradeItem & { origin: string })[]
  },
  errand: Errand,
): Promise<unknown> {
  return create('purchase', { ...purchase, inDate: `${inDate} 00:00:00` }, errand)
}

export function voidInventoryPurchase(id: Id, errand: Errand): Promise<unknown> {
  return post(`app/inventory/purchase/${id}/void`, {}, { errand })
}

// ---- sales

export interface InventorySale extends TradeDocument {
  outNo?: string | null
  saleDate?: string | null
  /** Province and city. */
  salePlace?: string | null
  items?: InventorySaleItem[] | null
}

export interface InventorySaleItem extends TradeItem {
  costPrice?: Numeric
  costAmount?: Numeric
  belowCost?: boolean | null
}

export function listInventorySales(query: TradeDocumentQuery): Promise<Page<InventorySale>> {
  return list('sale', query)
}

export function fetchInventorySale(id: Id): Promise<InventorySale | null> {
  return get(`app/inventory/sale/${id}`)
}

export function createInventorySale(
  {
    saleDate,
    ...sale
  }: {
    saleDate: string
    /** A value from `fetchInventoryDict('customerType')`. */
    customerType: string
    salePlace: string
    remark: string
    items: readonly NewTradeItem[]
  },
  errand: Errand,
): Promise<unknown> {
  return create('sale', { ...sale, saleDate: `${saleDate} 00:00:00` }, errand)
}

export function voidInventorySale(id: Id, errand: Errand): Promise<unknown> {
  return post(`app/inventory/sale/${id}/void`, {}, { errand })
}

// ---- stock counts

export interface InventoryCheck extends InventoryDocument {
  checkNo?: string | null
  checkDate?: string | null
  checkBy?: string | null
  checkScope?: string | null
  /** How much more was counted than the books say. */
  profitQty?: Numeric
  /** How much less was counted than the books say. */
  lossQty?: Numeric
  items?: InventoryCheckItem[] | null
}

export interface InventoryCheckItem {
  id: Id
  productName?: string | null
  unit?: string | null
  bookQty?: Numeric
  actualQty?: Numeric
  /** Negative if goods are missing. */
  diffQty?: Numeric
  diffReasonText?: string | null
}

export function listInventoryChecks(query: DocumentQuery): Promise<Page<InventoryCheck>> {
  return list('check', query)
}

export function fetchInventoryCheck(id: Id): Promise<InventoryCheck | null> {
  return get(`app/inventory/check/${id}`)
}

export interface BookLine {
  productId: Id
  productName?: string | null
  unit?: string | null
  bookQty?: Numeric
}

/** Loads the products that are in stock according to the books. Disabled products are left out. */
export async function prefillInventoryCheck(): Promise<BookLine[]> {
  const lines = await post<BookLine[] | null>(
    'app/inventory/check/prefill',
    {},
    { readOnly: true, loading: '读取账面中' },
  )
  return lines ?? []
}

export function createInventoryCheck(
  {
    checkDate,
    ...check
  }: {
    checkDate: string
    checkBy: string
    checkScope: string
    items: readonly {
      productId: Id
      bookQty: number
      actualQty: number
      /** A value from `fetchInventoryDict('diffReason')`. */
      diffReason: string | null
    }[]
  },
  errand: Errand,
): Promise<unknown> {
  return create('check', { ...check, checkDate: `${checkDate} 00:00:00` }, errand)
}

export function voidInventoryCheck(id: Id, errand: Errand): Promise<unknown> {
  return post(`app/inventory/check/${id}/void`, {}, { errand })
}
