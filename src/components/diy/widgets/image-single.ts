import { diyEntries } from '../item'
import type { DiyWidget } from '../registry'

export default {
  type: 'imageSingle',
  component: () => import('../image-single.vue'),
  isEmpty: (item) => !diyEntries(item).length,
} satisfies DiyWidget
