import type { EntryItem } from '../item'
import Navbar from '../navbar.vue'
import { CARD, padded } from '../card-styles'
import { visibleEntries } from '../visibility'
import type { DiyWidget } from '../registry'

export default {
  type: 'navBar',
  component: Navbar,
  box: { ...CARD, ...padded(16, 16) },
  height: 270,
  isEmpty: (item: EntryItem) => !visibleEntries(item).length,
} satisfies DiyWidget
