import { shallowReactive } from 'vue'

/**
 * For a sheet that is open as soon as it is created. Each opening creates a new one, without what the user typed and
 * gave up before:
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
