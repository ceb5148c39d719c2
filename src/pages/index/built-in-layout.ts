/*
 * Provides the fixed navigation and notice, and a first look made of flagged copies of them plus a
 * price board, so the originals never count as pending.
 */
import type { DiyItem } from '@/api/diy'
import { staticAssetUrl } from '@/core/ui/static-asset'
import type { PageUrl } from '@/routes'

/**
 * Builds the picture's address from its short name: veg becomes home/nav/veg.png. The type of the
 * link limits it to known page addresses.
 */
function entry(text: string, picture: string, linkUrl: PageUrl) {
  return { text, imgUrl: staticAssetUrl(`home/nav/${picture}.png`), linkUrl }
}

/**
 * The order here is the order of the data. The category is passed in the query, and 其他 opens the
 * same page without one.
 */
const HOME_NAV_ENTRIES = [
  entry('蔬菜', 'veg', '/pages-trade/hall/supply?categoryId=1001'),
  entry('水果', 'fruit', '/pages-trade/hall/supply?categoryId=1002'),
  entry('其他', 'other', '/pages-trade/hall/supply'),
  entry('找店铺', 'shop', '/pages-trade/shop/list'),
  entry('行情', 'market', '/pages-trade/market/index'),
  entry('供求', 'sell', '/pages-trade/hall/supply'),
  entry('竞价', 'auction', '/pages/hall/purchase'),
  entry('发布', 'publish', '/pages/publish/index'),
  entry('我的订单', 'order', '/pages-trade/order/list'),
]

export const NAVIGATION: DiyItem = {
  type: 'navBar',
  params: { items: HOME_NAV_ENTRIES },
  style: { iconSize: 40, marginTop: 10 },
}

/**
 * The text colour is a CSS variable, so it depends on a stylesheet that defines --tone-wait.
 */
export const NOTICE: DiyItem = {
  type: 'notice',
  params: { text: '丰屿湾市场交易服务已上线，欢迎发布供求信息' },
  style: {
    background: '#fff8e6',
    textColor: 'var(--tone-wait)',
    fontSize: 14,
    marginTop: 10,
    paddingTop: 10,
    paddingBottom: 10,
  },
}

/** Placeholders, shown while the home page is loading. */
export const FIRST_LOOK: readonly DiyItem[] = [
  { ...NAVIGATION, __pending: true },
  { ...NOTICE, __pending: true },
  { type: 'priceBoard', style: { marginTop: 12 }, __pending: true },
]
