import { fetchMyShops, type MyShop, type ShopDetail } from '@/api/shops'
import type { LoadedRecord } from '@/core/data/use-record'

export type MerchantShop = MyShop & ShopDetail

/** The shop of the company that the user acts for, else the first of his shops. */
export async function fetchMerchantShop(tenantCode: string | null | undefined): Promise<MyShop | null> {
  const shops = await fetchMyShops()
  if (!shops.length) shops.push(...(await fetchMyShops())) // a first answer may come too early
  return shops.find((one) => one.tenantCode === tenantCode) ?? shops[0] ?? null
}

/** Its name is there before them. Nobody is called certified until they have come. */
export function withDetails(
  shop: MyShop,
  { value, state }: Pick<LoadedRecord<ShopDetail>, 'value' | 'state'>,
): MerchantShop {
  const details = value ?? (state === 'loading' ? { auditStatus: '' } : {})
  const known = Object.entries(details).filter(([, detail]) => detail !== null)
  return { ...shop, ...Object.fromEntries(known) }
}

/** What is missing was never refused. */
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
