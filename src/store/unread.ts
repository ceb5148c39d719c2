import { readonly, ref } from 'vue'
import { fetchUnreadCount } from '@/api/messages'
import { markSession } from '@/core/session/session'
import { askAcrossWrites } from '@/core/request/write-tracker'
import { on } from '@/platform/events'

const count = ref(0)

/** The messages that wait for the user, of all sources. Whoever shows them asks for them. */
export const messageUnreadCount = readonly(count)

/** Never rejects: without an answer nothing is waiting. */
export async function refreshUnreadCount(): Promise<number> {
  const isSameSession = markSession()
  const answer = await askAcrossWrites(fetchUnreadCount).catch(() => null)
  if (isSameSession()) count.value = answer?.unread ?? 0
  return count.value
}

on('fyw:auth:change', ({ isLogin }) => {
  if (!isLogin) count.value = 0
})
