/*
 * Defines the `richText` widget, a padded card without a stated height.
 */
import { CARD, padded } from '../card-styles'
import type { DiyWidget } from '../registry'

export default {
  type: 'richText',
  box: { ...CARD, ...padded(16, 16, 24) },
} satisfies DiyWidget
