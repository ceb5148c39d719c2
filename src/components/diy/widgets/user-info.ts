import type { DiyWidget } from '../registry'

export default {
  type: 'basicInfo',
  component: () => import('../user-info.vue'),
  height: 136,
} satisfies DiyWidget
