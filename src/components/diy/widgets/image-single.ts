import { diyEntries } from '../item'
import type { DiyWidget } from '../registry'

export default {
  type: 'imageSingle',
  height: 467, // a 3:2 picture with the usual margins
  isEmpty: (item) => !diyEntries(item).length,
} satisfies DiyWidget
