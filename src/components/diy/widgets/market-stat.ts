/*
 * Defines the `marketStat` widget, a low box on the theme's gradient that brings its own margins
 * instead of a shared card style.
 */
import { primaryGradient } from '@/core/ui/theme'
import { padded } from '../card-styles'
import type { DiyWidget } from '../registry'

export default {
  type: 'marketStat',
  box: {
    ...padded(12, 12, 12),
    background: primaryGradient,
    radius: 12,
    marginTop: 16,
    marginLeft: 24,
    marginRight: 24,
  },
  height: 92,
  skipEmpty: true,
} satisfies DiyWidget
