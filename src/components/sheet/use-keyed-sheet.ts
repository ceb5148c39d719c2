import { shallowReactive } from 'vue'

/**
 * Creates a new sheet at each opening, so that nothing is left of what the user typed before. For sheets that are open
 * as soon as they are created:
 * `<cert-sheet v-if="editing.key" :key="editing.key" :cert="editing.subject" />`, opened by
 * `@click="editing.open(cert)"`.
 */
export function useKeyedSheet<Subject>() {
  const opening = shallowReactive({
    /** A new key for each opening; 0 before the first. */
    key: 0,
    /** What the sheet is about, such as the certificate to edit. */
    subject: undefined as Subject | undefined,
    open(subject?: Subject): void {
      opening.subject = subject
      opening.key++
    },
  })
  return opening
}
