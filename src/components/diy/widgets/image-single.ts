import { diyEntries } from '../item'
import type { DiyWidget } from '../registry'

export default {
  type: 'imageSingle',
  height: 467, // two thirds of the width
  isEmpty: (item) => !diyEntries(item).length,
} satisfies DiyWidget
