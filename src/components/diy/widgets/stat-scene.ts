/*
 * Defines the `statScene` widget, which is low unless its mode is 'donut'.
 */
import { DASHBOARD_CARD } from '../card-styles'
import type { DiyWidget } from '../registry'

export default {
  type: 'statScene',
  box: DASHBOARD_CARD,
  emptyIsNone: true,
  height: ({ style }) => (style?.mode === 'donut' ? 546 : 240),
} satisfies DiyWidget
