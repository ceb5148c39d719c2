/*
 * Holds the choices for sorting and filtering the loads in the hall, and picks the text for a hall
 * that has nothing to show.
 */
import type { Option, TextByCode } from '@/core/format/options'
import {
  TRANSPORT_IN_MARKET,
  TRANSPORT_IN_MARKET_TEXT,
  TRANSPORT_LONG_HAUL,
  TRANSPORT_LONG_HAUL_TEXT,
} from '@/domain/logistics-const'

export const FREIGHT_SORTS: readonly Option<string>[] = [
  { value: 'all', label: '综合' },
  { value: 'newest', label: '最新' },
  { value: 'price', label: '价格最优' },
]

/**
 * '' means no filter. It has no entry in `NONE_OF_TYPE`, so an empty hall then shows the general
 * text.
 */
export const FREIGHT_TYPES: readonly Option<string>[] = [
  { value: '', label: '全部' },
  { value: TRANSPORT_IN_MARKET, label: TRANSPORT_IN_MARKET_TEXT },
  { value: TRANSPORT_LONG_HAUL, label: TRANSPORT_LONG_HAUL_TEXT },
]

const NONE_OF_TYPE: TextByCode = {
  [TRANSPORT_IN_MARKET]: '暂无场内待接货源',
  [TRANSPORT_LONG_HAUL]: '暂无场外长途货源',
}

/**
 * A keyword takes precedence over the type. One made of spaces counts as none: ' ' with the
 * long-haul type gives 暂无场外长途货源.
 */
export function emptyHall({ keyword, driverType }: { keyword: string; driverType: string }) {
  if (keyword.trim()) return { text: '没有找到匹配的货源', hint: '换个关键词试试，或点搜索框右侧的 × 清空' }
  return { text: NONE_OF_TYPE[driverType] ?? '暂无待接货源', hint: '请稍后再试，或下拉刷新' }
}
