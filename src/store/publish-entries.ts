import { isLoggedIn } from '@/core/session/current-user'
import { getOnboardingStatus, isOnboardingPending } from '@/core/session/onboarding-status'
import { whyNotAdmitted } from '@/domain/applications'
import type { PageUrl } from '@/routes'
import { useUserStore } from './user'
import { isRouteVisible, serverLoginState } from './visible-routes'

/**
 * What a user can publish. "purchase" also stands for ordering goods and for bidding in auctions, "supply" for sending
 * quotes and for bidding in tenders.
 */
export type PublishEntry = 'purchase' | 'purchaseBid' | 'supply' | 'supplyBid'

/**
 * The pages for publishing, in the order in which they are offered. The back end's list of visible routes has the same
 * addresses, including the queries.
 */
export const PUBLISH_ENTRY_ROUTES: Record<PublishEntry, PageUrl> = {
  purchase: '/pages-trade/purchase/publish',
  purchaseBid: '/pages-trade/auction/publish?mode=tender',
  supply: '/pages-trade/product/publish',
  supplyBid: '/pages-trade/auction/publish?mode=auction',
}

export const PUBLISH_ENTRY_CARDS: Record<PublishEntry, { tone: string; badge: string; title: string; desc: string }> = {
  purchase: { tone: 'buy', badge: '采', title: '发布采购需求', desc: '让供应商为你报价' },
  purchaseBid: { tone: 'bid', badge: '竞', title: '发布采购竞拍', desc: '卖方降价，价低者得' },
  supply: { tone: 'sell', badge: '供', title: '发布商品', desc: '让采购商找到你' },
  supplyBid: { tone: 'bid', badge: '竞', title: '发布商品竞拍', desc: '买方加价，价高者得' },
}

export function visiblePublishEntries(): PublishEntry[] {
  const entries = Object.keys(PUBLISH_ENTRY_ROUTES) as PublishEntry[]
  return entries.filter((entry) => isRouteVisible(PUBLISH_ENTRY_ROUTES[entry]))
}

/** Why the user can't publish anything. `texts` explains it to users who have not been admitted to the market. */
export function whyNothingToPublish(): { reason: 'guest' | 'pending' | 'none'; texts?: { text: string; hint: '' } } {
  if (!isLoggedIn() || serverLoginState() === false) return { reason: 'guest' }
  if (isOnboardingPending()) return { reason: 'pending' }
  const text = whyNotAdmitted(getOnboardingStatus(), useUserStore().roles)
  return { reason: 'none', texts: text ? { text, hint: '' } : undefined }
}
