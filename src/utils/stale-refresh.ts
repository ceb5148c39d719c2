import { onScopeDispose } from 'vue'
import { dataEpoch, markSession } from '@/core/session'
import { off, on } from '@/platform/events'

/** For tab pages: call `refreshIfStale` first when shown; true means that everything was loaded anew. */
export function useStaleRefresh(refresh: () => Promise<unknown>): { refreshIfStale(): Promise<boolean> } {
  let stale = false
  let epoch = dataEpoch.value
  let isSameSession = markSession()

  const markStale = () => {
    stale = true
  }
  on('fyw:auth:change', markStale)
  onScopeDispose(() => off('fyw:auth:change', markStale))

  async function refreshIfStale(): Promise<boolean> {
    if (!stale && epoch === dataEpoch.value && isSameSession()) return false
    stale = false // noted before the reload: one that fails is not repeated by every show
    epoch = dataEpoch.value
    isSameSession = markSession()
    await refresh()
    return true
  }
  return { refreshIfStale }
}
