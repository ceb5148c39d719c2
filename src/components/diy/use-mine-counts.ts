import { onScopeDispose, type ShallowRef, shallowRef } from 'vue'
import { createRequestTicket } from '@/core/request/request-ticket'
import { isGuest } from '@/core/session/current-user'
import { off, on } from '@/platform/events'

/**
 * Within this time after a request, no other one is sent. New widgets load their counts at once, and the event
 * `fyw:mine:show`, which also loads them, often follows right away.
 */
const PAUSE_MS = 600

/**
 * Counts for the signed-in user, such as the number of unpaid orders. They are refreshed whenever the "mine" tab is
 * shown. After a failure, the previous counts stay.
 */
export function useMineCounts<Counts>(
  fetchCounts: (previous: Counts | undefined) => Promise<Counts | undefined>,
): Readonly<ShallowRef<Counts | undefined>> {
  const counts = shallowRef<Counts>()
  const ticket = createRequestTicket()
  let requestedAt = -Infinity

  async function load() {
    if (isGuest() || performance.now() - requestedAt < PAUSE_MS) return
    requestedAt = performance.now()
    const request = ticket.begin()
    const answer = await fetchCounts(counts.value).catch(() => counts.value)
    if (ticket.isCurrent(request)) counts.value = answer
  }

  void load()
  on('fyw:mine:show', load)
  onScopeDispose(() => off('fyw:mine:show', load))
  return counts
}
