import { onScopeDispose, shallowReactive, shallowRef } from 'vue'
import { type DiyItem, fetchDiyPage, fetchDiyPageBlock, fetchDiyPageSkeleton } from '@/api/diy'
import { loadWidgetFiles } from '@/components/diy/registry'
import { failureOf, isUnauthorized } from '@/core/request/request'
import { isGuest } from '@/core/session/session'
import { createRequestTicket } from '@/core/request/request-ticket'
import { toast } from '@/core/ui/feedback'
import { drawn } from '@/platform/next-paint'

const HOME_PAGE_ID = 1
const BLOCKS_AT_ONCE = 4

let askedAhead: ReturnType<typeof fetchDiyPageSkeleton> | undefined

/** At the start of the app: what the page needs next is on its way while it is still being drawn. */
export function askAheadForHome(): void {
  askedAhead = fetchDiyPageSkeleton(HOME_PAGE_ID)
  askedAhead.catch(() => {}) // whoever takes it up hears of it
  loadWidgetFiles().catch(() => {})
}

function fetchSkeleton() {
  const answer = askedAhead ?? fetchDiyPageSkeleton(HOME_PAGE_ID)
  askedAhead = undefined
  return answer.catch(() => [])
}

/** Each load has a page of its own: whatever comes late lands there, seen or not. */
interface HomePage {
  readonly designed: readonly DiyItem[]
  /** In the places of the designed ones; what has dropped out leaves a gap. */
  readonly items: (DiyItem | null)[]
  /** Of which its prices are; '' while something is older or has not come. */
  day: string
}

const today = () => new Date().toDateString()

/** Its blocks stay as they were on the former page until their data has come. */
function createPage(designed: readonly DiyItem[], former?: HomePage): HomePage {
  const items = designed.map((item, place) => {
    if (!item.__pending || former?.designed[place]?.type !== item.type) return item
    const held = former!.items[place]!
    return held?.__pending || held?.__failed ? item : held
  })
  return { designed, items: shallowReactive(items), day: today() }
}

function placesOf(items: readonly (DiyItem | null)[], mark: '__pending' | '__failed'): number[] {
  return [...items.keys()].filter((place) => items[place]?.[mark])
}

/** The designed home page: its skeleton first, then block by block. */
export function useHomeContent() {
  const page = shallowRef<HomePage>()
  const ticket = createRequestTicket()

  /** What is on screen stays until something better has come. */
  async function load(): Promise<void> {
    const current = ticket.begin()
    const skeleton = await fetchSkeleton()
    const designed = skeleton.length ? skeleton : await fetchDiyPage({ pageId: HOME_PAGE_ID }).catch(() => null)
    if (!ticket.isCurrent(current) || (!designed && page.value)) return
    const loaded = (page.value = createPage(designed ?? [], page.value))
    if (!designed) loaded.day = ''
    void drawn().then(() => fillIn(loaded, placesOf(loaded.designed, '__pending')))
  }

  /** From a blank page. */
  function reload(): Promise<void> {
    page.value = undefined
    return load()
  }

  /** For whoever comes back, perhaps after days: the prices are those of one, and the network may be there again. */
  function renewIfOld(): void {
    if (!page.value || page.value.day === today()) return
    void (page.value.designed.length ? load() : reload())
  }

  /** Asks anew for the blocks that did not come. */
  function retry(): void {
    if (!page.value) return
    const { designed, items } = page.value
    const lost = placesOf(items, '__failed')
    for (const place of lost) items[place] = designed[place]!
    void fillIn(page.value, lost)
  }

  async function fillIn(target: HomePage, waiting: number[]) {
    const { designed, items } = target
    const isForGuest = isGuest()
    let isOutdated = false

    async function fillNext(): Promise<void> {
      const place = waiting.shift()
      if (place === undefined || page.value !== target) return
      const item = { ...designed[place], __pending: false }
      try {
        const data = await fetchDiyPageBlock(HOME_PAGE_ID, place)
        items[place] = data && { ...item, data }
      } catch (error) {
        const isHidden = failureOf(error).isRefusal || (isForGuest && isUnauthorized(error))
        if (isHidden) items[place] = null
        else {
          target.day = ''
          if (items[place]?.__pending) items[place] = { ...item, __failed: true }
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

  return { page, load, reload, renewIfOld, retry }
}
