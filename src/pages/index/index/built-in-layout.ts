/*
 * Builds the home page for a market without a design of its own, in the same item format as a
 * designed one. Navigation and notice are constants, while shops and listings are wrapped around
 * rows that the caller has already loaded. The placeholders are flagged copies of the constants,
 * with a price board that borrows the params and style of the navigation.
 */
import type { DiyItem, DiyShopRow } from '@/api/diy'
import type { ListingSummary } from '@/api/products'
import { staticAssetUrl } from '@/core/static-asset'
import type { PageUrl } from '@/routes'

/**
 * The picture is a file name without folder or ending: fruit leads to home/nav/fruit.png.
 */
function entry(text: string, picture: string, linkUrl: PageUrl) {
  return { text, imgUrl: staticAssetUrl(`home/nav/${picture}.png`), linkUrl }
}

/**
 * Nine entries with five to a row, as set below, make a row of five and a row of four.
 */
const NAV_ENTRIES = [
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

/**
 * Changes here also reach the price board placeholder, which is spread from this item.
 */
const NAVIGATION: DiyItem = {
  type: 'navBar',
  params: { items: NAV_ENTRIES },
  style: {
    background: '#ffffff',
    rowsNum: 5,
    iconSize: 40,
    iconCircle: true,
    fontSize: 11,
    marginTop: 10,
    marginBottom: 0,
    marginSides: 12,
    radius: 8,
    paddingTop: 16,
    paddingBottom: 16,
  },
}

const NOTICE: DiyItem = {
  type: 'notice',
  params: { icon: '', text: '丰屿湾市场交易服务已上线，欢迎发布供求信息' },
  style: {
    background: '#fff8e6',
    textColor: '#c08608',
    fontSize: 14,
    marginTop: 10,
    marginBottom: 0,
    marginSides: 12,
    radius: 8,
    paddingLeft: 12,
    paddingRight: 12,
    paddingTop: 10,
    paddingBottom: 10,
  },
}

/** While the back end's page is on the way. */
export const FIRST_LOOK: readonly DiyItem[] = [NAVIGATION, NOTICE, { ...NAVIGATION, type: 'priceBoard' }].map(
  (item) => ({
    ...item,
    __pending: true,
  }),
)

/** The home tab of a market that has not designed one. */
export function builtInLayout(listings: readonly ListingSummary[], shops: readonly DiyShopRow[]): DiyItem[] {
  // A new array for each call, so the additions below never pile up. The two constants inside it
  // are shared, however, and must not be changed by a caller.
  const layout = [NAVIGATION, NOTICE]
  // An empty list leaves out the whole section, title included. With no shops and two listings,
  // the result is navigation, notice and listings.
  if (shops.length) layout.push(shopItem(shops))
  if (listings.length) layout.push(listingItem(listings))
  return layout
}

/**
 * All rows are passed on. The limit of 3 is merely a parameter for whatever draws the item, and
 * nothing is cut here.
 */
function shopItem(shops: readonly DiyShopRow[]): DiyItem {
  return {
    type: 'shop',
    params: {
      title: '优选店铺',
      subtitle: '严选认证，交易更放心',
      showTitle: true,
      showNum: 3,
      gap: 8,
      showFollow: true,
      moreLink: '/pages-trade/shop/list',
    },
    style: {
      background: '#ffffff',
      titleFontSize: 20,
      subFontSize: 12,
      fontSize: 16,
      logoRadio: 8,
      cardRadio: 8,
      marginTop: 10,
      marginBottom: 0,
      marginSides: 12,
      radius: 8,
      paddingTop: 12,
      paddingBottom: 12,
    },
    data: shops,
  }
}

/**
 * As with the shops, the rows go along in data unshortened, and showNum carries the number 4
 * separately.
 */
function listingItem(listings: readonly ListingSummary[]): DiyItem {
  return {
    type: 'listing',
    params: {
      listingType: 'supply',
      source: 'auto',
      showNum: 4,
      column: 2,
      showTitle: true,
      title: '最新挂单',
      gap: 8,
      coverHeight: 130,
      moreLink: '/pages-trade/hall/supply',
    },
    style: { background: 'transparent', paddingTop: 0, paddingBottom: 16, cardRadio: 16, fontSize: 14 },
    data: listings,
  }
}
