import type { Id } from '@/core/format/id'
import { post } from '@/core/request/request'
import { withQuery } from '@/platform/query'

export interface Visit {
  /** 2: a listing, 3: a shop. */
  targetType: 2 | 3
  targetId: Id
  visitorKey: string
}

/**
 * Reports a visit. Sent as a read, because it changes nothing that the user sees. If it fails, it is not sent again.
 */
export function sendVisit(visit: Visit): Promise<unknown> {
  return post(withQuery('app/visit/report', visit), undefined, { readOnly: true, showError: false })
}
