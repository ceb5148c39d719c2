import { unnested } from '@/api/unnested'
import type { Id } from '@/core/format/id'
import { get } from '@/core/request/request'

/** What users agree to: the service agreement, the privacy policy. */
export interface PublicDocument {
  docTitle?: string | null
  /** HTML. */
  docContent?: string | null
  docVersion?: string | null
  updateTime?: string | null
}

export interface NoticeRecord {
  noticeId?: Id | null
  /** "1": for information; "2": an announcement. */
  noticeType?: string | number | null
  noticeTitle?: string | null
  /** HTML. */
  noticeContent?: string | null
  createTime?: string | null
}

export function fetchPublicDocument(code: string): Promise<PublicDocument | null> {
  return unnested(get(`app/doc/public/${code}`))
}

export function fetchNotice(id: Id): Promise<NoticeRecord | null> {
  return get(`app/notice/${id}`)
}
