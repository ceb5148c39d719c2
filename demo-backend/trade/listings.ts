import { Hono } from 'hono'
import type { ListingSummary } from '@/api/products'
import { fullAddress, okPage } from '../envelope'
import { same, type Market } from '../market'
import type { Demo } from '../session'

type Listing = Market['listings'][number]

export const routes = new Hono<Demo>()

routes.get('/app/trade/product/page', (c) => {
  const { keyword = '', categoryId = '', recommend } = c.req.query()
  const rows = onSale(c.var.market).filter(
    (listing) =>
      listing.variety.includes(keyword) &&
      String(listing.categoryId).startsWith(categoryId) &&
      (!recommend || listing.recommend),
  )
  return okPage(
    c,
    rows.map((listing) => listingSummary(c.var.market, listing, c.req.url)),
  )
})

/** The latest first. */
export function onSale({ listings }: Market): Listing[] {
  return listings.filter(({ status }) => status === 'online').sort((a, b) => b.createTime.localeCompare(a.createTime))
}

export function listingSummary(market: Market, listing: Listing, url: string): ListingSummary {
  const variety = market.varieties.find(({ categoryId }) => same(categoryId, listing.categoryId))
  return {
    ...listing,
    categoryName: variety?.name,
    cover: fullAddress(url, `goods/${variety?.picture}.svg`),
    tags: listing.testId ? ['已检测'] : [],
  }
}

/** The groups of goods, each with a picture of what it holds. */
export function categoryCells({ categories, varieties }: Market, url: string) {
  return categories.flatMap(({ children }) =>
    children.map(({ id, name }) => {
      const variety = varieties.find(({ categoryId }) => String(categoryId).startsWith(String(id)))
      return { categoryId: id, name, icon: variety && fullAddress(url, `goods/${variety.picture}.svg`) }
    }),
  )
}
