import type { Page } from '@/core/paged-list'
import { getPage } from './lists'

// What the market keeps about its merchants and their vehicles.

/** A vehicle that went through the gate and over the scales. */
export interface MerchantWeighRow {
  plateNo: string
  time?: string
}

export interface MerchantBookingRow {
  plateNo: string
  bookingNo?: string
}

export function fetchMerchantVehicleEntries(
  tenantCode: string,
  pageNum?: number,
  plateNo?: string,
): Promise<Page<MerchantWeighRow>> {
  return fetchVehicleRecords('entry', tenantCode, pageNum, plateNo)
}

export function fetchMerchantVehicleExits(
  tenantCode: string,
  pageNum?: number,
  plateNo?: string,
): Promise<Page<MerchantWeighRow>> {
  return fetchVehicleRecords('exit', tenantCode, pageNum, plateNo)
}

export function fetchMerchantVehicleBookings(
  tenantCode: string,
  pageNum?: number,
  plateNo?: string,
): Promise<Page<MerchantBookingRow>> {
  return fetchVehicleRecords('booking', tenantCode, pageNum, plateNo)
}

function fetchVehicleRecords<Row>(
  kind: 'entry' | 'exit' | 'booking',
  tenantCode: string,
  pageNum = 1,
  plateNo = '',
): Promise<Page<Row>> {
  return getPage(`app/archive/merchant/${encodeURIComponent(tenantCode)}/vehicle/${kind}`, { pageNum, plateNo })
}
