/*
 * Defines the `myOrder` widget with a fixed height in the `MINE_CARD` box.
 */
import { MINE_CARD } from '../card-styles'
import type { DiyWidget } from '../registry'

export default {
  type: 'myOrder',
  box: MINE_CARD,
  height: 160,
} satisfies DiyWidget
