/*
 * Defines the `guide` widget, a strip of height 2 on grey.
 */
import { padded } from '../card-styles'
import type { DiyWidget } from '../registry'

export default {
  type: 'guide',
  box: { ...padded(10, 0, 10), background: '#f2f2f2' },
  height: 2,
} satisfies DiyWidget
