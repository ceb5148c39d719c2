import { Hono } from 'hono'
import { dayText } from '../dates'
import { ok } from '../envelope'
import type { Market } from '../market'
import type { Demo } from '../session'

type Variety = Market['varieties'][number]

export const PRICE_CATEGORIES = [
  { label: '蔬菜', marketType: 2 },
  { label: '水果', marketType: 1 },
]

export const routes = new Hono<Demo>()

routes.get('/app/market/price/top', (c) => {
  const { marketType, limit = '10' } = c.req.query()
  return ok(c, priceTop(c.var.market, Number(limit), Number(marketType)))
})

routes.get('/app/trade/price/history', (c) => {
  const { varietyName, days = '7' } = c.req.query()
  const variety = c.var.market.varieties.find(({ name }) => name === varietyName)
  return ok(c, variety ? Array.from({ length: Number(days) }, (_, ago) => dayOf(variety, ago)) : [])
})

/** Today's prices of what the market sells most of. */
export function priceTop({ varieties }: Market, limit: number, marketType?: number) {
  const rows = varieties
    .filter((variety) => !marketType || variety.marketType === marketType)
    .sort((a, b) => b.onSaleQty - a.onSaleQty)
    .slice(0, limit)
    .map((variety) => ({ ...variety, ...quoteOf(variety) }))
  return { rows, categories: PRICE_CATEGORIES, quoteDate: dayText(new Date()) }
}

export function marketFigures({ about, varieties }: Market) {
  const kilograms = varieties.reduce((sum, { onSaleQty }) => sum + onSaleQty, 0)
  return [
    { value: Math.round(kilograms / 1000), unit: '吨', label: '今日在售' },
    { value: about.index.vegetable, label: '蔬菜指数' },
    { value: about.index.fruit, label: '水果指数' },
  ]
}

function quoteOf(variety: Variety) {
  const { name, grades, unitName, lowPrice, highPrice, price } = variety
  const yesterday = priceOf(variety, 1)
  return {
    variety: name,
    grade: grades[0],
    unit: unitName,
    low: lowPrice,
    medium: price,
    high: highPrice,
    changeRate: ((price - yesterday) / yesterday) * 100,
  }
}

function dayOf(variety: Variety, daysAgo: number) {
  const mediumPrice = priceOf(variety, daysAgo)
  const day = new Date()
  day.setDate(day.getDate() - daysAgo)
  return {
    quoteDate: dayText(day),
    mediumPrice,
    lowPrice: toCent((variety.lowPrice / variety.price) * mediumPrice),
    highPrice: toCent((variety.highPrice / variety.price) * mediumPrice),
  }
}

/** A year's swing with its season, and the days' small waves. */
export function priceOf({ categoryId: id, price, halfYear }: Variety, daysAgo: number): number {
  const year = halfYear + ((1 - halfYear) * (1 + Math.cos((2 * Math.PI * daysAgo) / 365))) / 2
  const wave = (t: number) =>
    0.06 * Math.sin(t / 11 + id) + 0.035 * Math.sin(t / 4.3 + 2 * id) + 0.012 * Math.sin(2.1 * t + 3 * id)
  return toCent(price * year * (1 + wave(daysAgo) - wave(0)))
}

function toCent(price: number) {
  return Math.round(price * 100) / 100
}
