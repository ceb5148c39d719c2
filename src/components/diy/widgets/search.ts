/*
 * Defines the `search` widget, whose height falls back on 34.
 */
import { chosenHeight, padded } from '../card-styles'
import type { DiyWidget } from '../registry'

export default {
  type: 'search',
  box: padded(16, 16, 24),
  height: chosenHeight(34),
} satisfies DiyWidget
