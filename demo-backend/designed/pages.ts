/*
 * Serves the pages that are put together from a list of items, such as the home page, a shop's
 * page or the tab 我的. `requestedItems` picks the list from `PAGES` by the query, and an item's
 * `find` reads its data from the market for this visitor. The app can load a page in two ways: the
 * skeleton first and then the data block by block, or everything in one answer. Blocks are
 * requested by their index in the skeleton, so both routes have to see the same items in the same
 * order.
 */
import { Hono, type Context } from 'hono'
import type { DiyBlockAnswer, DiyItem, DiyLinkEntry, DiyPageAnswer, DiyShopRow } from '@/api/diy'
import { dayText } from '@/core/format/days'
import { NAVIGATION, NOTICE } from '@/pages/index/built-in-layout'
import { isUnderReview } from '../accounts/applications'
import type { Tour } from '../app'
import { ok, refuse } from '../envelope'
import { companyOf, type Market } from '../market'
import type { Demo, Session } from '../session'
import { categoryCells, listingSummary, onSale } from '../trade/listings'
import { marketFigures, PRICE_CATEGORIES, priceTop } from '../trade/prices'
import { shopsOf, shopSummary } from '../trade/shops'
import { MINE_ITEMS } from './mine'
import { ORDER_PAGES } from './order-pages'

export const TOUR: Tour[] = [
  { url: '/pages/index/index' },
  { url: '/pages/index/index', as: '01', note: '商户的首页' },
  { url: '/pages/index/index', as: '02', note: '采购商的首页' },
  { url: '/pages/index/index', as: '12', note: '没有装修过的首页' },
  { url: '/pages-trade/diy-page/index?pageId=2' },
  { url: '/pages-trade/diy-page/index?shopId=301', as: '02' },
  { url: '/pages-trade/diy-page/index?shopId=302', note: '没有装修过' },
]

/** What `find` has to know about the request: who views the page, and the URL to build addresses from. */
interface Visit {
  market: Market
  session: Session | undefined
  url: string
}

/**
 * An item of a designed page. `find` returns its data for the visitor. The home page first loads all items without this
 * data, and then the data of each item.
 */
interface DesignedItem extends DiyItem {
  /**
   * This and `quoteDate` reach the app as part of the item, since the routes take out nothing but
   * `find`.
   */
  cats?: typeof PRICE_CATEGORIES
  quoteDate?: string
  /**
   * Runs anew for each request that needs the data, so the answer reflects earlier writes to the
   * market.
   */
  find?: (visit: Visit) => unknown[]
}

/**
 * The look that most cards share. Items spread it first and then add their own values, which would
 * also win over these.
 */
const CARD = { background: '#ffffff', marginTop: 12, marginSides: 12, radius: 8 }

