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
  /** What it belongs to. Each new answer about that counts. */
  of: () => object
  /** As the record has it. */
  state: () => boolean | null | undefined
  /** What signing in is for. */
  tip: string
  /** Answers the new state, or nothing. Rejects after the user has been told why. */
  send: (on: boolean, errand: Errand) => Promise<boolean | null | undefined>
  /** Told when it is on, and when it is off. */
  words: readonly [on: string, off: string]
}

/** A star, a follow, a favourite: `<button :disabled="follow.busy" @click="follow.flip">`. */
export function useToggle({ of, state, tip, send, words: [onText, offText] }: ToggleOptions): Toggle {
  const on = ref(false)
  watch([state, () => toRaw(of()), dataEpoch], ([now]) => (on.value = Boolean(now)), { immediate: true })

  /** A tap whose answer was lost: the next one wants the same. */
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
