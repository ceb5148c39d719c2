/*
 * Turns a waybill into the display texts of its detail page: tags, label and value rows, addresses
 * and photos. Values pass through textOrEmpty, so null, blanks and lone dashes count as missing,
 * and filledRows then drops the whole row. Functions here only read the waybill and keep no state,
 * so they can be called in any order. Whether it is a long haul decides if cities, loading mode
 * and the receipt tag appear.
 */
import type { LogisticsRole } from '@/api/logistics'
import type { Waybill } from '@/api/waybills'
import { LOAD_MODE_OPTIONS, SETTLE_METHOD_TEXT } from '@/domain/logistics-const'
import { formatPlateNumber } from '@/domain/plate'
import {
  detailWithoutPlace,
  isLongHaul,
  packagesText,
  pickupTimeText,
  waybillNeedsReceipt,
  weightText,
} from '@/domain/waybill'

type Row = readonly [label: string, value: string]

/** The trimmed text. A dash counts as empty, too. */
function textOrEmpty(text: string | null | undefined): string {
  const value = text?.trim() ?? ''
  // Only a text that is nothing but a dash is emptied; a dash inside a longer text stays.
  return value === '—' || value === '-' ? '' : value
}

/**
 * Keeps the given order, so the order of the array literals below is the order on the page. Values
 * come out trimmed.
 */
function filledRows(rows: readonly (readonly [label: string, value: string | null | undefined])[]): Row[] {
  return rows.map(([label, value]) => [label, textOrEmpty(value)] as const).filter(([, value]) => value)
}

/** Joins the parts with " · ", without empty and repeated ones. */
function joinFilled(...parts: (string | null | undefined)[]): string {
  // Cleaning comes before the Set, so parts that differ only in outer blanks count as repeated.
  // The first occurrence keeps its position.
  return [...new Set(parts.map(textOrEmpty))].filter(Boolean).join(' · ')
}

function loadModeText({ loadMode }: Waybill): string {
  // A missing or unknown mode gives '', which the callers filter out together with its tag or row.
  return LOAD_MODE_OPTIONS.find(({ key }) => key === loadMode)?.text ?? ''
}

// ---- top of the page

export function headTags(waybill: Waybill): string[] {
  if (!isLongHaul(waybill)) return []
  return [loadModeText(waybill), waybillNeedsReceipt(waybill) ? '需回单' : ''].filter(Boolean)
}

export function headRows(waybill: Waybill): Row[] {
  return filledRows([
    ['货物名称', waybill.cargoName],
    ['运输重量', weightText(waybill)],
    ['取货时间', pickupTimeText(waybill)],
    ['收货人', waybill.destContact],
  ])
}

// ---- addresses

export interface Place {
  sign: '寄' | '收'
  address: string
  contact: string
  phone: string
}

export function placesOf(waybill: Waybill): Place[] {
  // Builds one address from the largest part to the smallest. For a long haul, 保定, 蔬菜交易区 and
  // "蔬菜交易区 A16档口" become "保定 · 蔬菜交易区 · A16档口", because detailWithoutPlace removes the zone from
  // the detail. On other routes the city is passed as '' and disappears.
  const addressOf = (city?: string | null, zone?: string | null, detail?: string | null) =>
    joinFilled(isLongHaul(waybill) ? city : '', zone, detailWithoutPlace(zone, detail))
  const { originCity, originZone, originDetail, destCity, destZone, destDetail } = waybill
  return [
    {
      sign: '寄',
      address: addressOf(originCity, originZone, originDetail),
      contact: textOrEmpty(waybill.originContact),
      phone: textOrEmpty(waybill.originPhone),
    },
    {
      sign: '收',
      address: addressOf(destCity, destZone, destDetail),
      contact: textOrEmpty(waybill.destContact),
      phone: textOrEmpty(waybill.destPhone),
    },
  ]
}

// ---- the transport and the other party

export function transportRows(waybill: Waybill, ownShipper = ''): Row[] {
  const { temperatureReq, vehicleRequirement, driverPlate, paymentMethod, cargoCategory } = waybill
  return filledRows([
    ['商户名称', ownShipper],
    ['件数', packagesText(waybill)],
    ['温控', temperatureReq],
    ['要求车型', vehicleRequirement],
    ['本次用车', formatPlateNumber(driverPlate)],
    ['付款方式', SETTLE_METHOD_TEXT[paymentMethod ?? '']],
    ['货物分类', cargoCategory],
    ['起始城市', isLongHaul(waybill) ? waybill.originCity : ''],
    ['目的城市', isLongHaul(waybill) ? waybill.destCity : ''],
    ['装卸方式', isLongHaul(waybill) ? loadModeText(waybill) : ''],
    ['备注', waybill.remark],
  ])
}

export const PHONE_LABEL = '联系电话'

/** The driver's details for shippers, and the shipper's for drivers. No rows for other roles. */
export function otherSide(waybill: Waybill, role: LogisticsRole | 'auto'): { title: string; rows: Row[] } {
  if (role === 'merchant') {
    // The plate is formatted first so that a vehicle text already equal to it is not shown twice:
    // "冀F 5D603" and "冀f5d603" give one value.
    const vehicle = joinFilled(waybill.driverVehicle, formatPlateNumber(waybill.driverPlate))
    const rows = filledRows([
      ['司机姓名', waybill.driverName],
      ['车辆', vehicle],
      [PHONE_LABEL, waybill.driverPhone],
    ])
    return { title: '司机信息', rows }
  }
  const rows = filledRows([
    ['商户名称', waybill.merchantName],
    ['档口', waybill.merchantStall],
    ['联系人', waybill.originContact],
    [PHONE_LABEL, waybill.originPhone],
  ])
  // The title is returned even without rows, so a caller has to look at rows to know whether there
  // is anything to show.
  return { title: '商户信息', rows: role === 'driver' ? rows : [] }
}

// ---- photos

export function photosOf(photos: Waybill['pickupPhotos']): string[] {
  // textOrEmpty only serves as the test here. Entries that pass are returned as they were,
  // untrimmed.
  return (photos ?? []).filter((photo) => textOrEmpty(photo))
}
