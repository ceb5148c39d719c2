import { onScopeDispose, shallowReactive, shallowRef } from 'vue'
import { type DiyItem, fetchDiyPage, fetchDiyPageBlock, fetchDiyPageSkeleton } from '@/api/diy'
import { loadWidgetFiles } from '@/components/diy/registry'
import { failureOf, isUnauthorized } from '@/core/request/request'
import { createRequestTicket } from '@/core/request/request-ticket'
import { isGuest } from '@/core/session/current-user'
import { toast } from '@/core/ui/feedback'
import { nextPaint } from '@/platform/next-paint'

const HOME_PAGE_ID = 1
const BLOCKS_AT_ONCE = 4

let requestedSkeleton: ReturnType<typeof fetchDiyPageSkeleton> | undefined

/**
 * Called when the app starts with the home page: requests the skeleton and the code of the widgets while the page is
 * being drawn.
 */
export function preloadHome(): void {
  requestedSkeleton = fetchDiyPageSkeleton(HOME_PAGE_ID)
  requestedSkeleton.catch(() => {}) // `fetchSkeleton` handles the error
  loadWidgetFiles().catch(() => {})
}

function fetchSkeleton() {
  const answer = requestedSkeleton ?? fetchDiyPageSkeleton(HOME_PAGE_ID)
  requestedSkeleton = undefined
  return answer.catch(() => [])
}

/**
 * The result of one load. Each load has an object of its own, so a late answer never changes the page of a newer one.
 */
interface HomePage {
  /** The blocks of the page, as the market has designed them. */
  readonly designed: readonly DiyItem[]
  /** What is on screen for each block of `designed`, at the same index. null where a block has nothing to show. */
  readonly items: (DiyItem | null)[]
  /** The day of the page's prices, in the format of `today()`. '' if some of them are older or failed to load. */
  day: string
}

const today = () => new Date().toDateString()

/**
 * Creates the page for a new load. Until the data of a block has loaded, the former page's block at the same index
 * stays, if it has the same type.
 */
function createPage(designed: readonly DiyItem[], former?: HomePage): HomePage {
  const items = designed.map((item, index) => {
    if (!item.__pending || former?.designed[index]?.type !== item.type) return item
    const formerItem = former!.items[index]!
    return formerItem?.__pending || formerItem?.__failed ? item : formerItem
  })
  return { designed, items: shallowReactive(items), day: today() }
}

function indexesOf(items: readonly (DiyItem | null)[], flag: '__pending' | '__failed'): number[] {
  return [...items.keys()].filter((index) => items[index]?.[flag])
}

/** Loads the home page that the market has designed: first its skeleton, then the data of each block. */
export function useHomeContent() {
  const page = shallowRef<HomePage>()
  const ticket = createRequestTicket()

  /** Keeps the present page on screen until a new one has loaded. */
  async function load(): Promise<void> {
    const current = ticket.begin()
    const skeleton = await fetchSkeleton()
    const designed = skeleton.length ? skeleton : await fetchDiyPage({ pageId: HOME_PAGE_ID }).catch(() => null)
    if (!ticket.isCurrent(current) || (!designed && page.value)) return
    const loaded = (page.value = createPage(designed ?? [], page.value))
    if (!designed) loaded.day = ''
    void nextPaint().then(() => fillIn(loaded, indexesOf(loaded.designed, '__pending')))
  }

  function reload(): Promise<void> {
    page.value = undefined
    return load()
  }

  /**
   * For users who come back, perhaps after days. Loads the page again if its prices are from another day, or if
   * something failed to load.
   */
  function refreshIfOutdated(): void {
    if (!page.value || page.value.day === today()) return
    void (page.value.designed.length ? load() : reload())
  }

  /** Requests the failed blocks again. */
  function retry(): void {
    if (!page.value) return
    const { designed, items } = page.value
    const failed = indexesOf(items, '__failed')
    for (const index of failed) items[index] = designed[index]!
    void fillIn(page.value, failed)
  }

  async function fillIn(target: HomePage, waiting: number[]) {
    const { designed, items } = target
    const isForGuest = isGuest()
    let isOutdated = false

    async function fillNext(): Promise<void> {
      const index = waiting.shift()
      if (index === undefined || page.value !== target) return
      const item = { ...designed[index], __pending: false }
      try {
        const data = await fetchDiyPageBlock(HOME_PAGE_ID, index)
        items[index] = data && { ...item, data }
      } catch (error) {
        const isHidden = failureOf(error).isRefusal || (isForGuest && isUnauthorized(error))
        if (isHidden) items[index] = null
        else {
          target.day = ''
          if (items[index]?.__pending) items[index] = { ...item, __failed: true }
          else isOutdated = true
        }
      }
      return fillNext()
    }
    await Promise.all(Array.from({ length: BLOCKS_AT_ONCE }, fillNext))
    if (isOutdated && page.value === target) toast('部分内容没有更新，请稍后重试')
  }

  onScopeDispose(() => {
    ticket.invalidate()
    page.value = undefined
  })

  return { page, load, reload, refreshIfOutdated, retry }
}
