/*
 * Defines the `statFilter` widget, a dashboard card with a top margin of its own.
 */
import { DASHBOARD_CARD } from '../card-styles'
import type { DiyWidget } from '../registry'

export default {
  type: 'statFilter',
  box: { ...DASHBOARD_CARD, marginTop: 8 },
  emptyIsNone: true,
  height: 114,
} satisfies DiyWidget
