/*
 * Checks the rules of the address form and the request body built from it. Both tests start from
 * one complete warehouse address, turn it into form values with `formFrom`, and change a few
 * fields, so a result can be traced to that change.
 */
import { expect, it } from 'vitest'
import type { ShopAddress } from '@/api/addresses'
import { validate } from '@/core/form/validators'
import { ADDRESS_RULES, addressBody, formFrom } from './form'

const WAREHOUSE: ShopAddress = {
  addressId: 1,
  addrUsage: 2,
  addrType: 2,
  provinceCode: '37',
  cityCode: '206',
  districtCode: '207',
  detailAddr: '廉州东路 36 号',
  contactName: '林晓禾',
  contactPhone: '13800000002',
  isDefault: 0,
}
const MARKET = { provinceCode: '37', cityCode: '84', districtCode: '96', detailAddr: '丰屿湾蔬菜批发市场' }

// Where two fields are wrong, the message names the earlier one: without type and contact, it asks
// for the type. Type 0 counts as chosen, and type 1 needs neither city nor address text.
it.each<{ error: string; change: Partial<ShopAddress> }>([
  { error: '', change: {} },
  { error: '请选择常用用途', change: { addrUsage: 3, addrType: null } },
  { error: '请选择地址类型', change: { addrType: null, contactName: '' } },
  { error: '', change: { addrType: 0 } },
  { error: '请选择所在地区', change: { provinceCode: '', cityCode: '', districtCode: '' } },
  { error: '', change: { districtCode: '' } }, // a city without districts
  { error: '请填写详细地址', change: { detailAddr: ' ' } },
  { error: '', change: { addrType: 1, cityCode: '', detailAddr: '' } },
  { error: '请填写联系人', change: { contactName: ' ', contactPhone: '' } },
  { error: '请填写联系电话', change: { contactPhone: '' } },
  { error: '联系电话格式不正确（11 位手机号）', change: { contactPhone: '12800000002' } },
])('reports "$error" for $change', ({ error, change }) => {
  expect(validate(formFrom({ ...WAREHOUSE, ...change }), ADDRESS_RULES).message).toBe(error)
})

it('fills in region and address for places inside the market, and only for these', () => {
  const form = { ...formFrom(WAREHOUSE), addrType: 1, locationText: ' B12 ' }
  expect(addressBody(form)).toMatchObject({ ...MARKET, addrType: 1, locationText: 'B12' })
  expect(addressBody({ ...form, addrType: 4 })).toMatchObject({ cityCode: '206', locationText: '' })

  const stall = formFrom({ ...WAREHOUSE, ...MARKET, addrType: 1 })
  // The market's region and address must not stick to a place outside it, so they are emptied when
  // the type changes.
  expect(addressBody({ ...stall, addrType: 3 })).toMatchObject({ provinceCode: '', detailAddr: '' })
})
