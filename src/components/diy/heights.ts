import type { DiyItem } from '@/api/diy'
import { columnCount, givenOr, numberOr } from './item'

// What the content of widgets will measure, in rpx, with as many rows as they were designed for. Their style sheets
// hold the same numbers.

const HEAD = 60

export function chosenHeight(usual: number) {
  return ({ style }: DiyItem): number => 2 * numberOr(style?.height, usual)
}

export function priceBoardHeight({ params }: DiyItem): number {
  const { limit, showTitle, showFilter, showNote } = params ?? {}
  const head = (showTitle === false ? 0 : HEAD + 36) + (showFilter === false ? 0 : 88) + (showNote === false ? 0 : 56)
  return head + 104 * numberOr(limit, 10)
}

/** With two lines of icons. */
export function categoryGridHeight({ params }: DiyItem): number {
  return (params?.showTitle ? HEAD : 0) + 262
}

export function shopHeight({ params }: DiyItem): number {
  const { gap, showNum, showTitle, subtitle } = params ?? {}
  const between = 4 * Number(givenOr(gap, 8)) + 2
  const head = showTitle ? HEAD + (subtitle ? 44 : 0) : 0
  return head + (112 + between) * numberOr(showNum, 3) - between
}

export function listingHeight({ params }: DiyItem): number {
  const { column, coverHeight, gap, showNum, showTitle } = params ?? {}
  const between = 2 * Number(givenOr(gap, 8))
  const lines = Math.ceil(numberOr(showNum, 4) / columnCount(column, 2, [1, 3]))
  return (showTitle ? HEAD : 0) + (2 * numberOr(coverHeight, 130) + 238 + between) * lines - between
}
