/*
 * Defines the `inquiryStat` widget with a fixed height in the `MINE_CARD` box.
 */
import { MINE_CARD } from '../card-styles'
import type { DiyWidget } from '../registry'

export default {
  type: 'inquiryStat',
  box: MINE_CARD,
  height: 148,
} satisfies DiyWidget
