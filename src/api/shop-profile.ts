import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import { get } from '@/core/request/request'
import { withNumbers } from './numbers'

/** A shop, as customers see it. */
export interface ShopProfile {
  shopId?: Id | null
  storeName?: string | null
  logo?: string | null
  creditLevel?: string | null
  /** What the shop mainly sells. */
  categoryName?: string | null
  followed?: boolean | null
  followCount?: number | null
  dealCount?: number | null
  /** The number of goods on sale. */
  onlineCount?: number | null
  reviewCount?: number | null
  /** 0 to 5. */
  avgRating?: Numeric
  /** With the per cent sign: "96%". */
  goodRate?: string | null
  description?: string | null
  address?: string | null
  linkPhone?: string | null
}

export async function fetchShopProfile(shopId: Id): Promise<ShopProfile> {
  const answer = await withNumbers(get<{ detail?: ShopProfile | null } | null>('app/shop/index', { shopId }), {
    followCount: true,
    dealCount: true,
    onlineCount: true,
    reviewCount: true,
  })
  return answer?.detail ?? {}
}
