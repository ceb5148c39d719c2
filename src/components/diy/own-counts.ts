import { onScopeDispose, type ShallowRef, shallowRef } from 'vue'
import { isGuest } from '@/core/session/session'
import { createRequestTicket } from '@/core/request/request-ticket'
import { off, on } from '@/platform/events'

/** The mine tab is often announced right after its widgets have come. */
const PAUSE_MS = 600

/**
 * Figures of the signed-in user, counted anew whenever the mine tab is shown. They stay as they are while there is no
 * answer.
 */
export function useOwnCounts<Counts>(
  fetchCounts: (held: Counts | undefined) => Promise<Counts | undefined>,
): Readonly<ShallowRef<Counts | undefined>> {
  const counts = shallowRef<Counts>()
  const ticket = createRequestTicket()
  let askedAt = -Infinity

  async function load() {
    if (isGuest() || performance.now() - askedAt < PAUSE_MS) return
    askedAt = performance.now()
    const request = ticket.begin()
    const answer = await fetchCounts(counts.value).catch(() => counts.value)
    if (ticket.isCurrent(request)) counts.value = answer
  }

  void load()
  on('fyw:mine:show', load)
  onScopeDispose(() => off('fyw:mine:show', load))
  return counts
}
