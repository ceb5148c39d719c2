/*
 * Defines the `shop` widget and works out its height from the item's settings.
 */
import type { DiyItem } from '@/api/diy'
import { CARD, HEAD_HEIGHT, padded } from '../card-styles'
import { givenOr, numberOr } from '../item'
import type { DiyWidget } from '../registry'

export default {
  type: 'shop',
  box: { ...CARD, ...padded(12, 12, 12) },
  height,
  skipEmpty: true,
} satisfies DiyWidget

function height({ params }: DiyItem): number {
  const { gap, showNum, showTitle, subtitle } = params ?? {}
  const between = 4 * Number(givenOr(gap, 8)) + 2
  const head = showTitle ? HEAD_HEIGHT + (subtitle ? 44 : 0) : 0
  // No gap follows the last shop. 3 shops with gap 8: (112 + 34) * 3 - 34 = 404, plus the heading.
  return head + (112 + between) * numberOr(showNum, 3) - between
}
