import type { Errand } from '@/core/request/errand'
import { type Figure, isEmptyValue } from '@/core/format/numbers'
import type { Id } from '@/core/format/id'
import type { Page, Paging } from '@/core/data/use-paged-list'
import { get, post, put, type RequestOptions } from '@/core/request/request'
import { getList, getPage } from './lists'

// The book that a merchant keeps: his goods, what is left of them, and how that came about.

/** What was left empty is left out. */
export function filledFields<Fields extends object>(fields: Fields): Partial<Fields> {
  return Object.fromEntries(Object.entries(fields).filter(([, value]) => !isEmptyValue(value))) as Partial<Fields>
}

// ---- goods

export interface InventoryProduct {
  id: Id
  /** Never changes, nor does the unit. */
  productCode?: string | null
  productName: string
  unit?: string | null
  spec?: string | null
  /** Province and city. */
  defaultOrigin?: string | null
  categoryId?: Id | null
  grade?: string | null
  /** 1: switched off. */
  status?: Figure
  /** What is left, in its unit. */
  currentQty?: Figure
  /** Of a unit, in yuan. */
  avgCost?: Figure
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

/** Without a code the back end gives it one. */
export function createInventoryProduct(
  product: ProductFields & { productCode: string },
  errand: Errand,
): Promise<unknown> {
  return post('app/inventory/product', filledFields(product), { errand })
}

/** What is left empty is empty from then on. */
export function updateInventoryProduct(id: Id, product: ProductFields, errand: Errand): Promise<unknown> {
  return put(`app/inventory/product/${id}`, filledFields(product), { errand })
}

// ---- what forms choose from

export interface InventoryOption {
  value: string
  label: string
}

export function fetchInventoryDict(type: 'customerType' | 'diffReason'): Promise<InventoryOption[]> {
  return getList('app/inventory/dict', { type })
}

// ---- stock

export interface InventoryStockSummary {
  /** What lies there is worth, in yuan. */
  stockAmount?: Figure
  todayInAmount?: Figure
  todayOutAmount?: Figure
  /** How many kinds of goods there are. */
  productCount?: Figure
}

export function fetchStockSummary(): Promise<InventoryStockSummary | null> {
  return get('app/inventory/stock/summary')
}

export interface InventoryStockItem {
  productId: Id
  productName?: string | null
  unit?: string | null
  currentQty?: Figure
  avgCost?: Figure
  stockAmount?: Figure
  /** 30: running short. */
  stockStatus?: Figure
  stockStatusText?: string | null
}

export function listInventoryStock({
  page,
  ...query
}: Paging & { keyword?: string }): Promise<Page<InventoryStockItem>> {
  return getPage('app/inventory/stock/list', { pageNum: page, ...filledFields(query) })
}

/** Counts at once. */
export function submitStockAdjustment(
  {
    adjustDate,
    items,
    ...fields
  }: {
    /** Such as 2026-12-31. */
    adjustDate: string
    /** The user himself, when empty. */
    adjustBy: string
    remark: string
    items: readonly {
      productId: Id
      /** What is there in truth. */
      currentQty: number
      /** Stays as it was without one. */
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
  /** The number of the document behind it. */
  bizNo?: string | null
  /** See `LEDGER_BIZ_TABS`. */
  bizType?: Figure
  bizTypeText?: string | null
  productName?: string | null
  unit?: string | null
  /** "in"; all else went out. */
  direction?: string | null
  /** Never below 0. */
  qty?: Figure
  /** What was left then. */
  balanceQty?: Figure
  bizTime?: string | null
}

interface LedgerFilters {
  productId?: Id
  /** Several are parted by commas. */
  bizType?: string
  direction?: string
  beginDate?: string
  endDate?: string
  sort?: string
}

export function listInventoryLedger({ page, ...query }: Paging & LedgerFilters): Promise<Page<InventoryLedgerEntry>> {
  return getPage('app/inventory/ledger/list', { pageNum: page, ...filledFields(query) })
}

export interface InventoryLedgerSummary {
  recordCount?: Figure
  inQty?: Figure
  outQty?: Figure
  /** In yuan. */
  inAmount?: Figure
  outAmount?: Figure
}

/** Over all movements that the filters find. */
export function fetchLedgerSummary(filters: LedgerFilters): Promise<InventoryLedgerSummary | null> {
  return get('app/inventory/ledger/summary', filledFields(filters))
}
