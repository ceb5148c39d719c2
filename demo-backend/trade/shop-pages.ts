/*
 * Serves a shop's public page and the reviews that a seller reads about its own company. Reviews
 * come from two places: recentReviews collects what buyers wrote on the orders in the market, and
 * formerReviews makes up older ones to match the shop's stored count. The public page adds that
 * count to the number of recent reviews, which gives the length of the unfiltered list in the
 * reviews route.
 */
import { Hono } from 'hono'
import type { ShopProfile } from '@/api/shop-profile'
import type { ShopReview } from '@/api/shop-reviews'
import type { Tour, Write } from '../app'
import { timeText } from '../dates'
import { ok, okPage, refuse } from '../envelope'
import { companyOf, isSameId, type Market } from '../market'
import { signedIn, type Demo } from '../session'
import { intents } from './cart'
import { onSale } from './listings'
import { reviewOf } from './order-detail'
import { followed, shopsOf, shopSummary } from './shops'

export const TOUR: Tour[] = [
  { url: '/pages-trade/shop/index?shopId=302' },
  { url: '/pages-trade/shop/index?id=301', as: '06' },
  { url: '/pages-trade/shop/list' },
  { url: '/pages-trade/shop/list', as: '06' },
  { url: '/pages-trade/shop/reviews' },
  { url: '/pages-trade/shop/reviews', as: '01' },
  { url: '/pages-trade/shop/reviews', as: '02', note: '没有店铺' },
]

/**
 * `as: '02'` acts as the user with id 102 and '03' as 103, so `look` searches under those ids.
 */
export const WRITES: Write[] = [
  {
    url: '/pages-trade/shop/index?shopId=302',
    as: '02',
    tap: ['+ 关注'],
    // Shop ids are kept as text, so the expected value is '302' and not a number.
    look: (market) => [...(followed(market).get(102) ?? [])],
    result: ['302'],
  },
  {
    url: '/pages-trade/shop/index?shopId=302',
    as: '03',
    tap: ['加入意向'],
    look: (market) => intents(market).filter(({ userId }) => userId === 103).length,
    result: 1,
  },
  {
    url: '/pages-trade/shop/list',
    as: '02',
    tap: ['+ 关注'],
    // User 102 follows no shop at the start, so one tap gives a size of 1.
    look: (market) => followed(market).get(102)?.size,
    result: 1,
  },
]

export const routes = new Hono<Demo>()

routes.get('/app/shop/index', (c) => {
  // session may be undefined here, as the page also opens without a login. The reviews route calls
  // signedIn instead.
  const { market, session } = c.var
  const { shopId } = c.req.query()
  const shop = shopsOf(market).find(({ store }) => isSameId(store.storeId, shopId)) ?? refuse('店铺不存在')
  const { avgRating, goodRate, reviewCount } = shop.store
  return ok<{ detail: ShopProfile }>(c, {
    detail: {
      ...shopSummary(market, shop, c.req.url, session),
      onlineCount: onSale(market, session).filter(({ tenantCode }) => tenantCode === shop.tenantCode).length,
      avgRating,
      goodRate,
      reviewCount: reviewCount + recentReviews(market, shop.tenantCode, c.req.url).length,
      description: shop.intro,
      linkPhone: shop.contactPhone,
    },
  })
})

routes.get('/app/shop/reviews/mine', (c) => {
  const { market } = c.var
  const { tenantCode } = signedIn(c)
  const { rating } = c.req.query()
  // Nothing sorts the joined list. It runs from new to old because the former reviews start ten
  // days before market.start and go back from there, so the recent ones have to be later than
  // that.
  const reviews = [...recentReviews(market, tenantCode, c.req.url), ...formerReviews(market, tenantCode)]
  return okPage(
    c,
    reviews.filter((review) => !rating || isSameId(review.rating, rating)),
  )
})

/** What buyers have written about a company after their orders, the newest first. */
function recentReviews(market: Market, tenantCode: string, url: string): ShopReview[] {
  // `side` leaves out what sellers wrote about their buyers. The id of the order serves as
  // reviewId.
  return market.orders
    .filter(({ sellerTenantCode }) => sellerTenantCode === tenantCode)
    .flatMap(({ id, buyerTenantCode, reviews = [] }) =>
      reviews
        .filter(({ side }) => side === 'buy')
        .map((review) => ({
          ...reviewOf(market, review, url),
          reviewId: id,
          buyerCompany: companyOf(market, buyerTenantCode)?.tenantName,
        })),
    )
    .sort((a, b) => b.createTime!.localeCompare(a.createTime!))
}

/**
 * Texts that formerReviews repeats in turn. They include a hidden buyer with an empty text, a
 * missing buyer and a reply from the seller, so that pages meet these cases.
 */
const FORMER: readonly Omit<ShopReview, 'reviewId'>[] = [
  { rating: 5, ratingText: '很好', buyerCompany: '禾汀鲜配', content: '净菜率高，过秤足，凌晨四点准时装车。' },
  { rating: 5, ratingText: '很好', buyerCompanyHidden: true, buyerCompany: '不该露面的买家', content: '' },
  {
    rating: 4,
    ratingText: '满意',
    buyerCompany: '城南食堂',
    content: '菜不错，就是泡沫箱有两个压裂了。',
    replyContent: '下次给您换加厚的箱子，这两箱的钱已经退了。',
  },
  { rating: 5, ratingText: '很好', content: '老主顾了，价格公道。' },
  { rating: 3, ratingText: '一般', buyerCompany: '路口小馆', content: '外叶多了点，回去还得再摘一遍。' },
  { rating: 5, ratingText: '很好', buyerCompany: '禾汀鲜配', content: '和照片一样，当天卖完。' },
]

/** Made-up older reviews, one a day: as many as the `reviewCount` of the shop. */
function formerReviews(market: Market, tenantCode: string): ShopReview[] {
  const count = companyOf(market, tenantCode)?.store?.reviewCount ?? 0
  // At index 7, 7 % 6 picks the second text, dated 17 days before market.start. Counting from
  // there, not from the current time, keeps the dates the same on each request.
  return Array.from({ length: count }, (_, index) => ({
    ...FORMER[index % FORMER.length],
    reviewId: `former-${index}`,
    createTime: timeText(new Date(market.start.getTime() - (index + 10) * 86_400_000)),
  }))
}
