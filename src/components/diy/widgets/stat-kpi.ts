import { DASHBOARD_CARD } from '../sizes'
import type { DiyWidget } from '../registry'

export default {
  type: 'statKpi',
  box: DASHBOARD_CARD,
  emptyIsNone: true,
  height: 146,
} satisfies DiyWidget
