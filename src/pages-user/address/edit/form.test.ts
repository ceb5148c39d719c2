import { expect, it } from 'vitest'
import type { ShopAddress } from '@/api/addresses'
import { validate } from '@/core/form/validators'
import { ADDRESS_RULES, addressFrom, formFrom } from './form'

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

it.each<{ fault: string; given: Partial<ShopAddress> }>([
  { fault: '', given: {} },
  { fault: '请选择常用用途', given: { addrUsage: 3, addrType: null } },
  { fault: '请选择地址类型', given: { addrType: null, contactName: '' } },
  { fault: '', given: { addrType: 0 } },
  { fault: '请选择所在地区', given: { provinceCode: '', cityCode: '', districtCode: '' } },
  { fault: '', given: { districtCode: '' } }, // a city without districts
  { fault: '请填写详细地址', given: { detailAddr: ' ' } },
  { fault: '', given: { addrType: 1, cityCode: '', detailAddr: '' } },
  { fault: '请填写联系人', given: { contactName: ' ', contactPhone: '' } },
  { fault: '请填写联系电话', given: { contactPhone: '' } },
  { fault: '联系电话格式不正确（11 位手机号）', given: { contactPhone: '12800000002' } },
])('reports "$fault" for $given', ({ fault, given }) => {
  expect(validate(formFrom({ ...WAREHOUSE, ...given }), ADDRESS_RULES).message).toBe(fault)
})

it('fills in region and address for places inside the market, and only for these', () => {
  const form = { ...formFrom(WAREHOUSE), addrType: 1, locationText: ' B12 ' }
  expect(addressFrom(form)).toMatchObject({ ...MARKET, addrType: 1, locationText: 'B12' })
  expect(addressFrom({ ...form, addrType: 4 })).toMatchObject({ cityCode: '206', locationText: '' })

  const stall = formFrom({ ...WAREHOUSE, ...MARKET, addrType: 1 })
  expect(addressFrom({ ...stall, addrType: 3 })).toMatchObject({ provinceCode: '', detailAddr: '' })
})
