/*
 * Lists and finds shops, shows a single one and lets users follow it. shopsOf picks the companies
 * that have a shop and sets the default order, which the routes then filter or sort again.
 * goodsOnSale narrows the listings by category and grade, and the two search routes use it to
 * decide which shops match. The summaries count followers from the per-market map `followed`,
 * which the follow route changes, so a new follow shows in later answers.
 */
import { Hono } from 'hono'
import type { CompanyProduct, MyShop, SellingCompany, ShopDetail, ShopSummary } from '@/api/shops'
import type { Tour } from '../app'
import { fullAddress, ok, okPage, refuse } from '../envelope'
import { perMarket, isSameId, type Company, type Market } from '../market'
import { signedIn, type Demo, type Session } from '../session'
import { isMarked, mark } from './favorite-marks'
import { matchesSearch, minimumOrder, listingSummary, onSale, pricePerKilogram } from './listings'

export const TOUR: Tour[] = [
  { url: '/pages-trade/search/index' },
  { url: '/pages-trade/search/index?keyword=白菜' },
  { url: '/pages-trade/search/index?keyword=白菜', as: '02' },
  { url: '/pages-trade/search/index?keyword=榴莲', note: '什么也没找到' },
  { url: '/pages-user/merchant/index' },
  { url: '/pages-user/merchant/index', as: '01' },
  { url: '/pages-user/merchant/index', as: '02', note: '没有店铺' },
  { url: '/pages-user/merchant/index', as: '12', note: '没有装修过' },
]

/**
 * A company whose store is certain to exist. shopsOf produces it, so code that takes a Shop can
 * read `store` without a check.
 */
type Shop = Company & { store: NonNullable<Company['store']> }

/** The shops that each user follows, by `userId`. */
export const followed = perMarket(() => new Map([[106, new Set(['302', '304', '308'])]]))

export const routes = new Hono<Demo>()

routes.get('/app/shop/list', (c) => {
  const { market, session } = c.var
  const { keyword = '', categoryId = '', grade = '', sort = '' } = c.req.query()
  // With a category or grade, only shops that sell matching goods remain. Without either, shops
  // with nothing on sale stay in the list too.
  const sellers = new Set(goodsOnSale(market, session, categoryId, grade).map(({ tenantCode }) => tenantCode))
  const shops = shopsOf(market)
    .filter(({ store }) => store.storeName.includes(keyword.trim()))
    .filter(({ tenantCode }) => (!categoryId && !grade) || sellers.has(tenantCode))
  // `time` puts the shops with the fewest years first. Sorting in place does not touch the market,
  // because shopsOf returns a new array, and equal shops keep their order by deals.
  if (sort === 'time') shops.sort((a, b) => a.store.joinYears - b.store.joinYears)
  if (sort === 'credit') shops.sort((a, b) => b.creditLevel!.localeCompare(a.creditLevel!))
  return okPage(
    c,
    shops.map((shop) => shopWithGoods(market, shop, c.req.url, session)),
  )
})

routes.post('/app/shop/follow', (c) => {
  const { shopId = '', follow } = c.req.query()
  // Only the text `false` unfollows. A missing `follow` counts as following.
  const isFollowed = follow !== 'false'
  mark(followed(c.var.market), shopId, signedIn(c), isFollowed)
  return ok(c, isFollowed)
})

/** Finds companies by the name of their shop or of their goods. Each comes with up to three goods. */
routes.get('/app/trade/find/company', (c) => {
  const { market, session } = c.var
  const { keyword = '', categoryId = '', grade, sort } = c.req.query()
  const goods = goodsOnSale(market, session, categoryId, grade)
  const companies = shopsOf(market).flatMap((shop) => {
    // A match on the shop's name brings in its goods whatever they are called. Otherwise each
    // listing has to match the keyword itself.
    const isNamed = shop.store.storeName.includes(keyword.trim())
    const own = goods.filter(
      (listing) => listing.tenantCode === shop.tenantCode && (isNamed || matchesSearch(market, listing, keyword)),
    )
    // flatMap drops the empty array, so a shop without matching goods disappears even if its name
    // matches. The sorting below needs this, as it reads own[0] and the lowest price of `own`.
    return own.length ? { shop, own } : []
  })
  // Takes own[0] as the shop's newest listing, which holds only while onSale returns the newest
  // first.
  if (sort === 'time') companies.sort((a, b) => b.own[0]!.createTime.localeCompare(a.own[0]!.createTime))
  if (sort === 'price') companies.sort((a, b) => lowestPrice(a.own) - lowestPrice(b.own))
  // The phone number is sent only to users who are logged in. productCount counts the matching
  // goods, not just the three that are sent.
  return okPage<SellingCompany>(
    c,
    companies.map(({ shop, own }) => ({
      ...shopSummary(market, shop, c.req.url, session),
      storeId: shop.store.storeId,
      audited: true,
      linkman: shop.contactUserName,
      phone: session && shop.contactPhone,
      productCount: own.length,
      products: own.slice(0, 3).map((listing) => companyProduct(market, listing)),
    })),
  )
})

