import { useUserStore } from '@/store/user'
import type { EntryItem } from '../item'
import { MINE_CARD } from '../card-styles'
import { visibleEntries } from '../visibility'
import type { DiyWidget } from '../registry'

export default {
  type: 'linkList',
  box: MINE_CARD,
  height: 544,
  isEmpty: (item: EntryItem) => !useUserStore().isLogin && !visibleEntries(item).length, // a user can always sign out
} satisfies DiyWidget
