/*
 * Defines the `promise` widget, a white box without a stated height.
 */
import { padded } from '../card-styles'
import type { DiyWidget } from '../registry'

export default {
  type: 'promise',
  box: { ...padded(12, 12), background: '#ffffff' },
} satisfies DiyWidget
