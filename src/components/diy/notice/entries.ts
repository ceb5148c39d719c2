import type { DiyItem, DiyLinkEntry } from '@/api/diy'
import { diyRows } from '../item'

export type NoticeSettings = {
  icon?: string
  text?: string
  linkUrl?: string
}

/** What the back end has to tell, else the designer's own words. */
export function noticeEntries(item: DiyItem<NoticeSettings, DiyLinkEntry>): readonly DiyLinkEntry[] {
  const found = diyRows(item)
  return found.length || !item.params?.text ? found : [item.params]
}
