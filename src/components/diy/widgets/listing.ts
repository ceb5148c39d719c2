/*
 * Defines the `listing` widget and works out its height from the item's settings.
 */
import type { DiyItem } from '@/api/diy'
import { HEAD_HEIGHT, padded } from '../card-styles'
import { columnCount, givenOr, numberOr } from '../item'
import type { DiyWidget } from '../registry'

export default {
  type: 'listing',
  box: { ...padded(16, 16), marginTop: 12, marginLeft: 12, marginRight: 12 },
  height,
  skipEmpty: true,
} satisfies DiyWidget

function height({ params }: DiyItem): number {
  const { column, coverHeight, gap, showNum, showTitle } = params ?? {}
  const between = 2 * Number(givenOr(gap, 8))
  const lines = Math.ceil(numberOr(showNum, 4) / columnCount(column, 2, [1, 3]))
  // No gap follows the last line. 4 items in 2 columns with cover 130 and gap 8: (260 + 238 + 16)
  // * 2 - 16 = 1012.
  return (showTitle ? HEAD_HEIGHT : 0) + (2 * numberOr(coverHeight, 130) + 238 + between) * lines - between
}
