/*
 * Turns a stored address into the values of the edit form, and the form back into a request body,
 * with the rules that are checked in between. The form's type is derived from what `formFrom`
 * returns, so a field added there reaches the rules and `addressBody` through `AddressForm`. The
 * address type decides the path in both directions: an address inside the market loses its region
 * and detailed address on the way in, and gets the market's own on the way out.
 */
import { isDefaultAddress, type NewAddress } from '@/api/addresses'
import { isPhone, isRequired, type ValidationRules } from '@/core/form/validators'
import { ADDRESS_IN_MARKET, isAddressUsage, MARKET_DEFAULT_ADDRESS } from '@/domain/address-const'

export type AddressForm = ReturnType<typeof formFrom>

/** Inside the market, the user enters neither region nor detailed address: `addressBody` fills in the market's own. */
const isOutside = ({ addrType }: AddressForm) => addrType !== ADDRESS_IN_MARKET

export const ADDRESS_RULES: ValidationRules<AddressForm> = {
  addrUsage: [{ test: isAddressUsage, msg: '请选择常用用途' }],
  addrType: [{ test: isRequired, msg: '请选择地址类型' }],
  cityCode: [{ test: isRequired, msg: '请选择所在地区', when: isOutside }], // some cities have no districts
  detailAddr: [{ test: isRequired, msg: '请填写详细地址', when: isOutside }],
  contactName: [{ test: isRequired, msg: '请填写联系人' }],
  contactPhone: [
    { test: isRequired, msg: '请填写联系电话' },
    { test: isPhone, msg: '联系电话格式不正确（11 位手机号）' },
  ],
}

export function formFrom(address: NewAddress) {
  // `Number(null)` is 0, so a missing type has to stay null to be told apart from a chosen one.
  const addrType = address.addrType == null ? null : Number(address.addrType)
  // Without this, a user who changes the type from the market to another one would find the
  // market's address filled in as if it were their own.
  const place: Partial<NewAddress> = addrType === ADDRESS_IN_MARKET ? {} : address
  return {
    addrUsage: Number(address.addrUsage),
    addrType,
    locationText: address.locationText ?? '',
    provinceCode: String(place.provinceCode ?? ''),
    cityCode: String(place.cityCode ?? ''),
    districtCode: String(place.districtCode ?? ''),
    detailAddr: place.detailAddr ?? '',
    contactName: address.contactName ?? '',
    contactPhone: address.contactPhone ?? '',
    remark: address.remark ?? '',
    isDefault: isDefaultAddress(address),
  }
}

export function addressBody(form: AddressForm): NewAddress {
  const { provinceCode, cityCode, districtCode, detailAddr } = isOutside(form) ? form : MARKET_DEFAULT_ADDRESS
  return {
    addrUsage: form.addrUsage,
    addrType: form.addrType,
    locationText: isOutside(form) ? '' : form.locationText.trim(),
    provinceCode,
    cityCode,
    districtCode,
    detailAddr: detailAddr.trim(),
    contactName: form.contactName.trim(),
    contactPhone: form.contactPhone.trim(),
    remark: form.remark.trim(),
    isDefault: form.isDefault ? 1 : 0,
    ownerType: 1,
  }
}
