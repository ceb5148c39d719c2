import type { Page, Paging } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import { type Numeric, isEmptyValue } from '@/core/format/numbers'
import type { Errand } from '@/core/request/errand'
import { get, post, put, type RequestOptions } from '@/core/request/request'
import { getList, getPage } from './lists'

// The stock book of a merchant (进销存): products, their quantities, and all movements.

/** Leaves out fields that are null, undefined or ''. Keeps 0. */
export function filledFields<Fields extends object>(fields: Fields): Partial<Fields> {
  return Object.fromEntries(Object.entries(fields).filter(([, value]) => !isEmptyValue(value))) as Partial<Fields>
}

// ---- products

export interface InventoryProduct {
  id: Id
  /** `productCode` and `unit` can't be changed later. */
  productCode?: string | null
  productName: string
  unit?: string | null
  spec?: string | null
  /** Province and city. */
  defaultOrigin?: string | null
  categoryId?: Id | null
  grade?: string | null
  /** 1: disabled. */
  status?: Numeric
  /** The quantity in stock, in `unit`. */
  currentQty?: Numeric
  /** The average cost per unit, in yuan. */
  avgCost?: Numeric
}

export function listInventoryProducts(
  query: { keyword?: string; onlyEnabled?: false } = {},
  options?: RequestOptions,
): Promise<InventoryProduct[]> {
  return getList('app/inventory/product/list', filledFields(query), options)
}

export interface ProductFields {
  productName: string
  unit: string
  spec: string
  defaultOrigin: string
  categoryId: Id | null
  grade: string
  status: string
}

/** If `productCode` is empty, the back end assigns one. */
export function createInventoryProduct(
  product: ProductFields & { productCode: string },
  errand: Errand,
): Promise<unknown> {
  return post('app/inventory/product', filledFields(product), { errand })
}

/** The back end clears optional fields that it does not receive, except `productCode`. So empty fields are left out. */
export function updateInventoryProduct(id: Id, product: ProductFields, errand: Errand): Promise<unknown> {
  return put(`app/inventory/product/${id}`, filledFields(product), { errand })
}

// ---- options of forms

export interface InventoryOption {
  value: string
  label: string
}

export function fetchInventoryDict(type: 'customerType' | 'diffReason'): Promise<InventoryOption[]> {
  return getList('app/inventory/dict', { type })
}

// ---- stock

export interface InventoryStockSummary {
  /** The value of all goods in stock, in yuan. */
  stockAmount?: Numeric
  todayInAmount?: Numeric
  todayOutAmount?: Numeric
  productCount?: Numeric
}

export function fetchStockSummary(): Promise<InventoryStockSummary | null> {
  return get('app/inventory/stock/summary')
}

export interface InventoryStockItem {
  productId: Id
  productName?: string | null
  unit?: string | null
  currentQty?: Numeric
  avgCost?: Numeric
  stockAmount?: Numeric
  /** 30: running short. */
  stockStatus?: Numeric
  stockStatusText?: string | null
}

export function listInventoryStock({
  page,
  ...query
}: Paging & { keyword?: string }): Promise<Page<InventoryStockItem>> {
  return getPage('app/inventory/stock/list', { pageNum: page, ...filledFields(query) })
}

/** Changes the stock immediately, without a draft. */
export function submitStockAdjustment(
  {
    adjustDate,
    items,
    ...fields
  }: {
    /** Such as 2026-12-31. */
    adjustDate: string
    /** Who has made the adjustment. '': the user. */
    adjustBy: string
    remark: string
    items: readonly {
      productId: Id
      /** The quantity that is really there. */
      currentQty: number
      /** If left out, the cost price stays as it is. */
      costPrice?: number
      reason: string
    }[]
  },
  errand: Errand,
): Promise<unknown> {
  return post(
    'app/inventory/stock/adjust',
    { adjustDate: `${adjustDate} 00:00:00`, ...filledFields(fields), items },
    { errand },
  )
}

// ---- movements

export interface InventoryLedgerEntry {
  id: Id
  /** The number of the document that caused the movement. */
  bizNo?: string | null
  /** See `LEDGER_BIZ_TABS`. */
  bizType?: Numeric
  bizTypeText?: string | null
  productName?: string | null
  unit?: string | null
  /** "in": goods came in. All other values: they went out. */
  direction?: string | null
  /** Never negative. */
  qty?: Numeric
  /** The quantity in stock after the movement. */
  balanceQty?: Numeric
  bizTime?: string | null
}

interface LedgerFilters {
  productId?: Id
  /** A value of `LEDGER_BIZ_TABS`: one or more codes, joined by commas. */
  bizType?: string
  /** "in" or "out". */
  direction?: string
  beginDate?: string
  endDate?: string
  sort?: string
}

export function listInventoryLedger({ page, ...query }: Paging & LedgerFilters): Promise<Page<InventoryLedgerEntry>> {
  return getPage('app/inventory/ledger/list', { pageNum: page, ...filledFields(query) })
}

export interface InventoryLedgerSummary {
  recordCount?: Numeric
  inQty?: Numeric
  outQty?: Numeric
  /** In yuan. */
  inAmount?: Numeric
  outAmount?: Numeric
}

/** The totals of all movements that match the filters. */
export function fetchLedgerSummary(filters: LedgerFilters): Promise<InventoryLedgerSummary | null> {
  return get('app/inventory/ledger/summary', filledFields(filters))
}
