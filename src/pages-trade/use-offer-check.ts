import { watch } from 'vue'
import { type ChangeCheck, createChangeCheck, showChanges } from '@/core/action/change-check'
import type { LoadedRecord } from '@/core/data/use-record'
import type { Id } from '@/core/format/id'

/**
 * Keeps the user from choosing an offer whose terms have changed on screen while they were deciding. The terms are
 * remembered when the user marks an offer, or opens its page.
 *
 * Call the returned function when the user taps the button to choose the offer. If the terms have changed by then, it
 * shows the changes and returns null; the user has to tap again. Otherwise it returns a check for the moment before
 * sending, for the `changeCheck` of `useAction`.
 */
export function useOfferCheck<T>(
  record: LoadedRecord<T>,
  chosen: () => Id | null | undefined,
  factsOf: (value: T, chosen: Id) => Readonly<Record<string, string>>,
): () => ChangeCheck | null {
  /** The terms that the user has seen, on the page or in a message about changes. */
  let seenTerms: Readonly<Record<string, string>> = {}
  const remember = (value: T, id: Id) => (seenTerms = factsOf(value, id))

  watch(chosen, (id) => id && record.value && remember(record.value, id), { immediate: true })

  return () => {
    const [id, before] = [chosen()!, seenTerms]
    const changeCheck = createChangeCheck(record, (value) => remember(value, id))
    return showChanges(before, seenTerms) ? null : changeCheck
  }
}