routes.get('/app/shop/filter/grades', (c) => {
  const { categoryId = '' } = c.req.query()
  // No grade is passed, so the answer offers the grades of the whole category. Listings without a
  // grade add nothing, and the set removes repeats.
  const goods = goodsOnSale(c.var.market, c.var.session, categoryId)
  return ok(c, [...new Set(goods.flatMap(({ grade }) => grade ?? []))])
})

/**
 * Category ids nest by prefix: `100101` matches 10010101. An empty categoryId puts no limit on the
 * category.
 */
function goodsOnSale(market: Market, session: Session | undefined, categoryId: string, grade?: string) {
  return onSale(market, session).filter(
    (listing) => String(listing.categoryId).startsWith(categoryId) && (!grade || listing.grade === grade),
  )
}

function companyProduct(market: Market, listing: Market['listings'][number]): CompanyProduct {
  const { id, variety, listPrice, quantityMode, remainingQuantity, baseUnitRatio } = listing
  // The listing is copied first, so that the fields below replace its own, such as quantityMode,
  // which turns from text into 2 or 1. stock is in base units: 40 left at a ratio of 25 gives
  // 1000.
  return {
    ...listing,
    productId: id,
    name: variety,
    price: listPrice,
    minQtyUnitName: minimumOrder(market, listing).minQtyUnit,
    quantityMode: quantityMode === 'unlimited' ? 2 : 1,
    stock: remainingQuantity * baseUnitRatio,
  }
}

/**
 * Expects at least one listing, because Math.min without arguments returns Infinity.
 */
function lowestPrice(listings: readonly Market['listings'][number][]): number {
  return Math.min(...listings.map(pricePerKilogram))
}

/** The shops of the user's companies. */
routes.get('/app/shop/mine', (c) => {
  const { tenants } = signedIn(c).person
  const { tenantCode: wanted } = c.req.query()
  // `tenantCode` can only narrow the list: a company that is not the user's gives no shops.
  const own = shopsOf(c.var.market).filter(
    ({ tenantCode }) => tenants.includes(tenantCode) && (!wanted || tenantCode === wanted),
  )
  return ok<MyShop[]>(
    c,
    own.map(({ store: { storeId, storeName }, companyName, tenantCode }) => ({
      storeId,
      storeName,
      companyName,
      tenantCode,
    })),
  )
})

routes.get('/app/shop/detail', (c) => {
  const { shopId } = c.req.query()
  const shop = shopsOf(c.var.market).find(({ store }) => isSameId(store.storeId, shopId)) ?? refuse('店铺不存在')
  const { storeId, storeName, logo, categoryName, joinYears } = shop.store
  return ok<ShopDetail>(c, {
    storeName,
    logo: logo && fullAddress(c.req.url, logo),
    storeNo: `FYW${storeId}`,
    categoryName,
    joinYears,
    creditLevel: shop.creditLevel,
    auditStatus: '1',
  })
})

/** All shops. Those with the most deals come first. */
export function shopsOf({ companies }: Market): Shop[] {
  // filter makes a new array, so the sort leaves the order of market.companies alone.
  return companies
    .filter((company): company is Shop => Boolean(company.store))
    .sort((a, b) => b.store.dealCount - a.store.dealCount)
}

/**
 * followCount is the stored number plus the users in `followed` who have this shop. User 106
 * starts with 302, so that shop shows one more than stored, and two more once user 102 follows it.
 * The sets hold text, hence String(storeId).
 */
export function shopSummary(market: Market, shop: Shop, url: string, session?: Session): ShopSummary {
  const { storeId, storeName, logo, categoryName, followCount, dealCount } = shop.store
  return {
    shopId: storeId,
    storeName,
    logo: logo && fullAddress(url, logo),
    address: shop.address,
    categoryName,
    creditLevel: shop.creditLevel,
    followCount: followCount + [...followed(market).values()].filter((shops) => shops.has(String(storeId))).length,
    dealCount,
    followed: isMarked(followed(market), storeId, session),
  }
}

/** A shop with its newest goods, four at most. */
export function shopWithGoods(market: Market, shop: Shop, url: string, session?: Session): ShopSummary {
  // The first four are the newest only because of the order in which onSale returns them.
  const goods = onSale(market, session).filter(({ tenantCode }) => tenantCode === shop.tenantCode)
  return {
    ...shopSummary(market, shop, url, session),
    productPreview: goods.slice(0, 4).map((listing) => ({
      ...listingSummary(market, listing, url, session),
      name: listing.variety,
    })),
  }
}
