import type { Page, Paging } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import { get } from '@/core/request/request'
import { getList, getPage } from './lists'
import { withNumbers } from './numbers'

// The market's archives about merchants and vehicles. The parameter `code` is the `plateCode` of a vehicle, or its
// plate if it has no code.

export function archivePath(kind: 'merchant' | 'vehicle', ...parts: readonly Id[]): string {
  return ['app/archive', kind, ...parts.map(encodeURIComponent)].join('/')
}

/** Most lists of the archives have a fixed page size, and call the page number `pageNum`. */
const withPageNum = ({ page: pageNum }: Paging) => ({ pageNum })

// ---- merchants

export interface MerchantArchiveRow {
  tenantCode: string
  companyName?: string | null
  licenseNumber?: string | null
  level?: string | null
  contactName?: string | null
  contactPhone?: string | null
}

export function searchMerchantArchive(
  keyword: string,
  { page: pageNum, pageSize }: Paging,
): Promise<Page<MerchantArchiveRow>> {
  return getPage('app/archive/merchant/search', { keyword, pageNum, pageSize })
}

export interface MerchantArchive {
  profile?: {
    tenantCode?: string | null
    companyName?: string | null
    mainBusiness?: string | null
    categoryName?: string | null
    licenseNumber?: string | null
    idCardMask?: string | null
    creditLevel?: string | null
    contactName?: string | null
    contactPhone?: string | null
    storePhone?: string | null
    stallLocation?: string | null
  } | null
  /** The number of records of each type, such as `{ contract: 3, trade: 12 }`. */
  stats?: Readonly<Record<string, Numeric>> | null
  certifications?:
    | readonly {
        certType?: string | null
        certName?: string | null
        certNo?: string | null
        fileUrl?: string | null
        certUrl?: string | null
        url?: string | null
      }[]
    | null
  /** Whether the user can see the whole archive. undefined counts as true, null as false. */
  fullAccess?: unknown
}

export function fetchMerchantArchive(tenantCode: string): Promise<MerchantArchive | null> {
  return get(archivePath('merchant', tenantCode))
}

/** A stall, a contract, a bill, a deal or the like, as a row of a list. */
export interface ArchiveItemRow {
  title?: string | null
  subtitle?: string | null
  status?: string | null
  amount?: Numeric
  /** '元' if missing. */
  amountUnit?: string | null
  dateRange?: string | null
  extra?: string | null
  // only for contracts
  contractNo?: string | null
  typeLabel?: string | null
  sourceType?: Id | null
  businessId?: Id | null
  // only for deals
  orderId?: Id | null
  tradeMode?: string | number | null
  tradeModeText?: string | null
  sellerName?: string | null
  buyerName?: string | null
  // only for quality inspections
  inspectionId?: Id | null
}

export function listMerchantItems(tenantCode: string, type: string, paging: Paging): Promise<Page<ArchiveItemRow>> {
  return getPage(archivePath('merchant', tenantCode, 'items'), { type, ...withPageNum(paging) })
}

export interface MerchantVehicleSummary {
  plateNo?: string | null
  totalCount?: number | null
  bookingCount?: number | null
  entryCount?: number | null
  exitCount?: number | null
  lastTime?: string | null
}

const NUMBERS = { totalCount: true, bookingCount: true, entryCount: true, exitCount: true, bigWeighCount: true }

export function listMerchantVehicles(tenantCode: string): Promise<MerchantVehicleSummary[]> {
  return withNumbers(getList(archivePath('merchant', tenantCode, 'vehicles')), NUMBERS)
}

export interface MerchantBookingRow {
  plateNo?: string | null
  bookingDate?: string | null
  timeSlot?: string | null
  shiftText?: string | null
  categoryName?: string | null
  /** In tonnes. */
  planQty?: Numeric
  statusText?: string | null
  bookingNo?: string | null
}

/** The weighing of a vehicle at the gate. */
export interface MerchantWeighRow {
  plateNo?: string | null
  time?: string | null
  wrId?: Id | null
  /** Needed in addition to `wrId` to request the details. */
  statMonth?: string | number | null
  traderName?: string | null
  /** In tonnes. */
  netWeight?: Numeric
  feeAmount?: Numeric
  weighRecordNo?: string | null
}

