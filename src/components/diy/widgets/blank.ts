/*
 * Defines the `blank` widget, whose height falls back on 0.
 */
import { chosenHeight } from '../card-styles'
import type { DiyWidget } from '../registry'

export default {
  type: 'blank',
  height: chosenHeight(0),
} satisfies DiyWidget
