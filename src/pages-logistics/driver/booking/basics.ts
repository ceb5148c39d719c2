import type { BookingDriverContact, BookingMerchantContact } from '@/api/booking-contacts'
import type { BookingCompany, BookingContext, BookingDriverProfile, BookingVehicle } from '@/api/bookings'
import type { VehicleModel } from '@/api/vehicles'
import { isPhone, isRequired } from '@/core/form/validators'
import { dayText } from '@/core/format/days'
import type { Id } from '@/core/format/id'
import { isEmptyValue } from '@/core/format/numbers'
import { isExit } from '@/domain/quality-const'
import type { PageQuery } from '@/platform/pages'

export function bookingTitle({ direction }: PageQuery): string {
  return isExit(direction) ? '预约出场' : '预约入场'
}

// ---- who books

export interface Booker {
  /**
   * Set for drivers: they book for themselves, and name the merchant. null for all others: they book for their company,
   * and name the driver.
   */
  driver: BookingDriverProfile | null
  companies: readonly BookingCompany[]
  /** The phone number of the user's account. '' if it is missing or masked (138****0001). */
  phone: string
}

/** Finds out who books. Sellers book as merchants, even if they also drive. */
export function bookerFrom(context: BookingContext | null, isSeller: boolean, phone?: string | null): Booker {
  const { driver, orgs } = context ?? {}
  return { driver: (!isSeller && driver) || null, companies: orgs ?? [], phone: phone && isPhone(phone) ? phone : '' }
}

// ---- the first step of the form

export type Basics = ReturnType<typeof newBasics>

/** The `vehicleId` of a vehicle that is not in the driver's list. The user describes it in the form. */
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
    /** For drivers: one of their own vehicles, or `OTHER_VEHICLE`. */
    vehicleId: '' as Id,
    /** For merchants: the chosen driver from their contacts. */
    driverId: '' as Id,
    driverName: '',
    driverPhone: '',
    plateNo: '',
    /**
     * '1': a truck. '2': a small vehicle, such as a tricycle, which may have no plate. '': unknown until the model has
     * been looked up. Until then, the vehicle counts as a truck.
     */
    vehicleType: '1' as '' | '1' | '2',
    vehicleModelId: '' as Id,
    /** Some records contain only the name of the model. `vehicleModelId` is set once the model has been looked up. */
    vehicleModelName: '',
    /**
     * Whether the chosen driver came with a vehicle, but without a known model. The form then shows a hint to choose one.
     * The hint stays after the user has done so.
     */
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

/**
 * Values to fill in from the back end. For merchants: their company, and the first driver in their contacts. For
 * drivers: the first of their vehicles. What the user has already chosen stays.
 */
export function prefill(
  basics: Basics,
  { driver, companies }: Booker,
  drivers: readonly BookingDriverContact[],
): Partial<Basics> {
  const lacksTruck = !TRUCK.some((field) => basics[field])
  if (driver) {
    const chosen = ownVehicle(basics, driver)
    if (chosen) return recordedFields(chosen)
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

// ---- fields that a choice fills in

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

export function patchForMerchant(merchant: BookingMerchantContact): Partial<Basics> {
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

export function patchForModel({ modelId, modelName, vehicleType }: VehicleModel) {
  return {
    vehicleModelId: modelId ?? '',
    vehicleModelName: modelName ?? '',
    vehicleType: String(vehicleType) === '4' ? '2' : '1',
  } as const
}

/**
 * The fields to fill in for one of the driver's own vehicles. For another vehicle (null) they are empty, and the user
 * fills them in.
 */
export function selectDriverVehicle(vehicle: BookingVehicle | null): Partial<Basics> {
  return {
    vehicleId: vehicle?.vehicleId ?? OTHER_VEHICLE,
    plateNo: vehicle?.plateNo ?? '',
    ...patchForModel(vehicle ?? {}),
  }
}

export function applyDriverContact(driver: BookingDriverContact): Partial<Basics> {
  const { plateNo, modelId, modelName, vehicleType } = driver
  const { vehicleType: type, ...model } = patchForModel(driver)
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

// ---- the vehicle and its model

/** The id or name of a vehicle model whose details are missing. '' if there is nothing to look up. */
export function modelToLookUp({ vehicleModelId, vehicleModelName, vehicleType }: Basics): string {
  return vehicleModelId && vehicleType ? '' : String(vehicleModelId) || vehicleModelName
}

export function ownVehicle({ vehicleId }: Basics, driver: BookingDriverProfile | null): BookingVehicle | undefined {
  return driver?.vehicles?.find((vehicle) => String(vehicle.vehicleId) === String(vehicleId))
}

/** The plate and model of the vehicle, if the back end has them. The user fills in the rest. */
function recordedFields(vehicle: BookingVehicle): Partial<Basics> {
  return { ...(vehicle.plateNo && { plateNo: vehicle.plateNo }), ...(vehicle.modelId && patchForModel(vehicle)) }
}

export function isModelOf(vehicle: BookingVehicle | undefined, { vehicleModelId, vehicleModelName }: Basics): boolean {
  return Boolean(vehicle && vehicleModelId && (vehicle.modelId || vehicle.modelName === vehicleModelName))
}

// ---- phone numbers and validation

/** The contact's phone number. For merchants who leave it empty, the number of their account. */
export function contactPhoneOf({ contactPhone }: Basics, { driver, phone }: Booker): string {
  return contactPhone.trim() || (driver ? '' : phone)
}

export function driverPhoneOf({ driverPhone }: Basics, { driver }: Booker): string {
  return driverPhone.trim() || (driver?.phone?.trim() ?? '')
}

type BasicsError = readonly [field: keyof Basics, message: string]

/** The first error in the first step of the form, with its field. */
export function validateBookingBasics(basics: Basics, booker: Booker): BasicsError | undefined {
  const contactPhone = contactPhoneOf(basics, booker)
  // The number in a driver's profile is not checked: it may be masked, and would look invalid.
  const driverPhone = basics.driverPhone.trim()
  const errors: readonly (readonly [isError: boolean, ...BasicsError])[] = [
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
  const found = errors.find(([isError]) => isError)
  return found && [found[1], found[2]]
}
