/*
 * Defines the `statTrend` widget, which needs more height in the mode 'line' than otherwise.
 */
import { DASHBOARD_CARD } from '../card-styles'
import type { DiyWidget } from '../registry'

export default {
  type: 'statTrend',
  box: { ...DASHBOARD_CARD, paddingBottom: 12 },
  emptyIsNone: true,
  height: ({ style }) => (style?.mode === 'line' ? 556 : 380),
} satisfies DiyWidget
