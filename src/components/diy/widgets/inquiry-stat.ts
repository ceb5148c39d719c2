import { OWN_CARD } from '../sizes'
import type { DiyWidget } from '../registry'

export default {
  type: 'inquiryStat',
  component: () => import('../inquiry-stat.vue'),
  box: OWN_CARD,
  height: 148,
} satisfies DiyWidget
