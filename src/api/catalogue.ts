import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import { post, type RequestOptions } from '@/core/request/request'
import { withQuery } from '@/platform/query'
import { getList } from './lists'
import { withNumbers } from './numbers'
import { refuse } from './refuse'

// The options in the forms for goods, demands and orders: categories, units, certificates and charges.

export interface CategoryNode {
  id: Id
  name: string
  /** From 1 to 3. */
  level?: number | null
  children?: CategoryNode[] | null
}

export interface CategoryGrade {
  gradeName: string
  gradeDesc?: string | null
}

export interface TradeUnit {
  unitId: Id
  unitName: string
  unitCode?: string | null
  /** 1: a unit of weight. */
  isWeight?: number | null
  /** Kilograms in a unit. */
  ratio?: number | null
  isDefault?: number | null
}

export interface CertType {
  dictValue: string
  dictLabel: string
}

/** A type of charge that is added to the price of the goods. */
export interface FeeItem {
  dictCode: Id
  dictLabel: string
  /** true: offered to everybody; false: created by a company. */
  platform?: boolean | null
}

/** An additional charge in a quote or order. */
export interface FeeRow {
  /** null: the charge has only a name, and `resolveFeeItem` has to find or create its type. */
  feeItemId?: Id | null
  feeName?: string | null
  /** In yuan. A string while the user types it. */
  amount?: Numeric
}

export function fetchCategoryTree(): Promise<CategoryNode[]> {
  return getList('app/trade/category/tree')
}

export function fetchCategoryGrades(categoryId: Id): Promise<CategoryGrade[]> {
  return getList('app/trade/category/grade/list', { categoryId })
}

export function fetchTradeUnits(): Promise<TradeUnit[]> {
  return withNumbers(getList('app/trade/unit/list'), { isWeight: true, ratio: true, isDefault: true })
}

export function fetchCertTypes(): Promise<CertType[]> {
  return getList('app/trade/cert-type/list')
}

export function fetchFeeItems(keyword?: string): Promise<FeeItem[]> {
  return getList('app/trade/fee-item/list', { keyword: keyword || undefined })
}

/** Finds a type of charge by its name. If there is none, creates one for the company. */
export async function resolveFeeItem(label: string, options: RequestOptions = {}): Promise<FeeItem> {
  const path = withQuery('app/trade/fee-item/resolve', { label: label.trim() })
  return (await post<FeeItem>(path, {}, { errand: null, ...options })) ?? refuse('创建失败，请重试', options)
}