/** The items of each page. Keys are the `pageId`, "shop" with a `shopId`, or "type" with a `pageType`. */
const PAGES: Record<string, DesignedItem[]> = {
  1: [
    NAVIGATION,
    {
      ...NOTICE,
      params: { icon: '/places/speaker.png' },
      find: notices,
      style: { ...NOTICE.style, textColor: '#8f6200', fontSize: 12 },
    },
    {
      type: 'navBar',
      roles: ['seller', 'farmer'],
      params: {
        title: '我的生意',
        items: [
          { text: '我的挂单', imgUrl: '/signs/listings.svg', linkUrl: '/pages-trade/listing/manage' },
          { text: '收到报价', imgUrl: '/signs/quotes.svg', linkUrl: '/pages-trade/quote/list' },
          { text: '当面成交', imgUrl: '/signs/deals.svg', linkUrl: '/pages-trade/order/evidence' },
          { text: '检测报告', imgUrl: '/signs/tests.svg', linkUrl: '/pages-quality/owner/index' },
        ],
      },
      style: {
        ...CARD,
        rowsNum: 4,
        iconSize: 40,
        iconCircle: true,
        paddingTop: 12,
        paddingBottom: 16,
      },
    },
    {
      type: 'marketStat',
      roles: ['buyer'],
      style: { marginTop: 12, marginSides: 12, radius: 8 },
      find: ({ market }) => marketFigures(market),
    },
    {
      type: 'priceBoard',
      params: { title: '今日行情', limit: 4, moreLink: '/pages-trade/market/index' },
      style: { ...CARD, titleFontSize: 16, priceFontSize: 16, paddingTop: 12, paddingBottom: 12 },
      cats: PRICE_CATEGORIES,
      quoteDate: dayText(),
      // The 4 repeats `params.limit` above, so change both together.
      find: ({ market, session }) => priceTop(market, 4, tradesFruit(market, session) ? 1 : undefined).rows,
    },
    {
      type: 'categoryGrid',
      roles: ['buyer'],
      params: { title: '按品类找货', showTitle: true },
      style: { ...CARD, iconCircle: true, paddingTop: 12, paddingBottom: 16 },
      // Nine cells at most, or fewer if there are fewer categories.
      find: ({ market, url }) => categoryCells(market, url).slice(0, 9),
    },
    {
      type: 'shop',
      params: { title: '优选店铺', showTitle: true, showNum: 2 },
      style: { ...CARD, titleFontSize: 16, paddingTop: 12, paddingBottom: 12 },
      find: recommendedShops,
    },
    {
      type: 'listing',
      params: { title: '最新挂单', showTitle: true, showNum: 4, column: 2, moreLink: '/pages-trade/hall/supply' },
      style: { marginTop: 12, marginSides: 12, cardRadio: 8, paddingTop: 0, paddingBottom: 16 },
      find: latestListings,
    },
  ],
  2: [
    {
      type: 'banner',
      params: { items: [{ imgUrl: '/places/greenhouse.svg' }, { imgUrl: '/places/field.svg' }] },
      style: { height: 150, marginTop: 12, marginSides: 12, radius: 8 },
    },
    {
      type: 'textImage',
      params: {
        layout: 1,
        image: '/goods/napa-cabbage.svg',
        title: '冬储菜开市',
        desc: '白菜、萝卜、大葱产地直发，整车过磅，当天到场。',
        linkUrl: '/pages-trade/hall/supply?categoryId=1001',
      },
      style: { ...CARD, paddingLeft: 12, paddingRight: 12 },
    },
    {
      type: 'listing',
      params: { title: '正在热卖', showTitle: true, showNum: 4, column: 2 },
      style: { marginTop: 12, marginSides: 12, cardRadio: 8, paddingTop: 0, paddingBottom: 16 },
      find: latestListings,
    },
  ],
  shop301: [
    {
      type: 'imageSingle',
      params: { items: [{ imgUrl: '/places/stall-green.svg' }] },
      style: { marginTop: 12, marginSides: 12, radius: 8 },
    },
    {
      type: 'richText',
      params: { content: '<p>徐水白菜、清苑萝卜，<b>凌晨两点起</b>在 A12 档口装车。</p>' },
      style: CARD,
    },
    {
      type: 'listing',
      params: { title: '本店在售', showTitle: true, showNum: 6, column: 2 },
      style: { marginTop: 12, marginSides: 12, cardRadio: 8, paddingTop: 0, paddingBottom: 16 },
      // A `Visit` doesn't include the `shopId`, so the company is fixed here, and the page of
      // another shop needs a code of its own. Filtering comes before `slice`, so that the six
      // places all go to this shop's listings.
      find: ({ market, url }) =>
        onSale(market)
          .filter(({ tenantCode }) => tenantCode === '100101')
          .slice(0, 6)
          .map((listing) => listingSummary(market, listing, url)),
    },
  ],
  type30: MINE_ITEMS,
  type50: [
    {
      type: 'promise',
      params: {
        items: [
          { text: '进场必检', imgUrl: '/signs/tests.svg' },
          { text: '当面过磅', imgUrl: '/signs/deals.svg' },
          { text: '在线签约', imgUrl: '/signs/agreements.svg' },
          { text: '货款到账', imgUrl: '/signs/finance.svg' },
        ],
      },
      style: CARD,
    },
    {
      type: 'textImage',
      params: {
        layout: 1,
        image: '/places/truck.svg',
        title: '买完就能发车',
        desc: '场内短驳、外埠专线，成交后一键找车。',
      },
      style: { ...CARD, paddingLeft: 12, paddingRight: 12 },
    },
  ],
  ...ORDER_PAGES,
  type60: [
    { type: 'merchantStat', params: { showUpdatedAt: true } },
    { type: 'topProducts', params: { range: '7d', subTitle: '近 7 天，按销售数量排序', limit: 5 } },
  ],
}

