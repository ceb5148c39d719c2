/*
 * Serves the price board, price histories and the users' favourite varieties. A variety stores
 * only its current price and a few factors; `priceOf` calculates past prices from them, and the
 * histories, the index and the daily change all build on it. Nothing random is involved, so the
 * same variety and number of days give the same price on every call. Favourites are kept per
 * market and decide which rows of the board come first.
 */
import { Hono } from 'hono'
import type { PriceBoardNotes, PriceRow } from '@/api/variety-prices'
import { dayText } from '@/core/format/days'
import type { Id } from '@/core/format/id'
import { roundMoney } from '@/domain/money'
import type { Tour, Write } from '../app'
import { fullAddress, ok } from '../envelope'
import { perMarket, type Market } from '../market'
import { signedIn, type Demo } from '../session'
import { isMarked, mark } from './favorite-marks'

type Variety = Market['varieties'][number]

export const TOUR: Tour[] = [
  { url: '/pages/hall/purchase' },
  { url: '/pages/hall/purchase', as: '02' },
  { url: '/pages/hall/purchase?categoryId=10010101&categoryName=大白菜&view=company', as: '02', note: '商户' },
  { url: '/pages/hall/purchase?hall=demand', as: '01' },
  { url: '/pages/hall/purchase?hall=auction', as: '06' },
  { url: '/pages/hall/purchase?hall=auction', note: '游客' },
  { url: '/pages-trade/hall/supply' },
  { url: '/pages-trade/hall/supply?categoryId=10010401', as: '02' },
]

export const WRITES: Write[] = [
  {
    url: '/pages/hall/purchase',
    as: '02',
    tap: ['收藏土豆'],
    // The user has no entry before the first favourite, hence the fallback. The set is spread into
    // an array to match the form of `result`.
    look: (market) => [...(favoriteVarieties(market).get(102) ?? [])],
    result: ['10010203'],
  },
]

export const PRICE_CATEGORIES = [
  { label: '蔬菜', marketType: 2 },
  { label: '水果', marketType: 1 },
]

/** The favourite varieties of each user, by `userId`. */
export const favoriteVarieties = perMarket(() => new Map([[106, new Set(['10010401', '10020101', '10020201'])]]))

export const routes = new Hono<Demo>()

routes.get('/app/market/price/top', (c) => {
  const { marketType, limit = '10' } = c.req.query()
  // Without `marketType` this passes NaN, which `priceTop` treats as no filter.
  return ok(c, priceTop(c.var.market, Number(limit), Number(marketType)))
})

routes.get('/app/trade/price/history', (c) => {
  const { varietyName, days = '7' } = c.req.query()
  const variety = c.var.market.varieties.find(({ name }) => name === varietyName)
  // Starts with today: 7 days gives the prices of 0 to 6 days ago. An unknown name gives an empty
  // list.
  return ok(c, variety ? Array.from({ length: Number(days) }, (_, ago) => pricesOn(variety, ago)) : [])
})

routes.get('/app/trade/price/board', (c) => {
  const { market, session } = c.var
  const { categoryId = '', keyword = '' } = c.req.query()
  const rows = market.varieties
    .filter((variety) => String(variety.categoryId).startsWith(categoryId) && variety.name.includes(keyword.trim()))
    .map((variety) => ({
      ...variety,
      halfYear: undefined, // only needed to calculate past prices
      season: undefined,
      parentName: groupOf(market, variety)?.name,
      changeRate: todaysPrices(variety).changeRate,
      favorited: isMarked(favoriteVarieties(market), variety.categoryId, session),
      imageUrl: variety.picture && fullAddress(c.req.url, `goods/${variety.picture}.svg`),
    }))
    .sort((a, b) => Number(b.favorited) - Number(a.favorited))
  // Categories have three levels, and this collects the lowest. The count below follows
  // `categoryId` but ignores `keyword`, so it can be larger than the number of rows.
  const all = market.categories.flatMap(({ children }) => children.flatMap((group) => group.children))
  const categoryCount = all.filter(({ id }) => String(id).startsWith(categoryId)).length
  return ok<PriceBoardNotes & { rows: PriceRow[] }>(c, {
    rows,
    categoryCount,
    priceUpdatedAt: dayText(),
  })
})

