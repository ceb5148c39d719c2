import type { DiyItem } from '@/api/diy'
import { numberOr } from './item'

// What widgets will measure, in rpx, with as many rows as they were designed for: so much room is kept for them while
// their data is on the way. Their style sheets hold the same numbers.

const HEAD = 60

export function noticeHeight(item: DiyItem): number {
  return paddings(item, 7) + 44
}

export function priceBoardHeight(item: DiyItem): number {
  const { limit, showTitle, showFilter, showNote } = item.params ?? {}
  const head = (showTitle === false ? 0 : HEAD + 36) + (showFilter === false ? 0 : 88) + (showNote === false ? 0 : 56)
  return paddings(item, 16) + head + 104 * numberOr(limit, 10)
}

/** With two lines of icons. */
export function categoryGridHeight(item: DiyItem): number {
  return paddings(item, 20) + (item.params?.showTitle ? HEAD : 0) + 262
}

export function shopHeight(item: DiyItem): number {
  const { gap, showNum, showTitle, subtitle } = item.params ?? {}
  const between = 4 * numberOr(gap, 8) + 2
  const head = showTitle ? HEAD + (subtitle ? 44 : 0) : 0
  return paddings(item, 12) + head + (112 + between) * numberOr(showNum, 3) - between
}

export function listingHeight(item: DiyItem): number {
  const { column, coverHeight, gap, showNum, showTitle } = item.params ?? {}
  const between = 2 * numberOr(gap, 8)
  const lines = Math.ceil(numberOr(showNum, 4) / numberOr(column, 2))
  return (
    paddings(item, 16) + (showTitle ? HEAD : 0) + (2 * numberOr(coverHeight, 130) + 238 + between) * lines - between
  )
}

function paddings({ style }: DiyItem, usual: number) {
  const { padding = usual, paddingTop = padding, paddingBottom = padding } = style ?? {}
  return 2 * (Number(paddingTop) + Number(paddingBottom))
}
