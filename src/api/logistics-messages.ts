import type { Errand } from '@/core/request/errand'
import type { Id } from '@/core/format/id'
import type { Page, Paging } from '@/core/data/use-paged-list'
import { get, post } from '@/core/request/request'
import { getPage } from './lists'
import type { LogisticsRole } from './logistics'

/** The transport service keeps messages of its own, apart from those of the message centre. */
export interface LogisticsMessage {
  id: Id
  title?: string | null
  /** After its first line there may be lines of a label, a colon and a value. */
  content?: string | null
  createdAt?: string | null
  unread?: boolean | null
  /** The waybill: `demandId` counts first. */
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
  /** Something is to be done, which `todoAction` names by a key of `LOGISTICS_TODO_TITLES`. */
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

/** All of a driver's. */
export function clearLogisticsMessages(errand: Errand): Promise<unknown> {
  return post('app/logistics/message/clear', { role: 'driver' }, { errand })
}
