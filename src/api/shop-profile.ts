import type { Figure } from '@/core/format'
import { get } from '@/core/request'
import type { Id } from '@/core/id'

/** A shop as its customers see it. */
export interface ShopProfile {
  shopId?: Id
  storeName?: string
  logo?: string
  creditLevel?: string
  /** What it mainly sells. */
  categoryName?: string
  followed?: boolean
  followCount?: number
  dealCount?: number
  /** On sale. */
  onlineCount?: number
  reviewCount?: number
  /** 0 to 5. */
  avgRating?: Figure
  /** With its sign: "96%". */
  goodRate?: string
  description?: string
  address?: string
  linkPhone?: string
}

export async function fetchShopProfile(shopId: Id): Promise<ShopProfile> {
  const answer = await get<{ detail?: ShopProfile | null } | null>('app/shop/index', { shopId })
  return answer?.detail ?? {}
}
