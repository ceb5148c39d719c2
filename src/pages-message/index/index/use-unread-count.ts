import { ref } from 'vue'
import { fetchUnreadCount } from '@/api/messages'
import { createRequestTicket } from '@/core/ticket'

/** The unread messages of one source or of all. Without an answer there are none. */
export function useUnreadCount(sourceModule?: string) {
  const count = ref(0)
  const loads = createRequestTicket()

  async function refresh() {
    const ticket = loads.begin()
    const answer = await fetchUnreadCount({ sourceModule }).catch(() => null)
    if (loads.isCurrent(ticket)) count.value = Number(answer?.unread) || 0
  }

  return { count, refresh }
}
