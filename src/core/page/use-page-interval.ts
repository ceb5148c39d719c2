import { onScopeDispose } from 'vue'
import { onPageHide, onPageShow } from '@/platform/pages'

/** Runs the task every `ms` milliseconds while the page is on screen. */
export function usePageInterval(task: () => void, ms: number): void {
  let timer: ReturnType<typeof setInterval> | undefined
  const stop = () => clearInterval(timer)

  onPageShow(() => {
    stop() // `onPageShow` fires twice in a row if the page opened while the app was in the background
    timer = setInterval(task, ms)
  })
  onPageHide(stop)
  onScopeDispose(stop)
}
