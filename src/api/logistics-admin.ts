import type { Figure } from '@/core/format'
import type { Id } from '@/core/id'
import { get } from '@/core/request'

// Statistics and monthly bills of the transport service.

/** Figures of a period. Amounts are yuan, ratios and changes per cent. */
export interface LogisticsStat {
  range?: StatRange | null
  kpi?: StatKpi | null
  settle?: StatSettle | null
  scene?: StatScene | null
  trend?: { points?: readonly StatTrendPoint[] | null } | null
  merchantTop?: readonly MerchantRankRow[] | null
  driverTop?: readonly DriverRankRow[] | null
}

export interface StatRange {
  start?: string | null
  end?: string | null
  text?: string | null
  days?: Figure
  /** Everything that there is. */
  all?: boolean | null
}

export interface StatKpi {
  orderCount?: Figure
  /** Against the period before. */
  orderDelta?: Figure
  freightAmount?: Figure
  freightDelta?: Figure
  /** Of a waybill. */
  avgPrice?: Figure
  avgDaily?: Figure
  finishRate?: Figure
  weightTon?: Figure
}

export interface StatSettle {
  /** Of the amount. */
  monthlyRatio?: Figure
  monthlyCount?: Figure
  monthlyAmount?: Figure
  cashCount?: Figure
  cashAmount?: Figure
}

export interface StatScene {
  /** Of the waybills. */
  onSiteRatio?: Figure
  onSiteCount?: Figure
  onSiteAmount?: Figure
  offSiteCount?: Figure
  offSiteAmount?: Figure
}

export interface StatTrendPoint {
  /** "08:00" within a day, else the day. */
  label?: string | null
  amount?: Figure
  /** How many waybills. */
  value?: Figure
}

export interface MerchantRankRow {
  merchantId?: Id | null
  stall?: string | null
  name?: string | null
  amount?: Figure
}

export interface DriverRankRow {
  driverId?: Id | null
  name?: string | null
  plate?: string | null
  count?: Figure
}

export interface MerchantBill {
  merchantId: Id
  name: string
  stallName?: string
  phone?: string
  amount: number
  count: number
  settledCount: number
  pendingCount: number
  orders?: BilledWaybill[]
}

export interface BilledWaybill {
  id: Id
  orderNo: string
  freight: number
  settled: boolean
  weightTon?: Figure
  packageCount?: Figure
  packageUnit?: string
  driverName?: string
  driverPlate?: string
  cargoName?: string
  createdAt?: string
  pickupTime?: string
  status?: string
}

export interface LogisticsBilling {
  summary?: { totalAmount: number; pendingAmount: number; totalCount: number; pendingCount: number }
  merchants?: MerchantBill[]
}

/** `days` as `STAT_DATE_PRESETS` have them. */
export function fetchLogisticsAdminStat(days: number): Promise<LogisticsStat | null> {
  return get('app/logistics/admin/stat', { days })
}

/** The month as YYYY-MM. */
export function fetchLogisticsAdminBilling(month: string): Promise<LogisticsBilling | null> {
  return get('app/logistics/admin/billing', { month })
}
