import { type Component, shallowReactive } from 'vue'
import type { DiyItem } from '@/api/diy'
import { categoryGridHeight, listingHeight, noticeHeight, priceBoardHeight, shopHeight } from './heights'
import Navbar from './navbar.vue'
import Notice from './notice.vue'
import PriceBoard from './price-board.vue'

interface DiyWidget {
  load?: () => Promise<{ default: Component }>
  /** Left out when the back end found nothing to show in it. */
  skipEmpty?: boolean
  /** While its data is on the way, in rpx: the closer to the widget's own height, the calmer the page. */
  height?: number | ((item: DiyItem) => number)
}

/** The widgets by the types of their items. Items of other types are left out. */
const widgets: Readonly<Record<string, DiyWidget>> = {
  banner: { load: () => import('./banner.vue') },
  notice: { height: noticeHeight },
  navBar: { height: 324 },
  search: { load: () => import('./search.vue') },
  title: { load: () => import('./title.vue') },
  imageSingle: { load: () => import('./image-single.vue') },
  richText: { load: () => import('./rich-text.vue') },
  listing: { load: () => import('./listing.vue'), skipEmpty: true, height: listingHeight },
  priceBoard: { skipEmpty: true, height: priceBoardHeight },
  marketStat: { load: () => import('./market-stat.vue'), skipEmpty: true, height: 140 },
  categoryGrid: { load: () => import('./category-grid.vue'), skipEmpty: true, height: categoryGridHeight },
  shop: { load: () => import('./shop.vue'), skipEmpty: true, height: shopHeight },
  window: { load: () => import('./window.vue') },
  textImage: { load: () => import('./text-image.vue') },
  promise: { load: () => import('./promise.vue') },
  blank: { load: () => import('./blank.vue') },
  guide: { load: () => import('./guide.vue') },
  basicInfo: { load: () => import('./user-info.vue') },
  myOrder: { load: () => import('./my-order.vue'), height: 208 },
  linkList: { load: () => import('./link-list.vue'), height: 600 },
  inquiryStat: { load: () => import('./inquiry-stat.vue'), height: 204 },
}

/** What the first screen of the home tab shows comes with it, the rest when a page needs it; null: it did not come. */
const components = shallowReactive<Record<string, Component | null>>({
  navBar: Navbar,
  notice: Notice,
  priceBoard: PriceBoard,
})

export function diyWidgetOf({ type = '' }: DiyItem): DiyWidget | undefined {
  return Object.hasOwn(widgets, type) ? widgets[type] : undefined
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
