import type { WarrantFlowEvent } from '@/api/finance'
import { EndorseSignStatus, toneStatus, TransferListingStatus, warrantChangeText } from '@/domain/finance-const'

export function eventTitle({ type, refNo, title }: WarrantFlowEvent): string {
  return (type === 'STATUS' && refNo) || title || '—'
}

export function eventChange({ type, fromStatus, toStatus }: WarrantFlowEvent): string {
  return type === 'STATUS' ? warrantChangeText(fromStatus, toStatus) : ''
}

/** The status of a transfer or endorsement. For all other events, the person who acted. */
export function eventState({ type, status, operator }: WarrantFlowEvent): string {
  if (type === 'TRANSFER') return toneStatus(TransferListingStatus, status).text
  if (type === 'ENDORSE') return toneStatus(EndorseSignStatus, status).text
  return operator || ''
}
