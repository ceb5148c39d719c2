/*
 * Lists the choices for filtering auctions by status and by mode. In both lists the empty value
 * comes first and stands for no restriction.
 */
import type { AuctionMode } from '@/api/auctions'
import type { Option } from '@/core/format/options'

export type AuctionStatus = 'running' | 'pending'

export const AUCTION_STATUS_FILTERS: readonly Option<AuctionStatus | ''>[] = [
  { value: '', label: '全部' },
  { value: 'running', label: '竞价中' },
  { value: 'pending', label: '即将开始' },
]

export const BID_MODE_FILTERS: readonly Option<AuctionMode | ''>[] = [
  { value: '', label: '全部' },
  { value: 'auction', label: '供方拍卖' },
  { value: 'tender', label: '需方招标' },
]
