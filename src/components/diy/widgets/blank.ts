import { chosenHeight } from '../sizes'
import type { DiyWidget } from '../registry'

export default {
  type: 'blank',
  component: () => import('../blank.vue'),
  height: chosenHeight(0),
} satisfies DiyWidget
