import { useUserStore } from '@/store/user'
import { MINE_CARD } from '../card-styles'
import type { EntryItem } from '../item'
import type { DiyWidget } from '../registry'
import { visibleEntries } from '../visibility'

export default {
  type: 'linkList',
  box: MINE_CARD,
  height: 544,
  // Signed-in users always have the row to sign out.
  isEmpty: (item: EntryItem) => !useUserStore().isLogin && !visibleEntries(item).length,
} satisfies DiyWidget