/** The bookings of one vehicle, or of all vehicles if `plateNo` is ''. */
export function fetchMerchantVehicleBookings(
  tenantCode: string,
  plateNo: string,
  paging: Paging,
): Promise<Page<MerchantBookingRow>> {
  return getPage(archivePath('merchant', tenantCode, 'vehicle', 'booking'), { ...withPageNum(paging), plateNo })
}

export function fetchMerchantVehicleEntries(
  tenantCode: string,
  plateNo: string,
  paging: Paging,
): Promise<Page<MerchantWeighRow>> {
  return getPage(archivePath('merchant', tenantCode, 'vehicle', 'entry'), { ...withPageNum(paging), plateNo })
}

export function fetchMerchantVehicleExits(
  tenantCode: string,
  plateNo: string,
  paging: Paging,
): Promise<Page<MerchantWeighRow>> {
  return getPage(archivePath('merchant', tenantCode, 'vehicle', 'exit'), { ...withPageNum(paging), plateNo })
}

// ---- vehicles

export interface VehicleArchiveRow {
  plate?: string | null
  plateCode?: string | null
  vehicleTypeText?: string | null
  bigWeighCount?: number | null
  lastWeighDate?: string | null
  topMerchantName?: string | null
}

export function searchVehicleArchive(
  keyword: string,
  { page: pageNum, pageSize }: Paging,
): Promise<Page<VehicleArchiveRow>> {
  return withNumbers(getPage('app/archive/vehicle/search', { keyword, pageNum, pageSize }), NUMBERS)
}

export interface VehicleArchive {
  profile?: { plate?: string | null; plateCode?: string | null; vehicleTypeText?: string | null } | null
  /** Counts and totals, such as `{ bookingCount: 12, totalNetWeight: 96.4 }`. Weights are in tonnes. */
  stats?: Readonly<Record<string, Numeric>> | null
  recent?: { firstWeighTime?: string | null; lastWeighTime?: string | null } | null
  /** The values that occur most often in the vehicle's records. */
  top?: {
    merchantName?: string | null
    originName?: string | null
    resourceName?: string | null
    weighChannel?: string | null
  } | null
  /** The merchant and origin of the vehicle's last visit. */
  last?: { merchantName?: string | null; originName?: string | null } | null
}

export function fetchVehicleArchive(code: string): Promise<VehicleArchive | null> {
  return get(archivePath('vehicle', code))
}

export interface VehicleWeighRow {
  recordNo?: string | null
  weighTime?: string | null
  createTime?: string | null
  merchantName?: string | null
  /** In tonnes. */
  netWeight?: Numeric
  totalPrice?: Numeric
  weighChannel?: string | null
  wrId?: Id | null
  /** Needed in addition to `wrId` to request the details. */
  statMonth?: string | number | null
}

export interface VehicleQcRow {
  checkNo?: string | null
  failCount?: Numeric
  sampleNames?: string | null
  checkItem?: string | null
  sampleTime?: string | null
  inspectionId?: Id | null
}

export interface VehicleBookingRow {
  bookingNo?: string | null
  statusText?: string | null
  bookingDate?: string | null
  timeSlot?: string | null
  /** 2: exit. All other values mean entry. */
  direction?: string | number | null
  traderName?: string | null
  categoryName?: string | null
  /** In tonnes. */
  planQty?: Numeric
}

export function listVehicleWeighings(code: string, paging: Paging): Promise<Page<VehicleWeighRow>> {
  return getPage(archivePath('vehicle', code, 'weigh'), withPageNum(paging))
}

export function listVehicleInspections(code: string, paging: Paging): Promise<Page<VehicleQcRow>> {
  return getPage(archivePath('vehicle', code, 'qc'), withPageNum(paging))
}

export function listVehicleBookings(code: string, paging: Paging): Promise<Page<VehicleBookingRow>> {
  return getPage(archivePath('vehicle', code, 'booking'), withPageNum(paging))
}
