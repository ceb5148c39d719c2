import type { Page, Paging } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import type { Errand } from '@/core/request/errand'
import { get, post } from '@/core/request/request'
import { getPage } from './lists'
import type { LogisticsRole } from './logistics'

/** A message of the transport service. These are separate from the messages of the message centre. */
export interface LogisticsMessage {
  id: Id
  title?: string | null
  /** The first line may be followed by lines that consist of a label, a colon and a value. */
  content?: string | null
  createdAt?: string | null
  unread?: boolean | null
  /** The id of the waybill. If both fields are set, `demandId` counts. */
  demandId?: Id | null
  orderId?: Id | null
  businessNo?: string | null
  cargoName?: string | null
  receiverName?: string | null
  /** A key of `MESSAGE_TYPE_TEXT`. */
  messageType?: string | null
  /** A key of `LOGISTICS_EVENT_TITLES`. */
  eventCode?: string | null
  /** The waybill's status at that moment. */
  businessStatus?: string | null
  /** The user has something to do. `todoAction` says what, as a key of `LOGISTICS_TODO_TITLES`. */
  todo?: boolean | null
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

/** Deletes all messages of a driver. */
export function clearLogisticsMessages(errand: Errand): Promise<unknown> {
  return post('app/logistics/message/clear', { role: 'driver' }, { errand })
}
