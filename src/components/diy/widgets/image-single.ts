import { diyEntries } from '../item'
import type { DiyWidget } from '../registry'

export default {
  type: 'imageSingle',
  isEmpty: (item) => !diyEntries(item).length,
} satisfies DiyWidget
