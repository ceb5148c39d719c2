/*
 * Defines the `window` widget, which counts as empty when it has no entries.
 */
import { padded } from '../card-styles'
import { diyEntries } from '../item'
import type { DiyWidget } from '../registry'

export default {
  type: 'window',
  box: padded(10, 10),
  isEmpty: (item) => !diyEntries(item).length,
} satisfies DiyWidget
