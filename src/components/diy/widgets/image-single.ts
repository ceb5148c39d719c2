import { diyEntries } from '../item'
import type { DiyWidget } from '../registry'

export default {
  type: 'imageSingle',
  height: 350, // half as high as wide
  isEmpty: (item) => !diyEntries(item).length,
} satisfies DiyWidget
