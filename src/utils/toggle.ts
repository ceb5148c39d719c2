import { nextTick, reactive, ref, watch } from 'vue'
import { dataEpoch, requireLogin } from '@/core/session'
import { withSubmit } from '@/core/submit'
import { toastOk } from '@/core/ui'
import { skipTapsDuring } from '@/platform/hasty-taps'

export interface Toggle {
  readonly on: boolean
  readonly busy: boolean
  flip(): Promise<void>
}

interface ToggleOptions {
  /** As the record has it. What the user sets holds until that changes, or another user comes. */
  state: () => boolean | null | undefined
  /** What signing in is for. */
  tip: string
  /** Answers the new state, or nothing. Rejects after the user has been told why. */
  send: (on: boolean) => Promise<boolean | null | undefined>
  /** Told when it is on, and when it is off. */
  words: readonly [on: string, off: string]
}

/** A star, a follow, a favourite: `<button :disabled="follow.busy" @click="follow.flip">`. */
export function useToggle({ state, tip, send, words: [onText, offText] }: ToggleOptions): Toggle {
  const on = ref(false)
  watch([state, dataEpoch], ([now]) => (on.value = Boolean(now)), { immediate: true })

  const busy = ref(false)
  const flip = withSubmit(busy, async () => {
    if (!requireLogin({ tip })) return
    const wanted = !on.value
    try {
      on.value = (await send(wanted)) ?? wanted
      void skipTapsDuring(nextTick()) // the button now does the opposite
      toastOk(on.value ? onText : offText)
    } catch (error) {
      console.warn('[toggle] 操作失败：', error)
    }
  })

  return reactive({ on, busy, flip })
}
