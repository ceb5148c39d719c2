import type { LoadedRecord } from '@/core/data/use-record'
import type { Id } from '@/core/format/id'
import type { Errand } from '@/core/request/errand'
import { assertUnchanged, createChangeCheck } from './change-check'
import { refreshOnFailure } from './use-action'

interface CancelOptions<T> {
  stateOf: (value: T) => string
  /** Other texts to compare besides the state, by label, such as the price. */
  factsOf?: (value: T) => Readonly<Record<string, string>>
  /** Whether the record is cancelled or rejected already. */
  isGivenUp: (value: T) => boolean
  /** Sends the cancellation or rejection. */
  refuse: (id: Id, reason: string, errand: Errand) => Promise<unknown>
  /** Refreshes the page below the sheet after a failure. */
  refresh: () => void
}

/**
 * Returns the `send` of a `reason-sheet` in which the user cancels or rejects a record. Call this when the sheet opens:
 * the other side may change the record while the user is typing the reason. Then nothing is cancelled, and the user
 * sees the changes.
 */
export function cancelIfUnchanged<T extends { id: Id }>(
  record: LoadedRecord<T, unknown>,
  { stateOf, factsOf, isGivenUp, refuse, refresh }: CancelOptions<T>,
) {
  const { id } = record.lastValue!
  const changeCheck = createChangeCheck(record, (newest) => ({ 状态: stateOf(newest), ...factsOf?.(newest) }), {
    isDone: isGivenUp,
  })

  return async (reason: string, errand: Errand) => {
    await assertUnchanged(changeCheck, errand)
    return refreshOnFailure(refuse(id, reason, errand), refresh)
  }
}
