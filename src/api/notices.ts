import type { Id } from '@/core/format/id'
import { get } from '@/core/request/request'
import { unnested } from './unnested'

/** A document that users agree to, such as the service agreement or the privacy policy. */
export interface PublicDocument {
  docTitle?: string | null
  /** HTML. */
  docContent?: string | null
  docVersion?: string | null
  updateTime?: string | null
}

export interface NoticeRecord {
  noticeId?: Id | null
  /** "1": information (通知). All other values: announcement (公告). */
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
