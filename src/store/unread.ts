import { readonly, ref } from 'vue'
import { fetchUnreadCount } from '@/api/messages'
import { fetchFresh } from '@/core/request/write-tracker'
import { markSession } from '@/core/session/current-user'
import { on } from '@/platform/events'

const count = ref(0)

/** The number of the user's unread messages from all sources. Pages that show the number call `refreshUnreadCount`. */
export const messageUnreadCount = readonly(count)

/** Fetches the number of unread messages. Never rejects: after a failure it is 0. */
export async function refreshUnreadCount(): Promise<number> {
  const isSameSession = markSession()
  const answer = await fetchFresh(fetchUnreadCount).catch(() => null)
  if (isSameSession()) count.value = answer?.unread ?? 0
  return count.value
}

on('fyw:auth:change', ({ isLogin }) => {
  if (!isLogin) count.value = 0
})
