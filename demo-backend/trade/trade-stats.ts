/*
 * Answers a seller's request for trade figures with three metrics and a list of the best-selling
 * products, calculated anew from the market's orders each time. The deals of the signed-in company
 * are selected first and then cut into two periods of equal length: the requested one and the one
 * directly before it. Each metric is measured in both, which gives its value and its change in per
 * cent. Nothing is stored.
 */
import { Hono } from 'hono'
import type { MerchantTradeStat, StatRange } from '@/api/trade-stats'
import { dayAfter } from '@/core/format/days'
import { roundQuantity } from '@/domain/warehouse'
import { timeText } from '../dates'
import { ok } from '../envelope'
import type { Market } from '../market'
import { signedIn, type Demo } from '../session'
import { isDeal } from './orders'
import { changeFrom } from './prices'

type Order = Market['orders'][number]

/** The length of each range in days, and how many days ago it ended. */
const PERIODS: Record<StatRange, { days: number; ago: number }> = {
  today: { days: 1, ago: 0 },
  yesterday: { days: 1, ago: 1 },
  '7d': { days: 7, ago: 0 },
  '30d': { days: 30, ago: 0 },
}

const MAX_PRODUCTS = 10

export const routes = new Hono<Demo>()

routes.get('/app/trade/stat/merchant', (c) => {
  const { days, ago } = PERIODS[c.req.query('range') as StatRange]
  const sold = c.var.market.orders.filter((order) => order.sellerTenantCode === signedIn(c).tenantCode && isDeal(order))
  const orders = within(sold, days, ago)
  // For `7d`, the requested period runs from dayAfter(-6) up to, but not including, dayAfter(1).
  // With `ago` raised by 7, this one runs from dayAfter(-13) up to dayAfter(-6), so no order falls
  // into both.
  const before = within(sold, days, ago + days)
  const metric = (key: string, label: string, measure: (orders: Order[]) => number) => ({
    key,
    label,
    value: measure(orders),
    delta: roundedChange(measure(before), measure(orders)),
  })
  return ok<MerchantTradeStat>(c, {
    metrics: [
      metric('amount', '成交额(元)', (orders) => orders.reduce((sum, { amount }) => sum + amount, 0)),
      metric('orders', '订单数', (orders) => orders.length),
      metric('buyers', '客户数', (orders) => new Set(orders.map(({ buyerTenantCode }) => buyerTenantCode)).size),
    ],
    topProducts: topProducts(orders),
    updatedAt: timeText(),
  })
})

/**
 * Compares times as text, so `createTime` must begin with the day as `dayAfter` writes it. The end
 * is exclusive.
 */
function within(orders: Order[], days: number, ago: number): Order[] {
  const [first, end] = [dayAfter(1 - days - ago), dayAfter(1 - ago)]
  return orders.filter(({ createTime }) => createTime >= first && createTime < end)
}

/** The change in per cent, to one decimal place. null if there was nothing before. */
export function roundedChange(before: number, now: number): number | null {
  return before ? Math.round(changeFrom(before, now) * 10) / 10 : null
}

/**
 * The ten products of which the largest weight was sold. If a product was sold in several units, its total is converted
 * to one of them.
 */
function topProducts(orders: Order[]) {
  const products = new Map<string, { unit: string; unitRatio: number; kilograms: number; orderCount: number }>()
  for (const { variety, quantity, unit, unitRatio } of orders.flatMap(({ items }) => items)) {
    // The first line of a variety decides the unit of its total. If that line has a ratio of 0.5
    // and 25 kilograms were sold in all, the list shows 50 of its unit.
    const sold = products.get(variety) ?? { unit, unitRatio, kilograms: 0, orderCount: 0 }
    sold.kilograms += quantity * unitRatio
    sold.orderCount++
    products.set(variety, sold)
  }
  return [...products]
    .sort(([, a], [, b]) => b.kilograms - a.kilograms)
    .slice(0, MAX_PRODUCTS)
    .map(([productName, { unit, unitRatio, kilograms, orderCount }], index) => ({
      rank: index + 1,
      productName,
      quantity: roundQuantity(kilograms / unitRatio),
      unit,
      orderCount,
    }))
}