export const routes = new Hono<Demo>()

routes.get('/app/home/page/skeleton', (c) => {
  // `__pending` marks the items whose data has to be requested separately. On page 2, the banner
  // and the text with image are sent complete, while the listing is pending and can be loaded from
  // the block route with index 2.
  const items = requestedItems(c).map(({ find, ...item }) => (find ? { ...item, __pending: true } : item))
  return ok<DiyPageAnswer>(c, { items })
})

routes.get('/app/home/block', (c) => {
  // An index that is missing, not a number or past the end finds no item, and is refused. The same
  // goes for a page without items.
  const item = requestedItems(c)[Number(c.req.query('index'))] ?? refuse('页面已更新，请刷新')
  // For an item without `find`, the answer has no data.
  return ok<DiyBlockAnswer>(c, { data: item.find?.(visitOf(c)) })
})

routes.get('/app/home/page', (c) => {
  // An item without `find` keeps the `data` that it was defined with. An empty list from `find`
  // still counts as data, because `??` replaces only null and undefined.
  const items = requestedItems(c).map(({ find, ...item }) => ({ ...item, data: find?.(visitOf(c)) ?? item.data }))
  // A page without items is answered with null here, whereas the skeleton route sends an empty
  // list.
  return ok<DiyPageAnswer | null>(c, items.length ? { items } : null)
})

function visitOf(c: Context<Demo>): Visit {
  // `c.var` holds the market and the session, which the middleware in `app.ts` has set before any
  // route runs.
  return { ...c.var, url: c.req.url }
}

/** The items of the requested page. None for account 12, which sees the app's built-in pages. */
function requestedItems(c: Context<Demo>): DesignedItem[] {
  // If several are given, `pageId` wins over `shopId`, and `shopId` over `pageType`.
  const { pageId, shopId, pageType } = c.req.query()
  const isNewcomer = c.var.session?.person.phonenumber.endsWith('12')
  // Keys of an object are strings, so "1" from the query finds the page written as `1`. A `shopId`
  // of 302 leads to "shop302", which has no entry, and therefore to an empty list.
  return (!isNewcomer && PAGES[pageId ?? (shopId ? `shop${shopId}` : `type${pageType}`)]) || []
}

/**
 * The notice about the review comes first and only while it applies, so there are two or three
 * entries.
 */
function notices({ market, session }: Visit): DiyLinkEntry[] {
  return [
    ...(isUnderReview(market, session)
      ? [{ text: '入驻申请审核中，通过后即可交易', linkUrl: '/pages-user/enterprise/apply' }]
      : []),
    { text: '冬季市场 2:00 开市，进场车辆请提前预约', linkUrl: '/pages-logistics/driver/booking/index' },
    { text: '明后两天有雪，棚菜到货可能推迟', linkUrl: '/pages-user/notice/detail?id=9992' },
  ]
}

function tradesFruit(market: Market, session?: Session) {
  // False for a visitor without a company, such as a guest.
  return companyOf(market, session?.tenantCode)?.businessScope === '1002'
}

/** Two shops to recommend, but never the visitor's own. */
function recommendedShops({ market, session, url }: Visit): DiyShopRow[] {
  // The own shop is removed before `slice`, so it doesn't use up one of the two places. The last
  // step renames `storeName` and `dealCount` to the names that `DiyShopRow` has for them.
  return shopsOf(market)
    .filter(({ tenantCode }) => tenantCode !== session?.tenantCode)
    .slice(0, 2)
    .map((shop) => shopSummary(market, shop, url, session))
    .map(({ storeName, dealCount, ...shop }) => ({ ...shop, name: storeName, tradeCount: dealCount }))
}

function latestListings({ market, session, url }: Visit) {
  // Takes up to four recommended listings, none of them the visitor's own. For a guest, there is
  // no company to leave out. The number matches the `showNum` of both pages that use this.
  return onSale(market)
    .filter(({ recommend, tenantCode }) => recommend && tenantCode !== session?.tenantCode)
    .slice(0, 4)
    .map((listing) => listingSummary(market, listing, url))
}
