/*
 * Checks the chips, the certified flag and the loading of a merchant's shop, for which a list row
 * is joined with the shop's detail.
 */
import { expect, it } from 'vitest'
import { answering, connectDemo, offline } from '../../../../tests/demo'
import { fetchMerchantShop, isCertified, type MerchantShop, shopChips } from './merchant-shop'

const SHOP: MerchantShop = { storeId: 301, storeName: '秦记蔬菜', tenantCode: '100101' }

// The audit status may be a number or a string, and a missing one counts as approved, but an empty
// shop name rules certification out.
it.each<{ shop: Partial<MerchantShop>; chips: string[] }>([
  { shop: { joinYears: 6, creditLevel: 'L3', auditStatus: 1 }, chips: ['加入6年', '等级L3', '已实名认证'] },
  { shop: { joinYears: 0, creditLevel: '', auditStatus: '0' }, chips: [] },
  { shop: {}, chips: ['已实名认证'] },
  { shop: { storeName: '' }, chips: [] },
])('says $chips of $shop', ({ shop, chips }) => {
  expect(shopChips({ ...SHOP, ...shop })).toEqual(chips)
  expect(isCertified({ ...SHOP, ...shop })).toBe(chips.includes('已实名认证'))
})

// No shop of this user belongs to 100999, so the first shop is expected, just as without any
// company.
it.each([
  { acting: '100102', name: '青垄禾农产品' },
  { acting: '100999', name: '秦记蔬菜' },
  { acting: undefined, name: '秦记蔬菜' },
])('shows $name to who acts for $acting', async ({ acting, name }) => {
  connectDemo('01')
  expect(await fetchMerchantShop(acting)).toMatchObject({ storeName: name, auditStatus: '1' })
})

it('asks again for a shop that was not found, and does without what its detail lacks', async () => {
  const { once } = connectDemo('01')
  once('app/shop/mine', answering([]))
  // The null name must not replace the one from the list, while `joinYears` is taken over.
  once('app/shop/detail', answering({ storeName: null, joinYears: 6 }))
  expect(await fetchMerchantShop('100101')).toMatchObject({ storeName: '秦记蔬菜', joinYears: 6 })
  once('app/shop/detail', offline)
  expect(await fetchMerchantShop('100101')).toMatchObject({ storeName: '秦记蔬菜' })
  // The comma expression switches to the other user before the fetch starts.
  expect(await (connectDemo('02'), fetchMerchantShop('100201'))).toBeNull()
})
