import { computed, onScopeDispose, shallowReactive, shallowRef } from 'vue'
import { type DiyItem, fetchDiyPage, fetchDiyPageBlock, fetchDiyPageSkeleton } from '@/api/diy'
import { createRequestTicket } from '@/core/ticket'
import { drawn } from '@/platform/drawn'
import { NAVIGATION, NOTICE } from './built-in-layout'

const HOME_PAGE_ID = 1
const BLOCKS_AT_ONCE = 4

let askedAhead: ReturnType<typeof fetchDiyPageSkeleton> | undefined

/** At the start of the app: the answer is on its way while the page is still being drawn. */
export function askAheadForHome(): void {
  askedAhead = fetchDiyPageSkeleton(HOME_PAGE_ID)
}

function fetchSkeleton() {
  const answer = askedAhead ?? fetchDiyPageSkeleton(HOME_PAGE_ID)
  askedAhead = undefined
  return answer.catch(() => null)
}

/** Each load has a page of its own: whatever comes late lands there, seen or not. */
interface HomePage {
  /** In the places of the back end's answer; what has dropped out leaves a gap. */
  readonly items: (DiyItem | null)[]
  /** Nothing could be reached. */
  failed: boolean
}

function createPage(items: readonly DiyItem[], failed = false): HomePage {
  return shallowReactive({ items: shallowReactive([...items]), failed })
}

/** The designed home page: its skeleton first, then block by block. */
export function useHomeContent() {
  const page = shallowRef<HomePage>()
  const ticket = createRequestTicket()

  const items = computed(() => {
    const left = page.value?.items.filter((item) => item !== null)
    return left?.length === 0 ? [NAVIGATION, NOTICE] : left
  })

  /** What is on screen stays until the new page is there, and when there is none to be had. */
  async function load(): Promise<void> {
    const current = ticket.begin()
    const skeleton = await fetchSkeleton()
    const loaded = skeleton?.items?.length ? createPage(skeleton.items) : await loadWhole()
    if (!ticket.isCurrent(current) || (loaded.failed && page.value)) return
    page.value = loaded
    void drawn().then(() => fillIn(loaded))
  }

  /** From a blank page. */
  function reload(): Promise<void> {
    page.value = undefined
    return load()
  }

  async function fillIn(target: HomePage) {
    const waiting = [...target.items.keys()].filter((index) => target.items[index]?.__pending)
    if (!waiting.length) return
    let failed = true

    async function fillNext(): Promise<void> {
      const index = waiting.shift()
      if (index === undefined || page.value !== target) return
      const block = await fetchDiyPageBlock(HOME_PAGE_ID, index).catch(() => undefined)
      if (block !== undefined) failed = false
      const hasData = block && !block.remove
      target.items[index] = hasData ? { ...target.items[index], data: block.data ?? [], __pending: false } : null
      return fillNext()
    }
    await Promise.all(Array.from({ length: BLOCKS_AT_ONCE }, fillNext))
    target.failed = failed
  }

  onScopeDispose(() => {
    ticket.invalidate()
    page.value = undefined
  })

  return { items, failed: computed(() => page.value?.failed), load, reload }
}

/** Without a skeleton: the published page, or the app's own when there is none. */
async function loadWhole(): Promise<HomePage> {
  const published = await fetchDiyPage({ pageId: HOME_PAGE_ID }).catch(() => null)
  if (published?.items?.length) return createPage(published.items)
  const goods = await import('./latest-goods').then((file) => file.loadLatestGoods()).catch(() => null)
  return createPage([NAVIGATION, NOTICE, ...(goods ?? [])], !goods)
}
