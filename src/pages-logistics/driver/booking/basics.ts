import type { BookingDriverContact, BookingMerchantContact } from '@/api/booking-contacts'
import type { BookingCompany, BookingContext, BookingDriverProfile, BookingVehicle } from '@/api/bookings'
import type { VehicleModel } from '@/api/vehicles'
import { dayText } from '@/core/format/days'
import { isEmptyValue } from '@/core/format/numbers'
import type { Id } from '@/core/format/id'
import { isPhone, isRequired } from '@/core/form/validators'
import { isExit } from '@/domain/quality-const'
import type { PageQuery } from '@/platform/pages'

export function bookingTitle({ direction }: PageQuery): string {
  return isExit(direction) ? '预约出场' : '预约入场'
}

// ---- who books

export interface Booker {
  /** He drives himself, and names the merchant. All others book for their company, and name the driver. */
  driver: BookingDriverProfile | null
  companies: readonly BookingCompany[]
  /** Of his account; '' when the phone doesn't know it in full. */
  phone: string
}

/** Whoever sells books as a merchant, also when he drives. */
export function bookerFrom(context: BookingContext | null, isSeller: boolean, phone?: string | null): Booker {
  const { driver, orgs } = context ?? {}
  return { driver: (!isSeller && driver) || null, companies: orgs ?? [], phone: phone && isPhone(phone) ? phone : '' }
}

// ---- the first step of the form

export type Basics = ReturnType<typeof newBasics>

/** The value of `vehicleId` for one that stands in no list. */
export const OTHER_VEHICLE = 'other'

export function newBasics(direction: '1' | '2') {
  return {
    direction,
    bookingDate: dayText(),
    isDayChosen: false,
    begin: '06:00',
    end: '10:00',
    traderType: '1',
    traderName: '',
    traderCode: '',
    stallName: '',
    stallCode: '',
    contactName: '',
    contactPhone: '',
    /** Of the driver's own. */
    vehicleId: '' as Id,
    /** Of a merchant's book. */
    driverId: '' as Id,
    driverName: '',
    driverPhone: '',
    plateNo: '',
    /** 2: a small one that may have no plate. '' counts as a truck, until the model has been looked up. */
    vehicleType: '1' as '' | '1' | '2',
    vehicleModelId: '' as Id,
    /** Without the identifier until the model has been looked up. */
    vehicleModelName: '',
    /** The book doesn't say what the chosen driver drives. */
    lacksModel: false,
    /** Where the goods come from, or go to. */
    provinceCode: '',
    provinceName: '',
    cityCode: '',
    cityName: '',
    remark: '',
  }
}

const TRUCK = [
  'vehicleId',
  'driverId',
  'driverName',
  'driverPhone',
  'plateNo',
  'vehicleModelId',
  'vehicleModelName',
] as const

/** What the back end knows and the user has not said. */
export function prefill(
  basics: Basics,
  { driver, companies }: Booker,
  drivers: readonly BookingDriverContact[],
): Partial<Basics> {
  const lacksTruck = !TRUCK.some((field) => basics[field])
  if (driver) {
    const chosen = ownVehicle(basics, driver)
    if (chosen) return knownOf(chosen)
    const first = driver.vehicles?.[0]
    return lacksTruck && first ? selectDriverVehicle(first) : {}
  }
  const company = basics.traderName
    ? undefined
    : (companies.find(({ tenantCode }) => tenantCode && tenantCode === basics.traderCode) ??
      companies.find(({ current }) => current) ??
      companies[0])
  return {
    ...(company && selectBookingCompany(basics, company)),
    ...(lacksTruck && drivers[0] && applyDriverContact(drivers[0])),
  }
}

// ---- what a choice changes

export function selectBookingCompany(basics: Basics, company: BookingCompany): Partial<Basics> {
  const traderCode = company.tenantCode ?? ''
  const isSame = traderCode !== '' && traderCode === basics.traderCode
  return {
    traderCode,
    traderName: company.name ?? '',
    contactName: company.contactUserName || basics.contactName,
    contactPhone: company.contactPhone || basics.contactPhone,
    ...(!isSame && { stallCode: company.stallCode ?? '', stallName: company.stallName ?? '' }),
  }
}

export function takeMerchant(merchant: BookingMerchantContact): Partial<Basics> {
  return {
    traderType: String(merchant.traderType || '1'),
    traderName: merchant.merchantName ?? '',
    traderCode: merchant.traderCode ?? '',
    stallName: merchant.stallName ?? '',
    stallCode: merchant.stallCode ?? '',
    contactName: merchant.contactName ?? '',
    contactPhone: merchant.phone ?? '',
  }
}

