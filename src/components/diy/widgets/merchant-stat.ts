/*
 * Defines the `merchantStat` widget, which names `topProducts` as the one it joins.
 */
import { HEAD_HEIGHT, STAT_CARD } from '../card-styles'
import type { DiyWidget } from '../registry'

export default {
  type: 'merchantStat',
  box: STAT_CARD,
  height: HEAD_HEIGHT + 56 + 196,
  joins: 'topProducts',
} satisfies DiyWidget
