import type { Waybill } from '@/api/waybills'
import { monthName } from '@/core/format/calendar'
import { groupBy } from '@/core/format/group-by'
import { sumMoney } from '@/domain/money'

export interface BilledMonth {
  name: string
  waybills: readonly Waybill[]
  freight: number
}

/** Groups waybills by month, latest first. Those without a date come before all others, in a group named `undated`. */
export function billedMonths(waybills: readonly Waybill[], undated: string): BilledMonth[] {
  return groupBy(waybills, ({ createdAt }) => createdAt?.slice(0, 7) || undated)
    .sort(([a], [b]) => (a < b ? 1 : -1)) // `undated` is first: Chinese characters are greater than digits
    .map(([month, its]) => ({
      name: month.includes('-') ? monthName(month) : month,
      waybills: its,
      freight: sumMoney(its.map(({ freight }) => freight)),
    }))
}
