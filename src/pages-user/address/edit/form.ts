import { isDefaultAddress, type NewAddress } from '@/api/addresses'
import { ADDRESS_IN_MARKET, isAddressUsage, MARKET_DEFAULT_ADDRESS } from '@/domain/address-const'
import { isPhone, isRequired, type ValidationRules } from '@/core/validators'

export interface AddressForm {
  addrUsage: number
  /** '' until one is chosen. */
  addrType: number | ''
  locationText: string
  provinceCode: string
  cityCode: string
  districtCode: string
  /** Down to the district, or to a city that has none. */
  isWholeRegion: boolean
  detailAddr: string
  contactName: string
  contactPhone: string
  remark: string
  /** null until the user decides. */
  isDefault: boolean | null
}

export const ADDRESS_RULES: ValidationRules<AddressForm> = {
  addrUsage: [{ test: isAddressUsage, msg: '请选择常用用途' }],
  addrType: [{ test: isRequired, msg: '请选择地址类型' }],
  isWholeRegion: [{ test: Boolean, msg: '请选择所在地区' }],
  detailAddr: [{ test: isRequired, msg: '请填写详细地址' }],
  contactName: [{ test: isRequired, msg: '请填写联系人' }],
  contactPhone: [
    { test: isRequired, msg: '请填写联系电话' },
    { test: isPhone, msg: '联系电话格式不正确（11 位手机号）' },
  ],
}

const { provinceCode, cityCode, districtCode, detailAddr } = MARKET_DEFAULT_ADDRESS
const PLACE_IN_MARKET = { provinceCode, cityCode, districtCode, isWholeRegion: true, detailAddr }
const NO_PLACE = {
  locationText: '',
  provinceCode: '',
  cityCode: '',
  districtCode: '',
  isWholeRegion: false,
  detailAddr: '',
}

/** Inside the market the place is known but for the stall. */
export function chooseType(form: AddressForm, type: number): void {
  if (type === ADDRESS_IN_MARKET) Object.assign(form, PLACE_IN_MARKET)
  else if (form.addrType === ADDRESS_IN_MARKET) Object.assign(form, NO_PLACE)
  form.addrType = type
}

export function formFrom(address: NewAddress): AddressForm {
  const isInMarket = Number(address.addrType) === ADDRESS_IN_MARKET
  return {
    addrUsage: Number(address.addrUsage),
    addrType: address.addrType == null ? '' : Number(address.addrType),
    locationText: (isInMarket && address.locationText) || '',
    provinceCode: String(address.provinceCode ?? ''),
    cityCode: String(address.cityCode ?? ''),
    districtCode: String(address.districtCode ?? ''),
    isWholeRegion: Boolean(address.districtCode),
    detailAddr: address.detailAddr ?? '',
    contactName: address.contactName ?? '',
    contactPhone: address.contactPhone ?? '',
    remark: address.remark ?? '',
    isDefault: address.isDefault == null ? null : isDefaultAddress(address),
    ...(isInMarket && PLACE_IN_MARKET),
  }
}

/** What the back end is sent. */
export function addressFrom(form: AddressForm): NewAddress {
  const { addrUsage, provinceCode, cityCode, districtCode } = form
  return {
    addrUsage,
    addrType: Number(form.addrType),
    locationText: form.locationText.trim(),
    provinceCode,
    cityCode,
    districtCode,
    detailAddr: form.detailAddr.trim(),
    contactName: form.contactName.trim(),
    contactPhone: form.contactPhone.trim(),
    remark: form.remark.trim(),
    isDefault: form.isDefault ? 1 : 0,
    ownerType: 1,
  }
}
