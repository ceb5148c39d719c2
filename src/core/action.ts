import { type Ref, ref } from 'vue'
import { isLost, isUnauthorized, refusalText } from '@/core/request'
import { createRequestTicket } from '@/core/ticket'
import { type DialogOptions, hideLoading, loading, modal, toastOk } from '@/core/ui'
import { SEEING_MS, skipTapsDuring } from '@/platform/hasty-taps'

interface Action<Answer> {
  /** Asked before. */
  ask?: DialogOptions
  /** Before the user binds himself: whether all is still as he has seen it. See `secondLookAt`. */
  look?: () => Promise<boolean>
  send: () => Promise<Answer>
  /** Told afterwards, where nothing else tells it. */
  success?: string | ((answer: Answer) => string)
}

/**
 * For the buttons of a row or record: asks, sends, tells, and lets `renew` ask for what is on screen anew, after a
 * refusal too, since that was out of date. The page takes no tap meanwhile, and is free again with the answer. Only a
 * finger that goes on tapping in its place after a success meets nothing: the next row may have come there. Answers
 * whether the action was done; if not, the user has been told why.
 */
export function useAction(renew?: () => unknown): <Answer>(action: Action<Answer>) => Promise<boolean> {
  let isRunning = false

  async function run<Answer>({ ask, look, send, success }: Action<Answer>): Promise<'done' | 'refused' | 'open'> {
    if (ask && !(await modal(ask)).confirm) return 'open'
    loading('处理中')
    let answer: Answer
    try {
      if (look && !(await look())) return 'open'
      answer = await send()
    } catch (error) {
      console.warn('[action] 操作失败：', error)
      // Without an answer all stays as it is under the finger, to be sent once more.
      return isLost(error) || isUnauthorized(error) ? 'open' : 'refused'
    } finally {
      hideLoading()
    }
    if (success) toastOk(typeof success === 'string' ? success : success(answer))
    return 'done'
  }

  return async (action) => {
    if (isRunning) return false // the second tap of a hasty finger: all others meet the question or the mask
    isRunning = true
    const outcome = await run(action)
    isRunning = false
    if (outcome === 'done') await skipTapsDuring(renew?.())
    else if (outcome === 'refused') await renew?.()
    return outcome === 'done'
  }
}

/**
 * After a step other buttons come: while `isRenewing` none may take a tap (`inert`), until their user has had a moment to
 * see them.
 */
export function useRenewal(load: () => Promise<unknown>): {
  isRenewing: Readonly<Ref<boolean>>
  renew(): Promise<void>
} {
  const isRenewing = ref(false)
  const renewals = createRequestTicket()

  async function renew() {
    const ticket = renewals.begin()
    isRenewing.value = true
    await load()
    setTimeout(() => {
      if (renewals.isCurrent(ticket)) isRenewing.value = false
    }, SEEING_MS)
  }

  return { isRenewing, renew }
}

/** For a sheet: what the back end refuses was out of date, and is asked for anew below it. What was typed stays. */
export function orRenew<T>(answer: Promise<T>, renew: () => void): Promise<T> {
  answer.catch((error) => {
    if (refusalText(error, '') && !isUnauthorized(error)) renew()
  })
  return answer
}
