import type { Id } from '@/core/format/id'
import type { Errand } from '@/core/request/errand'
import { get, post } from '@/core/request/request'
import { getList } from './lists'

/** A problem that the user has reported to the market's administrators. */
export interface Ticket {
  ticketId: Id
  ticketNo?: string | null
  title: string
  content?: string | null
  ticketStatus?: string | number | null
  /** For solved tickets. "0": the user has yet to say whether the problem is really solved. */
  closeConfirmStatus?: string | number | null
}

/** A reply of the administrators. The back end only sends approved ones. */
export interface TicketReply {
  replyId: Id
  content: string
  approveTime?: string | null
  createTime?: string | null
}

export interface TicketDetail {
  ticket: Ticket
  replies?: TicketReply[] | null
}

export interface NewTicket {
  title: string
  content: string
  ticketType: string
  priority: string
}

export function fetchMyTickets(): Promise<Ticket[]> {
  return getList('app/portal/ticket/my')
}

export async function fetchTicketDetail(ticketId: Id): Promise<TicketDetail | null> {
  const answer = await get<{ data?: TicketDetail | null } | null>(`app/portal/ticket/${ticketId}`)
  return answer?.data ?? null
}

export function submitTicket(ticket: NewTicket, errand: Errand): Promise<unknown> {
  return post('app/portal/ticket', ticket, { errand })
}

export function confirmTicketClose(ticketId: Id, errand: Errand): Promise<unknown> {
  return post(`app/portal/ticket/${ticketId}/confirm-close`, { note: '' }, { errand })
}

/** Keeps the ticket open, because the problem is not solved. */
export function rejectTicketClose(ticketId: Id, errand: Errand): Promise<unknown> {
  return post(`app/portal/ticket/${ticketId}/reject-close`, { note: '' }, { errand })
}
