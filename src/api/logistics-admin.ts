import type { Figure } from '@/core/format'
import type { Id } from '@/core/id'
import { get } from '@/core/request'

// Statistics and monthly bills of the transport service.

export interface LogisticsStat {
  merchantTop?: object[]
  driverTop?: object[]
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

export function fetchLogisticsAdminStat(days: number): Promise<LogisticsStat | null> {
  return get('app/logistics/admin/stat', { days })
}

/** The month as YYYY-MM. */
export function fetchLogisticsAdminBilling(month: string): Promise<LogisticsBilling | null> {
  return get('app/logistics/admin/billing', { month })
}
