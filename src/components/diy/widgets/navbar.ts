/*
 * Defines the `navBar` widget, which brings its component along.
 */
import { CARD, padded } from '../card-styles'
import type { EntryItem } from '../item'
import Navbar from '../navbar.vue'
import type { DiyWidget } from '../registry'
import { visibleEntries } from '../visibility'

export default {
  type: 'navBar',
  component: Navbar,
  box: { ...CARD, ...padded(16, 16) },
  height: 270,
  // Entries that the user may not see don't count, so the result can differ between users.
  isEmpty: (item: EntryItem) => !visibleEntries(item).length,
} satisfies DiyWidget
