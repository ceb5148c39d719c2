/*
 * Checks which shop is picked for a company, how details are laid over its list row, and which
 * chips result.
 */
import { expect, it } from 'vitest'
import { answering, connectDemo } from '../../../tests/demo'
import { fetchMerchantShop, isCertified, type MerchantShop, shopChips, withDetails } from './merchant-shop'

/**
 * It has no audit status, so a case that doesn't set one tests the default.
 */
const SHOP: MerchantShop = { storeId: 301, storeName: '秦记蔬菜', tenantCode: '100101' }

// Zero years and an empty level give no chip, rather than 加入0年 or a bare 等级.
it.each<{ shop: Partial<MerchantShop>; chips: string[] }>([
  { shop: { joinYears: 6, creditLevel: 'L3', auditStatus: 1 }, chips: ['加入6年', '等级L3', '已实名认证'] },
  { shop: { joinYears: 0, creditLevel: '', auditStatus: '0' }, chips: [] },
  { shop: {}, chips: ['已实名认证'] },
  { shop: { storeName: '' }, chips: [] },
])('shows $chips for $shop', ({ shop, chips }) => {
  expect(shopChips({ ...SHOP, ...shop })).toEqual(chips)
  expect(isCertified({ ...SHOP, ...shop })).toBe(chips.includes('已实名认证'))
})

it.each([
  { acting: '100102', name: '青垄禾农产品' },
  { acting: '100999', name: '秦记蔬菜' },
  { acting: undefined, name: '秦记蔬菜' },
])('shows the shop $name to users who act for $acting', async ({ acting, name }) => {
  connectDemo('01')
  expect(await fetchMerchantShop(acting)).toMatchObject({ storeName: name })
})

it('tries again if the first answer has no shops', async () => {
  // Only the first request gets the empty list, so the shop can be found only by asking twice.
  connectDemo('01').once('app/shop/mine', answering([]))
  expect(await fetchMerchantShop('100101')).toMatchObject({ storeName: '秦记蔬菜' })
  // For a user with no shops the second answer is empty too, and the result is null.
  expect(await (connectDemo('02'), fetchMerchantShop('100201'))).toBeNull()
})

// With no value yet, loading hides the certified chip, but a failure shows it, because the missing
// status then counts as approved. A value that is already there is used even while loading.
it.each([
  { details: { state: 'loading', value: null }, chips: [] },
  { details: { state: 'failed', value: null }, chips: ['已实名认证'] },
  { details: { state: 'loaded', value: { storeName: null, joinYears: 6 } }, chips: ['加入6年', '已实名认证'] },
  { details: { state: 'loading', value: { auditStatus: '1' } }, chips: ['已实名认证'] },
] as const)('keeps its name, and shows $chips with the details $details', ({ details, chips }) => {
  const shop = withDetails(SHOP, details)
  expect([shop.storeName, shopChips(shop)]).toEqual([SHOP.storeName, chips])
})
