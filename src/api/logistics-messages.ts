import type { Page, Paging } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import type { Errand } from '@/core/request/errand'
import { get, post } from '@/core/request/request'
import { getPage } from './lists'
import type { LogisticsRole } from './logistics'

/** A message of the transport service. The message centre has its own messages: see `messages.ts`. */
export interface LogisticsMessage {
  id: Id
  title?: string | null
  /** The first line is a text. Further lines consist of a label, a colon and a value. */
  content?: string | null
  createdAt?: string | null
  unread?: boolean | null
  /** The id of the waybill is in `demandId`, or else in `orderId`. */
  demandId?: Id | null
  orderId?: Id | null
  businessNo?: string | null
  cargoName?: string | null
  receiverName?: string | null
  /** A key of `MESSAGE_TYPE_TEXT`. */
  messageType?: string | null
  /** A key of `LOGISTICS_EVENT_TITLES`. */
  eventCode?: string | null
  /** The status of the waybill when the message was sent. */
  businessStatus?: string | null
  /** The user has something to do. */
  todo?: boolean | null
  /** What the user has to do: a key of `LOGISTICS_TODO_TITLES`. */
  todoAction?: string | null
}

export function fetchLogisticsMessagePage(query: Paging & { role: LogisticsRole }): Promise<Page<LogisticsMessage>> {
  return getPage('app/logistics/message/page', query)
}

export async function fetchLogisticsUnread(): Promise<number> {
  const answer = await get<{ unread?: number | string | null } | null>('app/logistics/message/unread')
  return Math.max(0, Number(answer?.unread) || 0)
}

export function markLogisticsMessageRead(id: Id): Promise<unknown> {
  return post('app/logistics/message/read', { id }, { errand: null })
}

export function markAllLogisticsMessagesRead(role: LogisticsRole): Promise<unknown> {
  return post('app/logistics/message/readAll', { role }, { errand: null })
}

/** Deletes all messages that the user has received as a driver. */
export function clearLogisticsMessages(errand: Errand): Promise<unknown> {
  return post('app/logistics/message/clear', { role: 'driver' }, { errand })
}
