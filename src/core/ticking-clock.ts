import { onScopeDispose, readonly, type Ref, ref } from 'vue'
import { serverNow } from '@/core/server-clock'
import { onPageHide, onPageShow } from '@/platform/pages'

const now = ref(serverNow())
const viewers = new Set<object>()
let timer: ReturnType<typeof setInterval> | undefined

function tick() {
  now.value = serverNow()
}

/** The back end's time in ms, once a second while the page is on screen. All countdowns share its beat. */
export function useServerTime(): Readonly<Ref<number>> {
  const viewer = {}

  function follow() {
    viewers.add(viewer)
    tick()
    timer ??= setInterval(tick, 1000)
  }

  function leave() {
    viewers.delete(viewer)
    if (viewers.size) return
    clearInterval(timer)
    timer = undefined
  }

  onPageShow(follow)
  onPageHide(leave)
  onScopeDispose(leave)
  return readonly(now)
}
