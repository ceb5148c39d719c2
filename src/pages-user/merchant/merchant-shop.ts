import { fetchMyShops, type MyShop, type ShopDetail } from '@/api/shops'
import type { LoadedRecord } from '@/core/data/use-record'

export type MerchantShop = MyShop & ShopDetail

/** The shop of the company that the user acts for, or else the first of their shops. */
export async function fetchMerchantShop(tenantCode: string | null | undefined): Promise<MyShop | null> {
  const shops = await fetchMyShops()
  if (!shops.length) shops.push(...(await fetchMyShops())) // sometimes the back end's first answer is empty by mistake
  return shops.find((one) => one.tenantCode === tenantCode) ?? shops[0] ?? null
}

/** Adds the details of a shop to its list row. While they are loading, the shop doesn't count as certified. */
export function withDetails(
  shop: MyShop,
  { value, state }: Pick<LoadedRecord<ShopDetail>, 'value' | 'state'>,
): MerchantShop {
  const details = value ?? (state === 'loading' ? { auditStatus: '' } : {})
  const filled = Object.entries(details).filter(([, detail]) => detail !== null)
  return { ...shop, ...Object.fromEntries(filled) }
}

/** Whether to call the merchant certified. A missing audit status counts as approved. */
export function isCertified({ storeName, auditStatus }: MerchantShop): boolean {
  return Boolean(storeName) && String(auditStatus ?? '1') === '1'
}

export function shopChips(shop: MerchantShop): string[] {
  const years = Number(shop.joinYears)
  return [
    years > 0 && years < Infinity ? `加入${years}年` : '',
    shop.creditLevel ? `等级${shop.creditLevel}` : '',
    isCertified(shop) ? '已实名认证' : '',
  ].filter(Boolean)
}
