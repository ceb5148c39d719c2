/*
 * Defines the `priceBoard` widget and adds up its height from the parts that are shown.
 */
import type { DiyItem } from '@/api/diy'
import { CARD, HEAD_HEIGHT, padded } from '../card-styles'
import { numberOr } from '../item'
import PriceBoard from '../price-board.vue'
import type { DiyWidget } from '../registry'

export default {
  type: 'priceBoard',
  component: PriceBoard,
  box: { ...CARD, ...padded(16, 16, 12) },
  height,
  skipEmpty: true,
} satisfies DiyWidget

function height({ params }: DiyItem): number {
  const { limit, showTitle, showFilter, showNote } = params ?? {}
  // Only an explicit `false` removes a part; a missing setting keeps it. With 10 rows and all
  // parts: HEAD_HEIGHT + 36 + 88 + 56 + 1040.
  const head = showTitle === false ? 0 : HEAD_HEIGHT + 36
  return head + (showFilter === false ? 0 : 88) + (showNote === false ? 0 : 56) + 104 * numberOr(limit, 10)
}
