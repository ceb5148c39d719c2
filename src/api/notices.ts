import { unnested } from '@/api/unnested'
import type { Id } from '@/core/id'
import { get } from '@/core/request'

/** What users agree to: the service agreement, the privacy policy. */
export interface PublicDocument {
  docTitle?: string
  /** HTML. */
  docContent?: string
  docVersion?: string
  updateTime?: string
}

export interface NoticeRecord {
  noticeId?: Id
  /** "1": for information; "2": an announcement. */
  noticeType?: string
  noticeTitle?: string
  /** HTML. */
  noticeContent?: string
  createTime?: string
}

export function fetchPublicDocument(code: string): Promise<PublicDocument | null> {
  return unnested(get(`app/doc/public/${code}`))
}

export function fetchNotice(id: Id): Promise<NoticeRecord | null> {
  return get(`app/notice/${id}`)
}
