/*
 * Defines the `statMetrics` widget, a dashboard card with its own padding.
 */
import { DASHBOARD_CARD, padded } from '../card-styles'
import type { DiyWidget } from '../registry'

export default {
  type: 'statMetrics',
  box: { ...DASHBOARD_CARD, ...padded(16, 16, 8, 8) },
  emptyIsNone: true,
  height: 84,
} satisfies DiyWidget
