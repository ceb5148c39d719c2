/*
 * Connects a shop's follow flag and the request that changes it to the shared remote toggle.
 */
import { setShopFollow } from '@/api/shops'
import type { Id } from '@/core/format/id'
import { type RemoteToggle, useRemoteToggle } from './use-remote-toggle'

/** The state and the action of a `follow-button`. */
export function useShopFollow(
  shop: () => { shopId?: Id | null; followed?: boolean | null },
  tip = '登录后即可关注店铺，随时查看它的上新与成交',
): RemoteToggle {
  return useRemoteToggle({
    record: shop,
    // Calls the getter anew each time, so a replaced shop record is noticed.
    state: () => shop().followed,
    tip,
    send: (on, errand) => setShopFollow(shop().shopId!, on, errand),
    messages: ['已关注', '已取消关注'],
  })
}
