/*
 * Holds the ticket types and statuses as the codes and labels that the user sees, and reads the
 * state of a ticket from them.
 */
import type { Ticket } from '@/api/tickets'
import type { Option } from '@/core/format/options'

export const OTHER_TICKET = '90'

export const TICKET_TYPE_OPTIONS: readonly Option<string>[] = [
  { value: '10', label: '仓储' },
  { value: '20', label: '物流' },
  { value: '30', label: '检测' },
  { value: '40', label: '金融' },
  { value: '50', label: '交易' },
  { value: OTHER_TICKET, label: '其他' },
]

const SOLVED = '40'
const UNDER_WAY = { value: '30', label: '处理中', tone: 'go' }

const TICKET_STATUS_OPTIONS = [
  { value: '10', label: '待受理', tone: 'wait' },
  { value: '20', label: '待分派', tone: 'wait' },
  UNDER_WAY,
  { value: SOLVED, label: '已解决', tone: 'go' },
  { value: '50', label: '已关闭', tone: 'off' },
]

export function ticketStatusOf({ ticketStatus }: Ticket): { label: string; tone: string } {
  // Codes are compared as text, so 30 and '30' are the same. A status that is not in the list
  // shows as 处理中.
  return TICKET_STATUS_OPTIONS.find(({ value }) => value === String(ticketStatus)) ?? UNDER_WAY
}

/** Whether the user still has to say if the problem is solved. */
export function awaitsClosing({ ticketStatus, closeConfirmStatus }: Ticket): boolean {
  // Both must hold: status 40 with a confirmation of 0 awaits an answer, while 40 with 1 does not.
  return String(ticketStatus) === SOLVED && String(closeConfirmStatus) === '0'
}
