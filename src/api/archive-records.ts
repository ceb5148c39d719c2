/*
 * Loads one archive record per call: `archivePath` joins the kind of archive, its owner's code,
 * the kind of record and the record's key, and a single GET request fetches the answer. Where
 * vehicles and merchants both have an endpoint, the two functions share an answer type, so the
 * same display code can serve both. Answers are passed on as they arrive, without the
 * `withNumbers` step that other API modules use. Failed requests are not caught here, so they
 * reach the caller. The functions share no state and can be called in any order.
 */
import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import { get } from '@/core/request/request'
import { archivePath } from './archives'

// Single records in the archives of merchants and vehicles. Most have two endpoints: one for each kind of archive.

/** The weighing of a vehicle at the gate. */
export interface ArchiveWeighDetail {
  licensePlate?: string | null
  actualTime?: string | null
  weighRecordNo?: string | null
  /** 10: the entry lane, 20: the exit lane. */
  channelType?: string | number | null
  /** 1: entry, 2: exit. */
  direction?: string | number | null
  merchantName?: string | null
  merchantTenantCode?: string | null
  merchantPhone?: string | null
  resourceName?: string | null
  bookingNo?: string | null
  /**
   * `grossTime`, `grossChannel` and `grossWeigher` are about the weighing at the entry. `outTime`, `outChannel` and
   * `weigher` are about the one at the exit.
   */
  grossTime?: string | null
  grossChannel?: string | null
  grossWeigher?: string | null
  outTime?: string | null
  outChannel?: string | null
  weigher?: string | null
  /** All weights are in tonnes. */
  grossWeight?: Numeric
  tareWeight?: Numeric
  deductTons?: Numeric
  netWeight?: Numeric
  exStandardName?: string | null
  unitPrice?: Numeric
  totalPrice?: Numeric
  /** 0: unpaid, 1: paid, 2: partly paid. */
  payStatus?: string | number | null
  feeTime?: string | null
  categoryName?: string | null
  productName?: string | null
  originName?: string | null
  destinationName?: string | null
  items?:
    | readonly {
        categoryName?: string | null
        productName?: string | null
        /** In tonnes. */
        quantity?: Numeric
      }[]
    | null
  certificates?: readonly { fileUrl?: string | null; certType?: string | null }[] | null
}

/**
 * `wrId` goes into the path, but `statMonth` is sent as a query parameter. Both are required, so a
 * caller has to keep the month together with the id of the weighing.
 */
export function fetchVehicleWeighDetail(code: string, wrId: Id, statMonth: string): Promise<ArchiveWeighDetail | null> {
  return get(archivePath('vehicle', code, 'weigh', wrId), { statMonth })
}

export function fetchMerchantWeighDetail(
  tenantCode: string,
  wrId: Id,
  statMonth: string,
): Promise<ArchiveWeighDetail | null> {
  // `tenantCode` takes the place that the vehicle's code has in `fetchVehicleWeighDetail`. Both
  // are plain strings, so the compiler does not notice if a caller passes one to the wrong
  // function.
  return get(archivePath('merchant', tenantCode, 'weigh', wrId), { statMonth })
}

export interface ArchiveBookingDetail {
  /**
   * The booking and its three lists are separate parts of the answer, and each can be missing or
   * null on its own. A list can therefore be present without `booking`.
   */
  booking?: {
    plateNo?: string | null
    /** 2: exit. All other values mean entry. */
    direction?: string | number | null
    bookingDate?: string | null
    timeSlot?: string | null
    shiftText?: string | null
    bookingNo?: string | null
    statusText?: string | null
    categoryName?: string | null
    /** In tonnes. */
    planQty?: Numeric
    traceCode?: string | null
    createTime?: string | null
    traderName?: string | null
    traderCode?: string | null
    contactName?: string | null
    contactPhone?: string | null
    stallName?: string | null
    driverName?: string | null
    driverPhone?: string | null
    originName?: string | null
  } | null
  /**
   * Category and planned quantity exist both here, per entry, and in `booking`. The type does not
   * say that the two agree, so don't add them together.
   */
  items?: readonly { categoryName?: string | null; planQty?: Numeric }[] | null
  dests?: readonly { provinceName?: string | null; cityName?: string | null }[] | null
  certs?: readonly { fileUrl?: string | null; fileName?: string | null }[] | null
}

/**
 * The key is the booking number, a string, and not an `Id` as for the other records. No month is
 * needed, unlike for weighings.
 */
export function fetchVehicleBookingDetail(code: string, bookingNo: string): Promise<ArchiveBookingDetail | null> {
  return get(archivePath('vehicle', code, 'booking', bookingNo))
}

