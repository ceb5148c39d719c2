/*
 * Defines the `title` widget, a card as high as a heading.
 */
import { CARD, HEAD_HEIGHT, padded } from '../card-styles'
import type { DiyWidget } from '../registry'

export default {
  type: 'title',
  box: { ...CARD, ...padded(24, 12, 12) },
  height: HEAD_HEIGHT,
} satisfies DiyWidget
