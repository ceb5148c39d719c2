import { computed, inject, type MaybeRefOrGetter, onScopeDispose, readonly, ref, toValue } from 'vue'
import { rpxToPx } from '@/core/lengths'
import { onPageShow } from '@/platform/pages'
import { pageFrameKey } from '@/platform/pages/frame'

/** A page whose bar has not come by then has none, at least for now. */
const LONGEST_WAIT_MS = 1500

export const fixedBarFallbackPadding = 'calc(240rpx + env(safe-area-inset-bottom))'

/**
 * The bottom padding that keeps the end of a page above its fixed bar, which is the first element that `selector`
 * finds. It follows the bar's height, also when the bar comes later.
 */
export function useFixedBarPadding(
  selector: string,
  {
    gap = 12,
    fallback = fixedBarFallbackPadding,
  }: {
    /** Between the content and the bar, in px. */
    gap?: number
    /** The padding until the bar is there. */
    fallback?: MaybeRefOrGetter<string>
  } = {},
) {
  const page = inject(pageFrameKey)?.scroller
  const barHeight = ref(0)
  const waiting = ref(true)
  let bar: Element | null | undefined

  const pagePad = computed(() => {
    if (barHeight.value) return `${barHeight.value + gap}px`
    return waiting.value ? rpxToPx(toValue(fallback)) : 'env(safe-area-inset-bottom)'
  })

  /** A bar that goes leaves its room behind, so that nothing jumps. */
  function measure() {
    barHeight.value = Math.ceil(bar?.getBoundingClientRect().height ?? 0) || barHeight.value
  }

  const size = new ResizeObserver(measure)

  function findBar() {
    if (bar?.isConnected) return
    size.disconnect()
    bar = page?.querySelector(selector)
    if (bar) size.observe(bar)
  }

  const changes = new MutationObserver(findBar)
  if (page) changes.observe(page, { childList: true, subtree: true })

  onPageShow(() => {
    findBar()
    if (!bar) barHeight.value = 0
  })

  const timer = setTimeout(() => (waiting.value = false), LONGEST_WAIT_MS)
  onScopeDispose(() => {
    clearTimeout(timer)
    changes.disconnect()
    size.disconnect()
  })

  return { pagePad, barHeight: readonly(barHeight), measure }
}
