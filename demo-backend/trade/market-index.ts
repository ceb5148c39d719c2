import { Hono } from 'hono'
import type { MarketIndex, MarketIndexPoint, MarketQuote } from '@/api/market-index'
import type { Tour } from '../app'
import { ok, okPage } from '../envelope'
import type { Market } from '../market'
import type { Demo } from '../session'
import { changeFrom, pricesOn, groupOf, priceOf } from './prices'

export const TOUR: Tour[] = [{ url: '/pages-trade/market/index' }]

const FRUIT = 1
const VEGETABLES = 2

export const routes = new Hono<Demo>()

routes.get('/app/market/index/latest', (c) => {
  const daysAgo = daysSince(c.req.query('indexDate'))
  return ok<MarketIndex[]>(
    c,
    [FRUIT, VEGETABLES].map((marketType) => ({ marketType, ...indexOn(c.var.market, marketType, daysAgo) })),
  )
})

routes.get('/app/market/index/history', (c) => {
  const { marketType, limit, endDate } = c.req.query()
  const last = daysSince(endDate)
  const days = Array.from({ length: Number(limit) }, (_, day) => last + day).reverse()
  return ok<MarketIndexPoint[]>(
    c,
    days.map((daysAgo) => indexOn(c.var.market, Number(marketType), daysAgo)),
  )
})

routes.get('/app/market/quote/list', (c) => {
  const { market } = c.var
  const { marketType, keyword = '', quoteDate } = c.req.query()
  const daysAgo = daysSince(quoteDate)
  const varieties = market.varieties.filter(
    (variety) => (!marketType || variety.marketType === Number(marketType)) && variety.name.includes(keyword),
  )
  return okPage<MarketQuote>(
    c,
    varieties.map((variety) => {
      const day = pricesOn(variety, daysAgo)
      return {
        ...day,
        varietyName: variety.name,
        producer: variety.producer,
        categoryName: groupOf(market, variety)?.name,
        riseFall: changeFrom(priceOf(variety, daysAgo + 1), day.mediumPrice),
      }
    }),
  )
})

function indexOn({ about, varieties }: Market, marketType: number, daysAgo: number) {
  const goods = varieties.filter((variety) => variety.marketType === marketType)
  const today = marketType === FRUIT ? about.index.fruit : about.index.vegetable
  const valueOn = (day: number) =>
    (today * goods.reduce((sum, variety) => sum + priceOf(variety, day) / variety.price, 0)) / goods.length
  return {
    indexDate: pricesOn(goods[0]!, daysAgo).quoteDate,
    indexValue: Number(valueOn(daysAgo).toFixed(2)),
    riseFall: changeFrom(valueOn(daysAgo + 1), valueOn(daysAgo)),
  }
}

function daysSince(day?: string): number {
  return day ? Math.round((Date.now() - new Date(`${day}T12:00`).getTime()) / 86_400_000) : 0
}
