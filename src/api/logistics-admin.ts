import type { Errand } from '@/core/request/errand'
import type { Figure } from '@/core/format/numbers'
import type { Id } from '@/core/format/id'
import type { Page, Paging } from '@/core/data/use-paged-list'
import { get, post } from '@/core/request/request'
import type { WaybillStatus } from '@/domain/logistics-const'
import { getPage } from './lists'
import { unnested } from './unnested'
import type { Waybill, WaybillFilters } from './waybills'
import { withNumbers } from './numbers'

// For administrators of the transport service.

/** The statistics of a period. Amounts are in yuan, ratios and changes in per cent. */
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
  /** The period includes everything since the beginning. */
  all?: boolean | null
}

export interface StatKpi {
  orderCount?: Figure
  /** The change from the previous period. */
  orderDelta?: Figure
  freightAmount?: Figure
  freightDelta?: Figure
  /** The average freight of a waybill. */
  avgPrice?: Figure
  avgDaily?: Figure
  finishRate?: Figure
  weightTon?: Figure
}

export interface StatSettle {
  /** The share of the amount that is settled monthly. */
  monthlyRatio?: Figure
  monthlyCount?: Figure
  monthlyAmount?: Figure
  cashCount?: Figure
  cashAmount?: Figure
}

export interface StatScene {
  /** The share of the waybills within the market. */
  onSiteRatio?: Figure
  onSiteCount?: Figure
  onSiteAmount?: Figure
  offSiteCount?: Figure
  offSiteAmount?: Figure
}

export interface StatTrendPoint {
  /** "08:00" if the period is a single day, otherwise the day. */
  label?: string | null
  amount?: Figure
  /** The number of waybills. */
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

// ---- monthly bills

export interface MerchantBill {
  merchantId: Id
  name?: string | null
  stallName?: string | null
  stallNumber?: string | null
  phone?: string | null
  amount?: Figure
  count?: number | null
  settledCount?: number | null
  pendingCount?: number | null
  orders?: readonly BilledWaybill[] | null
}

export interface BilledWaybill {
  id: Id
  orderNo?: string | null
  freight?: Figure
  settled?: boolean | null
  cargoName?: string | null
  weightTon?: Figure
  packageCount?: Figure
  packageUnit?: string | null
  driverName?: string | null
  driverPlate?: string | null
  createdAt?: string | null
  pickupTime?: string | null
  status?: string | null
}

export interface LogisticsBilling {
  summary?: { totalAmount?: Figure; pendingAmount?: Figure; totalCount?: Figure; pendingCount?: Figure } | null
  merchants?: readonly MerchantBill[] | null
}

/** `days` is a value from `STAT_DATE_PRESETS`. */
export function fetchLogisticsAdminStat(days: number): Promise<LogisticsStat | null> {
  return get('app/logistics/admin/stat', { days })
}

/** `month` has the format YYYY-MM. */
export function fetchLogisticsAdminBilling(month: string): Promise<LogisticsBilling | null> {
  return withNumbers(unnested<LogisticsBilling>(get('app/logistics/admin/billing', { month })), {
    count: true,
    settledCount: true,
    pendingCount: true,
  })
}

/** Settles everything that these merchants owe for the month. Resolves to the number of waybills. */
export async function settleLogisticsBilling(
  month: string,
  merchantIds: readonly Id[],
  errand: Errand,
): Promise<number> {
  const path = 'app/logistics/admin/billing/settle'
  const answer = await post<{ settled?: Figure } | null>(path, { month, merchantIds }, { errand })
  return Number(answer?.settled ?? 0)
}

// ---- all waybills of the market

export interface WaybillMonitorQuery extends Paging, WaybillFilters {
  tabKey: string
  statuses: readonly WaybillStatus[]
}

/** Comes with the rows: totals of all waybills that match, and the options for the filters. */
export interface WaybillMonitor {
  completedCount?: Figure
  doingCount?: Figure
  sumFreight?: Figure
  vehicleOptions?: readonly string[] | null
  temperatureOptions?: readonly string[] | null
}

export function fetchWaybillMonitorPage(query: WaybillMonitorQuery): Promise<Page<Waybill> & WaybillMonitor> {
  return getPage('app/logistics/admin/order/page', { role: 'admin', ...query })
}

// ---- permissions

export interface LogisticsAdmin {
  id: Id
  name?: string | null
  userName?: string | null
  phone?: string | null
  /** One or more titles, separated by "/". */
  adminTitle?: string | null
  isSelf?: boolean | null
  accountDisabled?: boolean | null
  /** Keys of `LOGISTICS_PERMISSION_NAMES`. */
  permissions?: readonly string[] | null
}

export interface LogisticsPermissions {
  admins?: readonly LogisticsAdmin[] | null
  /** Explains each permission. */
  matrix?:
    | readonly {
        key?: string | null
        name?: string | null
        category?: string | null
        description?: string | null
        perms?: readonly string[] | null
        note?: string | null
      }[]
    | null
  readOnlyTip?: string | null
  /** Where permissions can be changed on a computer. */
  pcPath?: string | null
}

export function fetchLogisticsPermissions(): Promise<LogisticsPermissions | null> {
  return get('app/logistics/admin/perm/list')
}
