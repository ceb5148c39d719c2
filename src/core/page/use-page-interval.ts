import { onScopeDispose } from 'vue'
import { onPageHide, onPageShow } from '@/platform/pages'

/** Runs the task every `ms` milliseconds while the page is on screen. */
export function usePageInterval(task: () => void, ms: number): void {
  let timer: ReturnType<typeof setInterval> | undefined
  const stop = () => clearInterval(timer)

  onPageShow(() => {
    stop() // "show" also comes when the app returns to the front
    timer = setInterval(task, ms)
  })
  onPageHide(stop)
  onScopeDispose(stop)
}
