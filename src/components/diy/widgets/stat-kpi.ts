/*
 * Defines the `statKpi` widget, a plain dashboard card of fixed height.
 */
import { DASHBOARD_CARD } from '../card-styles'
import type { DiyWidget } from '../registry'

export default {
  type: 'statKpi',
  box: DASHBOARD_CARD,
  emptyIsNone: true,
  height: 146,
} satisfies DiyWidget
