import type { Waybill } from '@/api/waybills'
import { monthName } from '@/core/format/calendar'
import { groupBy } from '@/core/format/group-by'
import { sumMoney } from '@/domain/money'

/** What stands on the bill of one month. */
export interface BilledMonth {
  name: string
  waybills: readonly Waybill[]
  freight: number
}

/** The latest month first, but for those without a date, which `undated` names. */
export function billedMonths(waybills: readonly Waybill[], undated: string): BilledMonth[] {
  return groupBy(waybills, ({ createdAt }) => createdAt?.slice(0, 7) || undated)
    .sort(([a], [b]) => (a < b ? 1 : -1)) // Chinese signs are greater than digits
    .map(([month, its]) => ({
      name: month.includes('-') ? monthName(month) : month,
      waybills: its,
      freight: sumMoney(its.map(({ freight }) => freight)),
    }))
}
