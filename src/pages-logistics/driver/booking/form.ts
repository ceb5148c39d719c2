/*
 * Holds the state of the whole booking form and turns it into the request for the back end. A form
 * begins with `newBooking`, is checked with `rulesFor`, and is then passed to `bookingBody`. The
 * booker is not part of the state: it is handed in separately, because it supplies phone numbers
 * and a name that the user left empty.
 */
import type { GateBookingRequest } from '@/api/bookings'
import { lineRule } from '@/core/form/line-errors'
import type { ValidationRules } from '@/core/form/validators'
import { isExit } from '@/domain/quality-const'
import { type Basics, type Booker, contactPhoneOf, driverPhoneOf, newBasics, validateBookingBasics } from './basics'
import {
  type BookingCertGroup,
  type BookingGoodsLine,
  isSent,
  newCertGroups,
  newGoodsLine,
  validateGoodsLines,
} from './goods'

export interface BookingFormState {
  basics: Basics
  certs: BookingCertGroup[]
  lines: BookingGoodsLine[]
}

export function newBooking(direction: '1' | '2'): BookingFormState {
  return { basics: newBasics(direction), certs: newCertGroups(direction), lines: [newGoodsLine()] }
}

/**
 * `booker` is a function, so each check uses the booker known at that moment, not the one from
 * when the rules were made.
 */
export function rulesFor(direction: '1' | '2', booker: () => Booker): ValidationRules<BookingFormState> {
  const basicsError = (basics: Basics) => validateBookingBasics(basics, booker())
  return {
    basics: [{ test: (basics) => !basicsError(basics), msg: ({ basics }) => basicsError(basics)?.[1] ?? '' }],
    lines: [lineRule(validateGoodsLines(direction))],
  }
}

/**
 * Needs at least one line with a category, which the `lines` rule ensures. The first item is also
 * spread into the body itself, and without it the category and quantity fields there would be
 * absent.
 */
export function bookingBody(
  { basics, certs: groups, lines }: BookingFormState,
  booker: Booker,
  requestId: string,
): GateBookingRequest {
  const items = lines.filter(isSent).map(({ categoryId, categoryName, planQty, planUnitCode }) => ({
    categoryCode: textOrNull(categoryId),
    categoryName: categoryName.trim(),
    planQty,
    planUnitCode: textOrNull(planUnitCode),
  }))
  // One entry for each file, with the type of its group. Groups without files disappear.
  const certs = groups.flatMap(({ certType, files }) =>
    files.map(({ ossId, name, url }) => ({ certType, fileId: ossId, fileName: name, fileUrl: url })),
  )
  // The first file of all groups, whatever its type, or undefined if there are none.
  const [paper] = certs
  const place = {
    provinceCode: textOrNull(basics.provinceCode),
    provinceName: textOrNull(basics.provinceName),
    cityCode: textOrNull(basics.cityCode),
    cityName: textOrNull(basics.cityName),
  }
  // The form has one place for both directions. It is sent as the origin of goods that enter, or
  // as the single destination of goods that leave, and the other side stays empty.
  const isOut = isExit(basics.direction)

  return {
    requestId,
    direction: basics.direction,
    plateNo: textOrNull(basics.plateNo.toUpperCase()),
    vehicleType: basics.vehicleType || '1',
    vehicleModelId: basics.vehicleModelId || null,
    vehicleModelName: textOrNull(basics.vehicleModelName),
    traderType: basics.traderType,
    traderName: textOrNull(basics.traderName),
    traderCode: textOrNull(basics.traderCode),
    stallCode: textOrNull(basics.stallCode),
    stallName: textOrNull(basics.stallName),
    bookingDate: basics.bookingDate,
    timeSlot: `${basics.begin}-${basics.end}`,
    isLoadedPlanned: '1',
    ...items[0]!,
    items,
    commitmentOssId: paper?.fileId ?? null,
    commitmentUrl: textOrNull(paper?.fileUrl),
    commitmentName: textOrNull(paper?.fileName),
    certs,
    contactName: textOrNull(basics.contactName),
    contactPhone: textOrNull(contactPhoneOf(basics, booker)),
    driverName: textOrNull(basics.driverName) ?? textOrNull(booker.driver?.driverName),
    driverPhone: textOrNull(driverPhoneOf(basics, booker)),
    remark: textOrNull(basics.remark),
    originProvinceCode: isOut ? null : place.provinceCode,
    originProvinceName: isOut ? null : place.provinceName,
    originCityCode: isOut ? null : place.cityCode,
    originCityName: isOut ? null : place.cityName,
    dests: isOut ? [place] : [],
  }
}

/**
 * Blank text becomes null, and other values become trimmed text: ' A12 ' gives 'A12', and 1001
 * gives '1001'. The number 0 gives '0', because the check for emptiness runs on the text.
 */
function textOrNull(value: string | number | null | undefined): string | null {
  return String(value ?? '').trim() || null
}
