/*
 * Defines the `topProducts` widget in the same box as `merchantStat`.
 */
import { HEAD_HEIGHT, STAT_CARD } from '../card-styles'
import type { DiyWidget } from '../registry'

export default {
  type: 'topProducts',
  box: STAT_CARD,
  height: HEAD_HEIGHT + 36 + 138,
} satisfies DiyWidget
