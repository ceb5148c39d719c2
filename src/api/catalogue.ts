import type { Figure } from '@/core/format/numbers'
import type { Id } from '@/core/format/id'
import { post, type RequestOptions } from '@/core/request/request'
import { withQuery } from '@/platform/query'
import { getList } from './lists'
import { withNumbers } from './numbers'
import { refuse } from './refuse'

// What the forms for goods, demands and orders choose from.

export interface CategoryNode {
  id: Id
  name: string
  /** From 1. */
  level?: number | null
  /** Three levels in all. */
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
  /** Kilograms in one. */
  ratio?: number | null
  isDefault?: number | null
}

export interface CertType {
  dictValue: string
  dictLabel: string
}

/** A charge beside the price of the goods. */
export interface FeeItem {
  dictCode: Id
  dictLabel: string
  /** Offered to everybody; false: a company's own. */
  platform?: boolean | null
}

/** Such a charge on a quote or order. */
export interface FeeRow {
  /** null: known by its name alone. */
  feeItemId?: Id | null
  feeName?: string | null
  /** In yuan; text while it is typed. */
  amount?: Figure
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

/** The item of this name, made the company's own where there is none. */
export async function resolveFeeItem(label: string, options: RequestOptions = {}): Promise<FeeItem> {
  const path = withQuery('app/trade/fee-item/resolve', { label: label.trim() })
  return (await post<FeeItem>(path, {}, { errand: null, ...options })) ?? refuse('创建失败，请重试', options)
}
