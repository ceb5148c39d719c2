import { nextTick, reactive, ref, toRaw, watch } from 'vue'
import { createErrand, type Errand, isRemembered } from '@/core/request/errand'
import { isLost } from '@/core/request/request'
import { dataEpoch, requireLogin } from '@/core/session/session'
import { withSubmit } from '@/core/form/submit'
import { toastOk } from '@/core/ui/feedback'
import { skipTapsDuring } from '@/platform/hasty-taps'

export interface Toggle {
  readonly on: boolean
  readonly busy: boolean
  flip(): Promise<void>
}

interface ToggleOptions {
  /** The record that the toggle belongs to. When it has been loaded again, its state counts. */
  of: () => object
  /** The state in the record. */
  state: () => boolean | null | undefined
  /** Tells guests what signing in is good for. */
  tip: string
  /**
   * Sends the new state. Resolves to the state that the back end answers, if it does. Rejects after the user has seen
   * the error.
   */
  send: (on: boolean, errand: Errand) => Promise<boolean | null | undefined>
  /** The messages after turning it on and off. */
  words: readonly [on: string, off: string]
}

/**
 * The state and the action of a star, a follow or a favourite: `<button :disabled="follow.busy" @click="follow.flip">`.
 */
export function useToggle({ of, state, tip, send, words: [onText, offText] }: ToggleOptions): Toggle {
  const on = ref(false)
  watch([state, () => toRaw(of()), dataEpoch], ([now]) => (on.value = Boolean(now)), { immediate: true })

  /** A tap whose answer was lost. The next tap sends the same errand again. */
  let open: { errand: Errand; wanted: boolean } | undefined

  const busy = ref(false)
  const flip = withSubmit(busy, async () => {
    if (!requireLogin({ tip })) return
    const wanted = !on.value
    if (open?.wanted !== wanted || !isRemembered(open.errand)) open = undefined
    const { errand } = (open ??= { errand: createErrand(), wanted })
    try {
      on.value = (await send(wanted, errand)) ?? wanted
      open = undefined
      void skipTapsDuring(nextTick()) // the button now does the opposite
      toastOk(on.value ? onText : offText)
    } catch (error) {
      console.warn('[toggle] 操作失败：', error)
      if (!isLost(error)) open = undefined
    }
  })

  return reactive({ on, busy, flip })
}
