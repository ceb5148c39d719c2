/*
 * Opens the detail page of a waybill for a role, handing over the known waybill too.
 */
import type { LogisticsRole } from '@/api/logistics'
import type { Waybill } from '@/api/waybills'
import { openDetail } from '@/utils/detail-page'

export function openWaybill(waybill: Waybill, role: LogisticsRole): void {
  openDetail('/pages-logistics/order/detail/index', { id: waybill.id, role }, waybill)
}
