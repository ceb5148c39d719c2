import { onScopeDispose, readonly, type Ref, ref } from 'vue'
import { serverNow } from '@/core/format/server-clock'
import { onPageHide, onPageShow } from '@/platform/pages'

const now = ref(serverNow())
/** One entry for each `useServerTime` on screen. Without any, the timer stops. */
const viewers = new Set<object>()
let timer: ReturnType<typeof setTimeout> | undefined

function tick() {
  clearTimeout(timer)
  now.value = serverNow()
  timer = setTimeout(tick, 1000 - (now.value % 1000))
}

/**
 * The back end's time in ms, updated each second while the page is on screen. All phones update it at the same moment,
 * so that they show the same countdown.
 */
export function useServerTime(): Readonly<Ref<number>> {
  const viewer = {}

  function start() {
    viewers.add(viewer)
    tick()
  }

  function stop() {
    viewers.delete(viewer)
    if (!viewers.size) clearTimeout(timer)
  }

  onPageShow(start)
  onPageHide(stop)
  onScopeDispose(stop)
  return readonly(now)
}
