/*
 * Defines the `banner` widget, which counts as empty when it has no entries.
 */
import { chosenHeight } from '../card-styles'
import { diyEntries } from '../item'
import type { DiyWidget } from '../registry'

export default {
  type: 'banner',
  height: chosenHeight(340),
  isEmpty: (item) => !diyEntries(item).length,
} satisfies DiyWidget
