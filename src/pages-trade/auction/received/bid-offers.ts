/*
 * Prepares the bids that an auction has received, and the auction itself, for display. `bidOffers`
 * sorts the bids and maps each to an `Offer`, with tags and notes from the helpers below it.
 * `updateFromBids` merges fresher data from the bids into the auction, while the other functions
 * order auctions or turn their fields into texts. The mode picks the labels and, for bids, which
 * price counts as best. The functions here return new arrays and objects and leave their arguments
 * unchanged.
 */
import type { Auction, AuctionMode, AuctionRecord } from '@/api/auctions'
import { unitPriceText } from '@/components/trade/order-texts'
import type { Offer } from '@/components/trade/received-offers.vue'
import { type Numeric, formatYuan, isEmptyValue } from '@/core/format/numbers'
import { parseTimeMs } from '@/core/format/server-clock'
import { dateTimeText, shortTimeText } from '@/core/format/text'
import { BID_STATUS } from '@/domain/auction'
import { bidQuantity, bidStanding, delayText, STARTER_LABELS } from '../../received-bid-texts'
import { bidderName, isLeading, sortBestFirst } from '../../use-auction-decision'

export type BidSort = 'best' | 'latest'

/**
 * The arrow for the price depends on the mode, because a tender favours the lowest price.
 */
export function bidSorts(mode: AuctionMode) {
  return [
    { value: 'best', label: '价格', arrow: STARTER_LABELS[mode].arrow },
    { value: 'latest', label: '最新', arrow: '↓' },
  ] as const
}

/**
 * Accepts a flag as a number or as text: 1 and '1' are set, while 0, null and undefined are not.
 */
const isSet = (flag: Numeric) => Number(flag) === 1

export function bidOffers(bids: readonly AuctionRecord[], auction: Auction, mode: AuctionMode, sort: BidSort): Offer[] {
  const { unit } = auction
  // The latest bids are found by comparing `createTime` as text, so this relies on one format with
  // the largest unit first. A bid without a time counts as '' and comes last. The list is copied
  // because `sort` works in place.
  const sorted =
    sort === 'best'
      ? sortBestFirst(bids, mode === 'tender')
      : [...bids].sort((a, b) => (b.createTime ?? '').localeCompare(a.createTime ?? ''))
  return sorted.map((bid) => ({
    id: bid.id,
    company: bidderName(bid),
    price: formatYuan(bid.bidPrice) || '—',
    unit: unit || '单位',
    amounts: [
      bidQuantity(bid, unit),
      ...(isEmptyValue(bid.bidAmount) ? [] : [`出价金额：${formatYuan(bid.bidAmount)}`]),
    ],
    tags: bidTags(bid, auction),
    notes: bidNotes(bid),
    isChosen: isSet(bid.isWinner),
    isLate: isSet(bid.triggeredDelay),
    refusal: isSet(bid.isRejected) ? '这条出价已作废，不能选' : undefined,
  }))
}

function bidTags(bid: AuctionRecord, auction: Auction): Offer['tags'] {
  const { isRead, triggeredDelay, isRejected } = bid
  const standing = bidStanding(bid, auction)
  // Tags add up: an unread, rejected bid gets 未读, its standing and 已作废. A standing without a tone
  // gets an empty `short`, which hides it in lists but not on cards.
  return [
    ...(isSet(isRead) ? [] : [{ text: '未读', tone: 'note' }]),
    { ...standing, short: standing.tone && standing.text },
    ...(isSet(triggeredDelay) ? [{ text: '延时出价', short: '延时', tone: 'hot' }] : []),
    ...(isSet(isRejected) ? [{ text: '已作废', tone: 'bad' }] : []),
  ]
}

function bidNotes(bid: AuctionRecord): string[] {
  const { bidderCertified, bidderDealCount, seqNo, remark, createTime } = bid
  // Parts that don't apply become false or another falsy value, and are filtered out before
  // joining so that no stray separator or "false" appears.
  const standing = [bidderCertified && '已认证', Number(bidderDealCount) > 0 && `成交 ${bidderDealCount} 笔`]
  const order = `出价次序：第 ${seqNo ?? '—'} 次`
  return [
    standing.filter(Boolean).join(' · '),
    [order, dateTimeText(createTime)].filter(Boolean).join(' · '),
    remark && `说明：${remark}`,
    delayText(bid),
  ].filter((note): note is string => Boolean(note))
}

/**
 * The hint about which price is best appears only if there are bids to compare.
 */
export function countText(bids: readonly AuctionRecord[], mode: AuctionMode): string {
  const { bids: noun, best } = STARTER_LABELS[mode]
  return bids.length ? `共 ${bids.length} 条${noun} · ${best}` : `共 0 条${noun}`
}

// ---- the auction

/**
 * Updates the price and the end of an auction from its bids, which are refreshed more often than the auction itself.
 */
export function updateFromBids(auction: Auction, bids: readonly AuctionRecord[]): Auction {
  // Keeps the auction's own price if no bid leads or the leading bid has no price. With 3.2 in the
  // auction and a leading bid at 3.24, the result is 3.24.
  const currentPrice = bids.find((bid) => isLeading(bid, auction))?.bidPrice ?? auction.currentPrice
  const ends = [auction.endTime, ...bids.map(({ newEndTime }) => newEndTime)]
  // The latest end wins, so a bid can extend the auction but never shorten it: 04:30:00 and
  // 04:31:10 give 04:31:10. Missing times are dropped first, since they can't be compared. Without
  // any, `endTime` is undefined.
  const [endTime] = ends.filter(Boolean).sort((a, b) => parseTimeMs(b) - parseTimeMs(a))
  return { ...auction, currentPrice, endTime }
}

/**
 * Sorts the user's auctions for the picker: first those that wait for a decision, then running ones with bids, running
 * ones without, and all others. Within each group, the newest first.
 */
export function sortForPicker(auctions: readonly Auction[]): Auction[] {
  // A missing `bidderCount` becomes NaN, which is not above 0, so such a running auction ranks
  // with those without bids.
  const rank = ({ bidStatus, bidderCount }: Auction) =>
    bidStatus === BID_STATUS.TO_DECIDE ? 0 : bidStatus !== BID_STATUS.RUNNING ? 3 : Number(bidderCount) > 0 ? 1 : 2
  return [...auctions].sort(
    (a, b) => rank(a) - rank(b) || parseTimeMs(b.startTime) - parseTimeMs(a.startTime) || 0, // NaN if a time is unknown
  )
}

/**
 * A blank grade counts as missing, and a start price without a text reads 面议.
 */
export function auctionRows(auction: Auction, mode: AuctionMode): [label: string, value: string][] {
  const { startPrice, unit, grade, quantityText, startTime, endTime } = auction
  return [
    [STARTER_LABELS[mode].startPrice, unitPriceText(startPrice, unit) || '面议'],
    ['商品品级', grade?.trim() || '—'],
    ['挂牌总量', quantityText || '—'],
    ['开始时间', shortTimeText(startTime) || '—'],
    ['结束时间', shortTimeText(endTime) || '—'],
  ]
}

/**
 * A status that isn't listed here gets no tone.
 */
const STATUS_TONES: Readonly<Record<string, string>> = { pending: 'wait', running: 'go', confirm: 'hot', deal: 'hot' }

/** `tone` is the CSS class of the status tag. */
export function auctionStatus({ statusKey, statusTextFull, statusText }: Auction): {
  text: string
  tone?: string
} {
  return { text: statusTextFull || statusText || '—', tone: STATUS_TONES[statusKey ?? ''] }
}
