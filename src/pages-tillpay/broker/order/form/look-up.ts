import { onScopeDispose, reactive, ref } from 'vue'
import { createRequestTicket } from '@/core/request/request-ticket'

/**
 * For requests that fill in a field while the user may still type in it. Call `drop` when they type: the answer is then
 * ignored.
 */
export function useLookUp() {
  const isRunning = ref(false)
  const requests = createRequestTicket()
  onScopeDispose(drop)

  function drop() {
    requests.invalidate()
    isRunning.value = false
  }

  /**
   * Waits for the answer. Resolves to undefined if it was dropped, or if the request has failed and shown a message.
   */
  async function waitFor<T>(request: Promise<T>): Promise<T | undefined> {
    const ticket = requests.begin()
    isRunning.value = true
    const found = await request.catch(() => undefined)
    if (!requests.isCurrent(ticket)) return undefined
    isRunning.value = false
    return found
  }

  return reactive({ isRunning, waitFor, drop })
}
