import { type Agreement, type AgreementTerm, fetchAgreementTimeline } from '@/api/agreements'
import type { OrderTimelineEntry } from '@/api/orders'
import type { Id } from '@/core/format/id'
import { trimSeconds } from '@/core/format/text'

/** An agreement with the versions of its terms: what can be done next follows from both. */
export interface AgreementFile {
  agreement: Agreement
  /** The versions of the terms, the current one first. */
  terms: AgreementTerm[]
}

/** The history of an agreement, the newest event first. */
export async function fetchAgreementTrack(id: Id): Promise<OrderTimelineEntry[]> {
  const entries = await fetchAgreementTimeline(id)
  return entries
    .map(({ logId, actionName, createTime, remark }) => ({
      id: logId,
      title: actionName || '操作',
      time: trimSeconds(createTime),
      remark,
    }))
    .reverse()
}
