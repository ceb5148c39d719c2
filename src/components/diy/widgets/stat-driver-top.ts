/*
 * Defines the `statDriverTop` widget, whose height grows with the limit: 5 rows make 120 + 420 =
 * 540.
 */
import { DASHBOARD_CARD } from '../card-styles'
import { numberOr } from '../item'
import type { DiyWidget } from '../registry'

export default {
  type: 'statDriverTop',
  box: { ...DASHBOARD_CARD, paddingBottom: 8 },
  emptyIsNone: true,
  height: ({ params }) => 120 + 84 * numberOr(params?.limit, 5),
} satisfies DiyWidget
