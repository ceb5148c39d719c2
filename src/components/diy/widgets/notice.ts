/*
 * Defines the `notice` widget, which brings its component along. Emptiness is decided by
 * `noticeEntries`, not by the item's raw entries, and the box never gets lower than `--tap`.
 */
import type { DiyItem, DiyLinkEntry } from '@/api/diy'
import { CARD, padded } from '../card-styles'
import Notice from '../notice.vue'
import { noticeEntries, type NoticeSettings } from '../notice/entries'
import type { DiyWidget } from '../registry'

export default {
  type: 'notice',
  component: Notice,
  box: { ...CARD, ...padded(0, 0, 12, 12), minHeight: 'var(--tap)' },
  height: 44,
  isEmpty: (item: DiyItem<NoticeSettings, DiyLinkEntry>) => !noticeEntries(item).length,
} satisfies DiyWidget
