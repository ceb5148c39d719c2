export type ListingAction = 'publish' | 'relist' | 'takeOff' | 'remove' | 'publishAgain' | 'openOrders'

interface ListingStatus {
  label: string
  /** The CSS class of the status tag. */
  tone: string
  /** The action with a button of its own. */
  main?: ListingAction
  /** The actions in the menu 更多. */
  more: readonly ListingAction[]
}

const STATUSES: Readonly<Record<string, ListingStatus>> = {
  online: { label: '在售', tone: 'go', main: 'takeOff', more: ['openOrders', 'publishAgain'] },
  pending: { label: '待审核', tone: 'wait', main: 'takeOff', more: ['openOrders'] },
  storage: { label: '草稿', tone: 'off', main: 'publish', more: ['openOrders', 'remove'] },
  soldout: { label: '已售罄', tone: 'off', main: 'remove', more: ['openOrders', 'relist'] },
  offline: { label: '已下架', tone: 'off', main: 'remove', more: ['openOrders', 'relist'] },
  rejected: { label: '已驳回', tone: 'bad', main: 'remove', more: ['openOrders', 'publishAgain'] },
}

export function listingStatus(status: string | null | undefined): ListingStatus {
  return STATUSES[status ?? ''] ?? { label: status ?? '', tone: 'off', more: ['openOrders'] }
}

export const LISTING_TABS = [
  { value: '', label: '全部' },
  ...['online', 'offline', 'soldout'].map((value) => ({ value, label: listingStatus(value).label })),
]