export function fetchMerchantBookingDetail(
  tenantCode: string,
  bookingNo: string,
): Promise<ArchiveBookingDetail | null> {
  return get(archivePath('merchant', tenantCode, 'booking', bookingNo))
}

export interface ArchiveInspectionDetail {
  record?: {
    checkNo?: string | null
    /** The number of samples that have failed the test. */
    failCount?: Numeric
    sampleTime?: string | null
    inspectionId?: Id | null
    checkVehicle?: string | null
    checkType?: string | null
    quickType?: string | null
    checkItem?: string | null
    checkStandard?: string | null
    checkCondition?: string | null
    checkInstrument?: string | null
    checkPerson?: string | null
    sendPerson?: string | null
    merchantName?: string | null
    merchantPhone?: string | null
    stallAddress?: string | null
    salePlace?: string | null
    productSpecification?: string | null
    trademark?: string | null
    sampleLevel?: string | null
  } | null
  /** `enzymeRate` is the inhibition rate, in per cent. */
  samples?: readonly { productName?: string | null; enzymeRate?: Numeric }[] | null
  /**
   * One limit for the whole answer, not one per sample. Its unit comes separately in `limitUnit`,
   * so show the two together.
   */
  limit?: { limitValue?: Numeric; limitUnit?: string | null } | null
}

export function fetchVehicleQcDetail(code: string, inspectionId: Id): Promise<ArchiveInspectionDetail | null> {
  // The segment is 'qc' for vehicles but 'inspection' for merchants, although both answers have
  // the same type. Merging the two functions by swapping only the first segment would request a
  // different path.
  return get(archivePath('vehicle', code, 'qc', inspectionId))
}

export function fetchMerchantInspectionDetail(
  tenantCode: string,
  inspectionId: Id,
): Promise<ArchiveInspectionDetail | null> {
  return get(archivePath('merchant', tenantCode, 'inspection', inspectionId))
}

// ---- only in the archives of merchants

export interface ArchiveTradeDetail {
  /**
   * States and kinds arrive as finished texts in the fields ending in `Text`, without their codes.
   * They suit display, but logic that depends on the order's state has no code to test here.
   */
  order?: {
    orderNo?: string | null
    orderStatusText?: string | null
    createTime?: string | null
    siteText?: string | null
    goodsAmount?: Numeric
    freightAmount?: Numeric
    discountAmount?: Numeric
    orderAmount?: Numeric
    paidAmount?: Numeric
    refundAmount?: Numeric
    sellerName?: string | null
    buyerName?: string | null
    buyerTypeText?: string | null
    buyerPhone?: string | null
    tradeModeText?: string | null
    sourceTypeText?: string | null
    sourceNo?: string | null
    deliveryTypeText?: string | null
    deliveryAddr?: string | null
    payTypeText?: string | null
    payTimingText?: string | null
    payStatusText?: string | null
    creditDueDate?: string | null
    confirmTime?: string | null
    finishTime?: string | null
    buyerRemark?: string | null
    remark?: string | null
    cancelRemark?: string | null
  } | null
  /**
   * Each item has its own unit, so quantities can only be summed across items whose `unitName` is
   * the same.
   */
  items?:
    | readonly {
        productName?: string | null
        quantity?: Numeric
        unitName?: string | null
        unitPrice?: Numeric
        itemAmount?: Numeric
        specText?: string | null
        remark?: string | null
      }[]
    | null
}

export function fetchArchiveTrade(tenantCode: string, orderId: Id): Promise<ArchiveTradeDetail | null> {
  return get(archivePath('merchant', tenantCode, 'trade', orderId))
}

/** A contract of any kind. `fields` are its contents, as labels with values. */
export interface ArchiveContractDetail {
  contractNo?: string | null
  title?: string | null
  status?: string | null
  typeLabel?: string | null
  dateRange?: string | null
  parties?: readonly { role?: string | null; name?: string | null }[] | null
  /**
   * Labels come with the values, so contracts of different kinds can be shown by one loop that
   * knows none of their fields. Adding a kind of contract needs no new field in this type.
   */
  fields?: readonly { label?: string | null; value?: Numeric }[] | null
}

/** `sourceType` and `businessId` come from the `ArchiveItemRow` of the contract. */
export function fetchArchiveContract(
  tenantCode: string,
  sourceType: Id,
  businessId: Id,
): Promise<ArchiveContractDetail | null> {
  // This record takes two key segments where the others take one. For `sourceType` 2 and
  // `businessId` 15, the path parts end in 'contract', 2, 15. Both parameters are of type `Id`, so
  // swapping them compiles but asks for another contract.
  return get(archivePath('merchant', tenantCode, 'contract', sourceType, businessId))
}
