import type { DiyItem, DiyLinkEntry } from '@/api/diy'
import { diyRows } from '../item'

export type NoticeSettings = {
  icon?: string
  text?: string
  linkUrl?: string
}

/** The notices from the back end, or else the designer's own text. */
export function noticeEntries(item: DiyItem<NoticeSettings, DiyLinkEntry>): readonly DiyLinkEntry[] {
  const found = diyRows(item)
  return found.length || !item.params?.text ? found : [item.params]
}
