import { usePage } from '../pages'

/**
 * Reads and sets the scroll position of the page that the component belongs to. `scrollTo` moves smoothly; `Infinity`
 * is the end of the page.
 */
export function usePageScroller(): { scrollTop(): number; scrollTo(top: number, ms?: number): void } {
  const page = usePage()
  return {
    scrollTop: () => page.scroller?.scrollTop ?? 0,
    scrollTo(top, ms = 200) {
      const { scroller } = page
      if (!scroller) return
      const from = scroller.scrollTop
      const end = Math.min(top, scroller.scrollHeight - scroller.clientHeight)
      let start = 0
      requestAnimationFrame(function step(now) {
        start ||= now
        const part = Math.min(1, (now - start) / ms)
        scroller.scrollTop = from + (end - from) * part * (2 - part)
        if (part < 1) requestAnimationFrame(step)
      })
    },
  }
}
