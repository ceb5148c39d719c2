import type { LogisticsRole } from '@/api/logistics'
import type { Waybill } from '@/api/waybills'
import { openDetail } from '@/utils/detail-page'

/** Opens the detail page of a waybill for a user in this role. */
export function openWaybill(waybill: Waybill, role: LogisticsRole): void {
  openDetail('/pages-logistics/order/detail/index', { id: waybill.id, role }, waybill)
}
