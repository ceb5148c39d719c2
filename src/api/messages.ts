import type { Page, Paging } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import { get, post } from '@/core/request/request'
import { untilWritesSettled } from '@/core/request/write-tracker'
import { getPage } from './lists'

/** What a message or a to-do item is about. `resolveMessageRoute` finds the page for it, if there is one. */
export interface BusinessRef {
  /** In capitals, such as "TRADE_ORDER". */
  businessType?: string | null
  /** Such as "quality.booking.created". */
  eventCode?: string | null
  businessId?: Id | null
  /** The number that users see, such as an order number. */
  businessNo?: string | null
}

export interface Message extends BusinessRef {
  id: Id
  title?: string | null
  content?: string | null
  summary?: string | null
  /** Some answers have `read`, others `readFlag`. Use `isUnread`. */
  read?: boolean | null
  readFlag?: string | null
  /** "1": the user has something to do. */
  todoFlag?: string | null
  createTime?: string | null
}

export interface TodoItem extends BusinessRef {
  id: Id
  title?: string | null
  desc?: string | null
  /** The text of the button. */
  action?: string | null
}

interface Source {
  /** The area of the app that the messages are about, such as "warehouse". Default: all areas. */
  sourceModule?: string
}

export function fetchMessagePage(query: Paging & Source & { readFlag?: '0' }): Promise<Page<Message>> {
  return getPage('app/message/page', query)
}

export function fetchMessageDetail(id: Id): Promise<Message | null> {
  return get('app/message/detail', { id })
}

/** Runs in the background while the user reads, so it shows no error. */
export function markMessageRead(id: Id): Promise<unknown> {
  return post('app/message/read', { id }, { showError: false, skipAuditCheck: true, errand: null })
}

export function markAllMessagesRead(): Promise<unknown> {
  return post('app/message/readAll', {}, { loading: '处理中', skipAuditCheck: true, errand: null })
}

/** Waits for pending writes first. Otherwise a message that the user has just opened might still be counted. */
export async function fetchUnreadCount(query: Source = {}): Promise<{ unread: number }> {
  await untilWritesSettled()
  const answer = await get<{ unread?: Numeric } | Numeric>('app/message/unreadCount', query, { showError: false })
  return { unread: Math.max(0, Number(answer instanceof Object ? answer.unread : answer) || 0) }
}

export function fetchTodoPage(query: Paging & Source): Promise<Page<TodoItem>> {
  return getPage('app/message/todo/page', query)
}

export function isUnread({ read, readFlag }: Message): boolean {
  return readFlag ? readFlag === '0' : !read
}
