import type { Page, Paging } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import type { Errand } from '@/core/request/errand'
import { del, post, put } from '@/core/request/request'
import { getList, getPage } from './lists'

/** A merchant whom the user has added as a friend. Listings can be published for friends only. */
export interface Friend {
  friendUserId: Id
  displayName: string
  phoneMasked?: string | null
  companyName?: string | null
  /** The user's own name for this friend. */
  remarkName?: string | null
}

/** A merchant found by phone number. */
export interface Merchant {
  userId: Id
  companyName?: string | null
  nickName?: string | null
  phoneMasked?: string | null
  isFriend?: boolean | null
}

export function fetchFriendPage(paging: Paging): Promise<Page<Friend>> {
  return getPage('app/friend/page', paging)
}

/** Finds the merchant who has this phone number. The list is empty if there is none. */
export function lookupMerchantByPhone(phone: string): Promise<Merchant[]> {
  return getList('app/friend/search', { phone }, { showError: false })
}

export function addFriend(friendUserId: Id, remarkName: string, errand: Errand): Promise<unknown> {
  return post('app/friend', { friendUserId, remarkName }, { errand })
}

export function setFriendRemark(friendUserId: Id, remarkName: string, errand: Errand): Promise<unknown> {
  return put(`app/friend/${friendUserId}/remark`, { remarkName }, { errand })
}

export function removeFriend(friendUserId: Id, errand: Errand): Promise<unknown> {
  return del(`app/friend/${friendUserId}`, undefined, { errand })
}
