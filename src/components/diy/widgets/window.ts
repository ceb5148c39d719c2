import { diyEntries } from '../item'
import { padded } from '../card-styles'
import type { DiyWidget } from '../registry'

export default {
  type: 'window',
  box: padded(10, 10),
  isEmpty: (item) => !diyEntries(item).length,
} satisfies DiyWidget
