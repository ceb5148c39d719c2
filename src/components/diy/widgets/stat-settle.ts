/*
 * Defines the `statSettle` widget, which is high unless its mode is 'progress'.
 */
import { DASHBOARD_CARD } from '../card-styles'
import type { DiyWidget } from '../registry'

export default {
  type: 'statSettle',
  box: DASHBOARD_CARD,
  emptyIsNone: true,
  height: ({ style }) => (style?.mode === 'progress' ? 240 : 546),
} satisfies DiyWidget
