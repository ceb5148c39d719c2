import type { Id } from '@/core/id'
import { post } from '@/core/request'
import { withQuery } from '@/platform/query'

export interface Visit {
  /** 2: a listing, 3: a shop. */
  targetType: 2 | 3
  targetId: Id
  visitorKey: string
}

/** Looking changes nothing that the user sees: so it counts as reading, though each visit has a key of its own. */
export function sendVisit(visit: Visit): Promise<unknown> {
  const path = withQuery('app/visit/report', { ...visit })
  return post(path, undefined, { reads: true, idempotency: 'new', showError: false })
}
