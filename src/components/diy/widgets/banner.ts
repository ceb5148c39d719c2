import { diyEntries } from '../item'
import { chosenHeight } from '../card-styles'
import type { DiyWidget } from '../registry'

export default {
  type: 'banner',
  height: chosenHeight(340),
  isEmpty: (item) => !diyEntries(item).length,
} satisfies DiyWidget