routes.post('/app/trade/price/favorite', async (c) => {
  const { categoryId, favorite } = await c.req.json<{ categoryId: Id; favorite: boolean }>()
  mark(favoriteVarieties(c.var.market), categoryId, signedIn(c), favorite)
  return ok(c, favorite)
})

/** The group of a variety, such as 叶菜类. */
export function groupOf({ categories }: Market, { categoryId }: Variety) {
  // Ids are built as prefixes: a group 100101 would contain the variety 10010101. The first match
  // wins, so no group's id may be the beginning of another's. Gives undefined if no group fits.
  return categories.flatMap(({ children }) => children).find(({ id }) => String(categoryId).startsWith(String(id)))
}

/** Today's prices of the varieties with the largest quantities on sale. */
export function priceTop({ varieties }: Market, limit: number, marketType?: number) {
  // `filter` makes a new array, so the sorting leaves the market's own order alone. The limit is
  // applied last, to keep the largest quantities.
  const rows = varieties
    .filter((variety) => !marketType || variety.marketType === marketType)
    .sort((a, b) => b.onSaleQty - a.onSaleQty)
    .slice(0, limit)
    .map((variety) => ({ ...variety, ...todaysPrices(variety) }))
  return { rows, categories: PRICE_CATEGORIES, quoteDate: dayText() }
}

export function marketFigures({ about, varieties }: Market) {
  const kilograms = varieties.reduce((sum, { onSaleQty }) => sum + onSaleQty, 0)
  return [
    { value: Math.round(kilograms / 1000), unit: '吨', label: '今日在售' },
    { value: about.index.vegetable, label: '蔬菜指数' },
    { value: about.index.fruit, label: '水果指数' },
  ]
}

/**
 * The change compares the stored price with the calculated one of yesterday: from 4 to 5 it would
 * be 25, from 5 to 4 it would be -20.
 */
export function todaysPrices(variety: Variety) {
  const { name, grades, unitName, lowPrice, highPrice, price } = variety
  return {
    variety: name,
    grade: grades[0],
    unit: unitName,
    low: lowPrice,
    medium: price,
    high: highPrice,
    changeRate: changeFrom(priceOf(variety, 1), price),
  }
}

export function pricesOn(variety: Variety, daysAgo: number) {
  const mediumPrice = priceOf(variety, daysAgo)
  const day = new Date()
  // `setDate` accepts zero and negative days and moves to the month before: 5 days before 3 March
  // is day -2, which is 26 February in a common year.
  day.setDate(day.getDate() - daysAgo)
  return {
    quoteDate: dayText(day),
    indexValue: Number(((mediumPrice / priceOf(variety, 365)) * 100).toFixed(2)),
    mediumPrice,
    lowPrice: roundMoney((variety.lowPrice / variety.price) * mediumPrice),
    highPrice: roundMoney((variety.highPrice / variety.price) * mediumPrice),
  }
}

/** The price of a variety `daysAgo` days ago. It goes up and down with the seasons, and a little from day to day. */
export function priceOf({ categoryId: id, price, halfYear }: Variety, daysAgo: number): number {
  // The seasonal factor is 1 today and 365 days ago, and reaches `halfYear` in between. With a
  // `halfYear` of 0.8, it is 0.9 after a quarter of a year.
  const year = halfYear + ((1 - halfYear) * (1 + Math.cos((2 * Math.PI * daysAgo) / 365))) / 2
  // Three sine waves of different lengths, shifted by the id so that varieties don't move in step.
  // Together they stay within 0.107 of zero.
  const wave = (t: number) =>
    0.06 * Math.sin(t / 11 + id) + 0.035 * Math.sin(t / 4.3 + 2 * id) + 0.012 * Math.sin(2.1 * t + 3 * id)
  // Subtracting `wave(0)` makes the factor exactly 1 for today, so the result agrees with the
  // stored `price`. Without it, today's price in the history would differ from the one on the
  // board.
  return roundMoney(price * year * (1 + wave(daysAgo) - wave(0)))
}

/** The change in per cent, not rounded. */
export function changeFrom(before: number, now: number): number {
  // `before` must not be 0, or the result is infinite or NaN.
  return ((now - before) / before) * 100
}
