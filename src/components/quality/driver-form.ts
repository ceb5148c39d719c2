import type { BookingDriverContact, LibraryDriverMatch, DriverBody } from '@/api/booking-contacts'
import { isPhone, isRequired, type ValidationRules } from '@/core/form/validators'

type DriverForm = ReturnType<typeof formFrom>

export function formFrom(driver?: BookingDriverContact) {
  return {
    driverName: driver?.driverName ?? '',
    phone: driver?.phone ?? '',
    plateNo: driver?.plateNo ?? '',
    modelId: driver?.modelId ?? '',
    modelName: driver?.modelName ?? '',
    vehicleType: driver?.vehicleType ?? '',
  }
}

export function driverBody(form: DriverForm): DriverBody {
  return {
    driverName: form.driverName.trim(),
    phone: form.phone.trim(),
    plateNo: form.plateNo.trim().toUpperCase(),
    modelId: form.modelId || null,
    modelName: form.modelName,
    vehicleType: form.vehicleType === '' ? null : form.vehicleType,
  }
}

/** A driver from the market's library, to be saved among the user's contacts. */
export function libraryDriverBody({ driverId, ...match }: LibraryDriverMatch): DriverBody {
  return {
    driverName: match.driverName ?? '',
    phone: match.phone ?? '',
    plateNo: match.plateNo ?? '',
    modelId: match.modelId ?? null,
    modelName: match.modelName ?? '',
    vehicleType: match.vehicleType ?? null,
    lgsDriverId: driverId ?? null,
  }
}

/** For contacts: the phone number is required. */
export const CONTACT_RULES: ValidationRules<DriverForm> = {
  phone: [
    { test: isRequired, msg: '请填写司机手机号' },
    { test: isPhone, msg: '司机手机号格式不正确（11 位手机号）' },
  ],
}

/** For trucks that will pass the gate: plate and model are required, the phone number is optional. */
export const GATE_RULES: ValidationRules<DriverForm> = {
  plateNo: [{ test: isRequired, msg: '请填写车牌号' }],
  modelId: [{ test: isRequired, msg: '请选择车辆类型' }],
  phone: [{ test: isPhone, msg: '手机号填 11 位，或留空', when: ({ phone }) => phone.trim() }],
}
