import { isRef, type Ref, ref } from 'vue'
import { markTopPage } from '@/core/page/top-page'
import { toast } from '@/core/ui/feedback'
import { onBeforePageLeave } from '@/platform/pages'

/** Lets `submit` run only once at a time: `busy` is true until it has finished. Until then, taps only call `onBusy`. */
export function withSubmit<A extends unknown[], R>(
  busy: Ref<boolean>,
  submit: (...args: A) => Promise<R>,
  { onBusy }: { onBusy?: () => void } = {},
): (...args: A) => Promise<R | undefined> {
  if (!isRef(busy)) throw new TypeError('withSubmit(busy, fn)：第一个参数必须是 ref(false)')
  if (typeof submit !== 'function') throw new TypeError('withSubmit(busy, fn)：第二个参数必须是函数')

  return async (...args) => {
    if (busy.value) return void onBusy?.()
    busy.value = true
    try {
      return await submit(...args)
    } finally {
      busy.value = false
    }
  }
}

/**
 * The `busy` flag for `withSubmit`. While it is true, the user can't leave the page, so that they see the result.
 *
 * Call this before other functions that use `onBeforePageLeave`. Otherwise these first ask the user whether to leave,
 * and then the page stays anyway.
 */
export function useSubmitting(): Ref<boolean> {
  const submitting = ref(false)
  onBeforePageLeave(() => {
    if (submitting.value) toast('正在提交，请稍候')
    return !submitting.value
  })
  return submitting
}

/**
 * After a success: waits until the message can be read, then runs `move`, unless the user has already left. Await this
 * inside `withSubmit`, so that the form stays locked until its page is gone.
 */
export async function leaveAfter(ms: number, move: () => unknown): Promise<void> {
  const isHere = markTopPage()
  await new Promise((resolve) => setTimeout(resolve, ms))
  if (isHere()) await move()
}
