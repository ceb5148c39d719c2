import { nextTick, reactive, ref, toRaw, watch } from 'vue'
import { withSubmit } from '@/core/form/submit'
import { createErrand, type Errand, areKeysValid } from '@/core/request/errand'
import { isAnswerLost } from '@/core/request/request'
import { dataEpoch } from '@/core/session/data-epoch'
import { requireLogin } from '@/core/session/login-navigation'
import { toastOk } from '@/core/ui/feedback'
import { skipTapsDuring } from '@/platform/hasty-taps'

export interface RemoteToggle {
  readonly on: boolean
  readonly busy: boolean
  toggle(): Promise<void>
}

interface ToggleOptions {
  /** The record that the toggle belongs to. Each time it is loaded again, the toggle takes over its state. */
  record: () => object
  /** Whether the toggle is on according to the record. */
  state: () => boolean | null | undefined
  /** Tells guests what signing in is good for. */
  tip: string
  /**
   * Sends the new state. Resolves to the state in the answer, if the back end returns one. Rejects after the user has
   * seen the error.
   */
  send: (on: boolean, errand: Errand) => Promise<boolean | null | undefined>
  messages: readonly [on: string, off: string]
}

/**
 * The state and the action of a star, a follow or a favourite:
 * `<button :disabled="follow.busy" @click="follow.toggle">`.
 */
export function useRemoteToggle({
  record,
  state,
  tip,
  send,
  messages: [onText, offText],
}: ToggleOptions): RemoteToggle {
  const on = ref(false)
  watch([state, () => toRaw(record()), dataEpoch], ([now]) => (on.value = Boolean(now)), { immediate: true })

  /** A tap whose answer was lost. The next tap sends the same errand again. */
  let unconfirmed: { errand: Errand; wanted: boolean } | undefined

  const busy = ref(false)
  const toggle = withSubmit(busy, async () => {
    if (!requireLogin({ tip })) return
    const wanted = !on.value
    if (unconfirmed?.wanted !== wanted || !areKeysValid(unconfirmed.errand)) unconfirmed = undefined
    const { errand } = (unconfirmed ??= { errand: createErrand(), wanted })
    try {
      on.value = (await send(wanted, errand)) ?? wanted
      unconfirmed = undefined
      void skipTapsDuring(nextTick()) // else a quick second tap would undo the first
      toastOk(on.value ? onText : offText)
    } catch (error) {
      console.warn('[toggle] 操作失败：', error)
      if (!isAnswerLost(error)) unconfirmed = undefined
    }
  })

  return reactive({ on, busy, toggle })
}
