import { type Ref, ref } from 'vue'

export interface SheetPromise<Answer> {
  isOpen: Ref<boolean>
  /** Shows the sheet and waits for its answer. */
  ask(): Promise<Answer>
  /** Closes the sheet and settles `ask`. If the answer is a promise that rejects, so does `ask`. */
  answer(given: Answer | Promise<Answer>): void
}

/** For a sheet whose answer the page waits for: `if (await consent.ask()) …`. The sheet's events call `answer`. */
export function useSheetPromise<Answer>(): SheetPromise<Answer> {
  const isOpen = ref(false)
  let settle: (given: Answer | Promise<Answer>) => void = () => {}

  function ask() {
    isOpen.value = true
    return new Promise<Answer>((resolve) => {
      settle = resolve
    })
  }

  function answer(given: Answer | Promise<Answer>) {
    isOpen.value = false
    settle(given)
  }

  return { isOpen, ask, answer }
}
