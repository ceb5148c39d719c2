import { watch } from 'vue'
import type { Id } from '@/core/format/id'
import type { LoadedRecord } from '@/core/data/use-record'
import { type Look, secondLookAt, tellChanges } from '@/core/action/change-check'

/**
 * The look of somebody who takes one of several offers. It begins when he marks his, or opens its page: while he makes up
 * his mind, all of them may change on his screen. Called at his tap, it tells him once what has changed until then, and
 * answers null. Else it answers the look for what comes after the tap.
 */
export function useOfferLook<T>(
  record: LoadedRecord<T>,
  chosen: () => Id | null | undefined,
  factsOf: (value: T, chosen: Id) => Readonly<Record<string, string>>,
): () => Look | null {
  /** What he has seen, or was told. */
  let seen: Readonly<Record<string, string>> = {}
  const see = (value: T, id: Id) => (seen = factsOf(value, id))

  watch(chosen, (id) => id && record.value && see(record.value, id), { immediate: true })

  return () => {
    const [id, before] = [chosen()!, seen]
    const look = secondLookAt(record, (value) => see(value, id))
    return tellChanges(before, seen) ? null : look
  }
}