export function takeModel({ modelId, modelName, vehicleType }: VehicleModel) {
  return {
    vehicleModelId: modelId ?? '',
    vehicleModelName: modelName ?? '',
    vehicleType: String(vehicleType) === '4' ? '2' : '1',
  } as const
}

/** By its identifier, else by its name; '' when all is known of it, or nothing. */
export function modelToLookUp({ vehicleModelId, vehicleModelName, vehicleType }: Basics): string {
  return vehicleModelId && vehicleType ? '' : String(vehicleModelId) || vehicleModelName
}

/** Its own plate and model, or none; null for one that stands in no list. */
export function selectDriverVehicle(vehicle: BookingVehicle | null): Partial<Basics> {
  return {
    vehicleId: vehicle?.vehicleId ?? OTHER_VEHICLE,
    plateNo: vehicle?.plateNo ?? '',
    ...takeModel(vehicle ?? {}),
  }
}

export function applyDriverContact(driver: BookingDriverContact): Partial<Basics> {
  const { plateNo, modelId, modelName, vehicleType } = driver
  const { vehicleType: type, ...model } = takeModel(driver)
  const hasTruck = [plateNo, modelId, modelName, vehicleType].some((fact) => !isEmptyValue(fact))
  return {
    driverId: driver.id,
    driverName: driver.driverName ?? '',
    driverPhone: driver.phone ?? '',
    plateNo: plateNo ?? '',
    ...model,
    vehicleType: isEmptyValue(vehicleType) ? '' : type,
    lacksModel: hasTruck && !modelId && !modelName,
  }
}

// ---- one of the driver's own vehicles

export function ownVehicle({ vehicleId }: Basics, driver: BookingDriverProfile | null): BookingVehicle | undefined {
  return driver?.vehicles?.find((vehicle) => String(vehicle.vehicleId) === String(vehicleId))
}

/** What it lacks was filled in by hand. */
function knownOf(vehicle: BookingVehicle): Partial<Basics> {
  return { ...(vehicle.plateNo && { plateNo: vehicle.plateNo }), ...(vehicle.modelId && takeModel(vehicle)) }
}

export function isModelOf(vehicle: BookingVehicle | undefined, { vehicleModelId, vehicleModelName }: Basics): boolean {
  return Boolean(vehicle && vehicleModelId && (vehicle.modelId || vehicle.modelName === vehicleModelName))
}

// ---- what is wrong

/** That of the merchant's account stands in for one that he left out. */
export function contactPhoneOf({ contactPhone }: Basics, { driver, phone }: Booker): string {
  return contactPhone.trim() || (driver ? '' : phone)
}

export function driverPhoneOf({ driverPhone }: Basics, { driver }: Booker): string {
  return driverPhone.trim() || (driver?.phone?.trim() ?? '')
}

type BasicsFault = readonly [field: keyof Basics, message: string]

/** The first fault of the first step, and at which field. */
export function validateBookingBasics(basics: Basics, booker: Booker): BasicsFault | undefined {
  const contactPhone = contactPhoneOf(basics, booker)
  const driverPhone = basics.driverPhone.trim() // that of his own profile may be masked, and stands in no field
  const faults: readonly (readonly [isFault: boolean, ...BasicsFault])[] = [
    [!basics.vehicleModelId, 'vehicleModelId', '请选择车辆类型'],
    [basics.vehicleType !== '2' && !isRequired(basics.plateNo), 'plateNo', '请填写车牌号'],
    [basics.bookingDate < dayText(), 'bookingDate', '请选择预约日期'],
    [basics.begin >= basics.end, 'end', '预约结束时间必须晚于开始时间'],
    [!isRequired(basics.traderName), 'traderName', '请选择商户'],
    [!contactPhone, 'contactPhone', '请填写联系人电话'],
    [!isPhone(contactPhone), 'contactPhone', '联系人电话格式不正确'],
    [driverPhone !== '' && !isPhone(driverPhone), 'driverPhone', '司机手机号格式不正确'],
    [!basics.provinceCode || !basics.cityCode, 'cityCode', `请选择${isExit(basics.direction) ? '销地' : '产地'}`],
  ]
  const found = faults.find(([isFault]) => isFault)
  return found && [found[1], found[2]]
}
