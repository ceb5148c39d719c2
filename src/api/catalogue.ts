import type { Id } from '@/core/id'
import { get, post } from '@/core/request'
import { withQuery } from '@/platform/query'

// What the forms for goods, demands and orders choose from.

export interface CategoryNode {
  id: Id
  name: string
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
  unitCode?: string
  /** 1: a unit of weight. */
  isWeight?: number
  /** Kilograms in one. */
  ratio?: number
  isDefault?: number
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
  platform?: boolean
}

export function fetchCategoryTree(): Promise<CategoryNode[] | { list?: CategoryNode[] } | null> {
  return get('app/trade/category/tree')
}

export function fetchCategoryGrades(categoryId: Id): Promise<CategoryGrade[] | null> {
  return get('app/trade/category/grade/list', { categoryId })
}

export function fetchTradeUnits(): Promise<TradeUnit[] | { list?: TradeUnit[] } | null> {
  return get('app/trade/unit/list')
}

export function fetchCertTypes(): Promise<CertType[] | null> {
  return get('app/trade/cert-type/list')
}

export function fetchFeeItems(keyword?: string): Promise<FeeItem[] | null> {
  return get('app/trade/fee-item/list', { keyword: keyword || undefined })
}

/** The item of this name, made the company's own where there is none. */
export function resolveFeeItem(label: string): Promise<FeeItem> {
  return post(withQuery('app/trade/fee-item/resolve', { label: label.trim() }))
}
