import { type Component, shallowReactive } from 'vue'
import type { DiyItem } from '@/api/diy'
import { categoryGridHeight, chosenHeight, listingHeight, priceBoardHeight, shopHeight } from './heights'
import Navbar from './navbar.vue'
import Notice from './notice.vue'
import PriceBoard from './price-board.vue'

interface DiyWidget {
  load?: () => Promise<{ default: Component }>
  /** Left out when the back end found nothing to show in it. */
  skipEmpty?: boolean
  /** Of its content, in rpx. So much room is kept while it is on the way: the closer, the calmer the page. */
  height?: number | ((item: DiyItem) => number)
}

/** The widgets by the types of their items. Items of other types are left out. */
const diyWidgetRegistry: Readonly<Record<string, DiyWidget>> = {
  banner: { load: () => import('./banner.vue'), height: chosenHeight(340) },
  notice: { height: 44 },
  navBar: { height: 270 },
  search: { load: () => import('./search.vue'), height: chosenHeight(34) },
  title: { load: () => import('./title.vue'), height: 60 },
  imageSingle: { load: () => import('./image-single.vue') },
  richText: { load: () => import('./rich-text.vue') },
  listing: { load: () => import('./listing.vue'), skipEmpty: true, height: listingHeight },
  priceBoard: { skipEmpty: true, height: priceBoardHeight },
  marketStat: { load: () => import('./market-stat.vue'), skipEmpty: true, height: 92 },
  categoryGrid: { load: () => import('./category-grid.vue'), skipEmpty: true, height: categoryGridHeight },
  shop: { load: () => import('./shop.vue'), skipEmpty: true, height: shopHeight },
  window: { load: () => import('./window.vue') },
  textImage: { load: () => import('./text-image.vue') },
  promise: { load: () => import('./promise.vue') },
  blank: { load: () => import('./blank.vue'), height: chosenHeight(0) },
  guide: { load: () => import('./guide.vue'), height: 2 },
  basicInfo: { load: () => import('./user-info.vue'), height: 136 },
  myOrder: { load: () => import('./my-order.vue'), height: 152 },
  linkList: { load: () => import('./link-list.vue'), height: 544 },
  inquiryStat: { load: () => import('./inquiry-stat.vue'), height: 148 },
}

/** What the first screen of the home tab shows comes with it, the rest when a page needs it; null: it did not come. */
const components = shallowReactive<Record<string, Component | null>>({
  navBar: Navbar,
  notice: Notice,
  priceBoard: PriceBoard,
})

export function diyWidgetOf({ type = '' }: DiyItem): DiyWidget | undefined {
  return Object.hasOwn(diyWidgetRegistry, type) ? diyWidgetRegistry[type] : undefined
}

/** Undefined while it is on the way. */
export function diyComponentOf({ type = '' }: DiyItem): Component | null | undefined {
  return components[type]
}

/** Fetches the widgets of these items. One that did not come is asked for again. */
export function loadDiyWidgets(items: readonly DiyItem[]): void {
  for (const type of new Set(items.map((item) => item.type ?? ''))) {
    if (components[type]) continue
    diyWidgetOf({ type })
      ?.load?.()
      .then((file) => (components[type] = file.default))
      .catch((error) => {
        console.warn(`[diy] 组件 ${type} 加载失败：`, error)
        components[type] = null
      })
  }
}
