import { orRenew } from '@/core/action/use-action'
import type { Errand } from '@/core/request/errand'
import type { Id } from '@/core/format/id'
import type { LoadedRecord } from '@/core/data/use-record'
import { assureSeen, secondLookAt } from '@/core/action/change-check'

interface GivingUp<T> {
  stateOf: (value: T) => string
  /** What else he knows of it. */
  factsOf?: (value: T) => Readonly<Record<string, string>>
  isGivenUp: (value: T) => boolean
  refuse: (id: Id, reason: string, errand: Errand) => Promise<unknown>
  renew: () => void
}

/**
 * What a `reason-sheet` sends for somebody who gives a record up. Made as it opens: while he writes why, the other side
 * may go on with it.
 */
export function givingUpAsSeen<T extends { id: Id }>(
  record: LoadedRecord<T, unknown>,
  { stateOf, factsOf, isGivenUp, refuse, renew }: GivingUp<T>,
) {
  const { id } = record.last!
  const look = secondLookAt(record, (newest) => ({ 状态: stateOf(newest), ...factsOf?.(newest) }), {
    isDone: isGivenUp,
  })

  return async (reason: string, errand: Errand) => {
    await assureSeen(look, errand)
    return orRenew(refuse(id, reason, errand), renew)
  }
}
