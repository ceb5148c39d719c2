import type { Id } from '@/core/id'
import type { Page, Paging } from '@/core/paged-list'
import { post } from '@/core/request'
import type { LogisticsRole } from './logistics'
import { getPage } from './lists'

/** The transport service keeps messages of its own, apart from those of the message centre. */
export interface LogisticsMessage {
  id: Id
}

export function fetchLogisticsMessagePage(query: Paging & { role: LogisticsRole }): Promise<Page<LogisticsMessage>> {
  return getPage('app/logistics/message/page', query)
}

export function markLogisticsMessageRead(id: Id): Promise<unknown> {
  return post('app/logistics/message/read', { id })
}

export function markAllLogisticsMessagesRead(role: LogisticsRole): Promise<unknown> {
  return post('app/logistics/message/readAll', { role })
}
