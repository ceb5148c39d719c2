import type { Id } from '@/core/id'
import { isLost, isUnauthorized, KEY_LIFE_MS } from '@/core/request'
import { currentStoredCompany, currentStoredUserId } from '@/core/session'

/**
 * For applications that name themselves in a `requestId`. One that is tried again after a lost answer keeps its name, so
 * that it counts once, also after a new sign-in. An answer ends that, be it a refusal, and so does an application about
 * something else or by somebody else. So does time: the lost one may have arrived, and failed later on.
 */
export function underOneId(makeId: (subject: Id) => string) {
  let open: { about: string; requestId: string; since: number } | undefined

  return async function apply<T>(subject: Id, send: (requestId: string) => Promise<T>): Promise<T> {
    const about = [currentStoredUserId(), currentStoredCompany(), subject].join()
    if (open?.about !== about || Date.now() - open.since > KEY_LIFE_MS) {
      open = { about, requestId: makeId(subject), since: Date.now() }
    }
    try {
      const answer = await send(open.requestId)
      open = undefined
      return answer
    } catch (error) {
      if (!isLost(error) && !isUnauthorized(error)) open = undefined
      throw error
    }
  }
}
