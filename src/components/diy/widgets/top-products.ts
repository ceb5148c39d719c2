import { HEAD_HEIGHT, STAT_CARD } from '../sizes'
import type { DiyWidget } from '../registry'

export default {
  type: 'topProducts',
  component: () => import('../top-products.vue'),
  box: STAT_CARD,
  height: HEAD_HEIGHT + 36 + 138,
} satisfies DiyWidget
