import { computed, type ShallowReactive, shallowReactive, shallowRef } from 'vue'
import { type DiyItem, type DiyShopRow, fetchDiyPage, fetchDiyPageBlock, fetchDiyPageSkeleton } from '@/api/diy'
import { fetchProductPage } from '@/api/products'
import { fetchShopList, type ShopSummary } from '@/api/shops'
import { rowsOf } from '@/core/paged-list'
import { createRequestTicket } from '@/core/ticket'
import { builtInLayout } from './built-in-layout'

const HOME_PAGE_ID = 1
const BLOCKS_AT_ONCE = 4

/** Each load has a page of its own: whatever comes late lands there, seen or not. */
interface HomePage {
  /** In the places of the back end's answer; what has dropped out leaves a gap. */
  items: ShallowReactive<(DiyItem | null)[]>
  /** Nothing could be reached. */
  failed?: boolean
}

/** The designed home page: its skeleton first, then block by block. */
export function useHomeContent() {
  const page = shallowRef<HomePage>()
  const ticket = createRequestTicket()

  const items = computed(() => {
    const left = page.value?.items.filter((item) => item !== null)
    return left?.length === 0 ? builtInLayout([], []) : left
  })

  /** What is on screen stays until the new page is there. */
  async function load(): Promise<void> {
    const current = ticket.begin()
    const skeleton = await fetchDiyPageSkeleton(HOME_PAGE_ID).catch(() => null)
    const loaded = skeleton?.items?.length ? { items: shallowReactive([...skeleton.items]) } : await loadWhole()
    if (!ticket.isCurrent(current)) return
    page.value = loaded
    void fillIn(loaded)
  }

  /** For another user: nothing of the former one's page stays. */
  function reload(): Promise<void> {
    page.value = undefined
    return load()
  }

  async function fillIn(target: HomePage) {
    const waiting = [...target.items.keys()].filter((index) => target.items[index]?.__pending)
    const fillNext = async (): Promise<void> => {
      const index = waiting.shift()
      if (index === undefined || page.value !== target) return
      target.items[index] = await loadBlock(target.items[index]!, index)
      return fillNext()
    }
    await Promise.all(Array.from({ length: BLOCKS_AT_ONCE }, fillNext))
  }

  return { items, failed: computed(() => page.value?.failed), load, reload }
}

async function loadBlock(item: DiyItem, index: number): Promise<DiyItem | null> {
  const block = await fetchDiyPageBlock(HOME_PAGE_ID, index).catch(() => null)
  return block && !block.remove ? { ...item, data: block.data ?? [], __pending: false } : null
}

/** Without a skeleton: the published page, or the app's own when there is none. */
async function loadWhole(): Promise<HomePage> {
  const published = await fetchDiyPage({ pageId: HOME_PAGE_ID }).catch(() => null)
  if (published?.items?.length) return { items: shallowReactive([...published.items]) }

  const listings = await fetchProductPage({ type: 'supply', recommend: 1, page: 1, pageSize: 4 }).catch(() => undefined)
  const shops = await fetchShopList({ page: 1, pageSize: 3 }).catch(() => undefined)
  return {
    items: shallowReactive(builtInLayout(rowsOf(listings), rowsOf(shops).map(toShopRow))),
    failed: !listings && !shops,
  }
}

function toShopRow(shop: ShopSummary): DiyShopRow {
  return {
    shopId: shop.shopId,
    name: shop.storeName,
    logo: shop.logo,
    description: shop.address,
    categoryName: shop.categoryName,
    creditLevel: shop.creditLevel,
    tradeCount: shop.dealCount,
    followed: shop.followed,
  }
}
