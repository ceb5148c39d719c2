import { dayOf, dayText } from '@/core/format/days'

interface Validity {
  validStart?: string | null
  validEnd?: string | null
}

export function validityText({ validStart, validEnd }: Validity): string {
  const [start, end] = [dayOf(validStart), dayOf(validEnd)]
  return start || end ? `${start || '—'} 至 ${end || '长期'}` : ''
}

/** Whether a certificate has expired. It is still valid on its last day. */
export function hasExpired({ validEnd }: Validity, today = dayText()): boolean {
  const end = dayOf(validEnd)
  return end !== '' && end < today
}
