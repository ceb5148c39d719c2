import type { Id } from '@/core/format/id'
import { post } from '@/core/request/request'
import { withQuery } from '@/platform/query'

export interface Visit {
  /** 2: a listing, 3: a shop. */
  targetType: 2 | 3
  targetId: Id
  /** The same for all visits of a user. For guests, the same for all visits from this phone. */
  visitorKey: string
}

/** Reports that a listing or shop was opened. Sent as `readOnly`, because it changes nothing that users see. */
export function sendVisit(visit: Visit): Promise<unknown> {
  return post(withQuery('app/visit/report', visit), undefined, { readOnly: true, showError: false })
}
