import type { Page, Paging } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import type { Errand } from '@/core/request/errand'
import { get, post } from '@/core/request/request'
import type { WaybillStatus } from '@/domain/logistics-const'
import { getPage } from './lists'
import { withNumbers } from './numbers'
import { unnested } from './unnested'
import type { Waybill, WaybillFilters } from './waybills'

// Statistics, bills, waybills and permissions, for administrators of the transport service.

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
  days?: Numeric
  /** true: the period is 全部 (all). Its `start` may be any early date, such as 2000-01-01. */
  all?: boolean | null
}

export interface StatKpi {
  orderCount?: Numeric
  /** The change from the previous period. */
  orderDelta?: Numeric
  freightAmount?: Numeric
  freightDelta?: Numeric
  /** The average freight of a waybill. */
  avgPrice?: Numeric
  /** The average freight of a day. */
  avgDaily?: Numeric
  finishRate?: Numeric
  weightTon?: Numeric
}

export interface StatSettle {
  /** How much of the total amount is settled monthly, in per cent. */
  monthlyRatio?: Numeric
  monthlyCount?: Numeric
  monthlyAmount?: Numeric
  cashCount?: Numeric
  cashAmount?: Numeric
}

export interface StatScene {
  /** How many of the waybills stay within the market, in per cent. */
  onSiteRatio?: Numeric
  onSiteCount?: Numeric
  onSiteAmount?: Numeric
  offSiteCount?: Numeric
  offSiteAmount?: Numeric
}

export interface StatTrendPoint {
  /** "08:00" if the period is a single day, otherwise the day. */
  label?: string | null
  amount?: Numeric
  /** The number of waybills. */
  value?: Numeric
}

export interface MerchantRankRow {
  merchantId?: Id | null
  stall?: string | null
  name?: string | null
  amount?: Numeric
}

export interface DriverRankRow {
  driverId?: Id | null
  name?: string | null
  plate?: string | null
  /** The number of waybills. */
  count?: Numeric
}

/** `days` 0 is today, -1 yesterday, 7 the last seven days. See `STAT_DATE_PRESETS`. */
export function fetchLogisticsAdminStat(days: number): Promise<LogisticsStat | null> {
  return get('app/logistics/admin/stat', { days })
}

// ---- monthly bills

export interface MerchantBill {
  merchantId: Id
  name?: string | null
  stallName?: string | null
  stallNumber?: string | null
  phone?: string | null
  amount?: Numeric
  count?: number | null
  settledCount?: number | null
  pendingCount?: number | null
  orders?: readonly BilledWaybill[] | null
}

export interface BilledWaybill {
  id: Id
  orderNo?: string | null
  freight?: Numeric
  settled?: boolean | null
  cargoName?: string | null
  weightTon?: Numeric
  packageCount?: Numeric
  packageUnit?: string | null
  driverName?: string | null
  driverPlate?: string | null
  createdAt?: string | null
  pickupTime?: string | null
  status?: string | null
}

export interface LogisticsBilling {
  summary?: { totalAmount?: Numeric; pendingAmount?: Numeric; totalCount?: Numeric; pendingCount?: Numeric } | null
  merchants?: readonly MerchantBill[] | null
}

/** `month` has the format YYYY-MM. */
export function fetchLogisticsAdminBilling(month: string): Promise<LogisticsBilling | null> {
  return withNumbers(unnested<LogisticsBilling>(get('app/logistics/admin/billing', { month })), {
    count: true,
    settledCount: true,
    pendingCount: true,
  })
}

/** Settles everything that these merchants owe for the month. Resolves to the number of settled waybills. */
export async function settleLogisticsBilling(
  month: string,
  merchantIds: readonly Id[],
  errand: Errand,
): Promise<number> {
  const path = 'app/logistics/admin/billing/settle'
  const answer = await post<{ settled?: Numeric } | null>(path, { month, merchantIds }, { errand })
  return Number(answer?.settled ?? 0)
}

// ---- all waybills of the market

export interface WaybillMonitorQuery extends Paging, WaybillFilters {
  tabKey: string
  statuses: readonly WaybillStatus[]
}

/** What the answer contains besides its rows: totals of all waybills that match, and the options of the filters. */
export interface WaybillMonitor {
  completedCount?: Numeric
  doingCount?: Numeric
  sumFreight?: Numeric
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
  /** Where permissions can be changed on a computer: a text such as 系统管理 → 角色管理. */
  pcPath?: string | null
}

export function fetchLogisticsPermissions(): Promise<LogisticsPermissions | null> {
  return get('app/logistics/admin/perm/list')
}
