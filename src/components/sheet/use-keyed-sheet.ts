import { shallowReactive } from 'vue'

/**
 * For a sheet that is open from the start: each opening gets one of its own, without what was given up before. With
 * `<cert-sheet v-if="editing.key" :key="editing.key" :cert="editing.subject" />` goes `@click="editing.open(cert)"`.
 */
export function useOpening<Subject>() {
  const opening = shallowReactive({
    /** 0 until the first. */
    key: 0,
    /** What it is about. */
    subject: undefined as Subject | undefined,
    open(subject?: Subject): void {
      opening.subject = subject
      opening.key++
    },
  })
  return opening
}
