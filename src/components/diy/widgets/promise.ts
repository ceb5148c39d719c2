import { padded } from '../sizes'
import type { DiyWidget } from '../registry'

export default {
  type: 'promise',
  component: () => import('../promise.vue'),
  box: { ...padded(12, 12), background: '#ffffff' },
} satisfies DiyWidget
