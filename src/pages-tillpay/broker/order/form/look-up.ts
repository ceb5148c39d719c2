import { onScopeDispose, reactive, ref } from 'vue'
import { createRequestTicket } from '@/core/request/request-ticket'

/** Fills a field in while the user may still write there: once he does, `drop` lets the answer change nothing. */
export function useLookUp() {
  const isRunning = ref(false)
  const requests = createRequestTicket()
  onScopeDispose(drop)

  function drop() {
    requests.invalidate()
    isRunning.value = false
  }

  /** undefined when it was dropped, or has failed: then the user has been told. */
  async function ask<T>(answer: Promise<T>): Promise<T | undefined> {
    const ticket = requests.begin()
    isRunning.value = true
    const found = await answer.catch(() => undefined)
    if (!requests.isCurrent(ticket)) return undefined
    isRunning.value = false
    return found
  }

  return reactive({ isRunning, ask, drop })
}
