import { Hono } from 'hono'
import type { PublicDemand } from '@/api/purchases'
import { labelOf } from '@/core/options'
import { BUY_FREQUENCY_OPTIONS } from '@/domain/purchase-const'
import type { Tour } from '../app'
import { okPage } from '../envelope'
import { companyOf, same, type Market } from '../market'
import { signedIn, type Demo } from '../session'

export const TOUR: Tour[] = [
  { url: '/pages-user/inquiry/index' },
  { url: '/pages-user/inquiry/index', as: '02' },
  { url: '/pages-user/inquiry/index?tab=closed', as: '02' },
  { url: '/pages-user/inquiry/index?tab=quoted', as: '02' },
  { url: '/pages-user/inquiry/index', as: '12', note: '没有需求' },
]

/** The states of a demand, by the tab that it stands under. */
const TABS: Readonly<Record<string, readonly number[]>> = { ongoing: [1, 2, 3], done: [4], ended: [5, 6] }

export const routes = new Hono<Demo>()

/** What everybody may offer for, the latest first. */
routes.get('/app/trade/purchase/page', (c) => {
  const { market } = c.var
  const { keyword = '', categoryId = '', sort } = c.req.query()
  const open = market.demands
    .filter(({ status }) => status === 2 || status === 3)
    .filter((demand) => String(demand.categoryId).startsWith(categoryId) && demand.varietyText.includes(keyword.trim()))
    .sort((a, b) => (sort === 'price' ? b.listPrice - a.listPrice : b.createTime.localeCompare(a.createTime)))
  return okPage<PublicDemand>(
    c,
    open.map((demand) => publicDemand(market, demand)),
  )
})

export function publicDemand(market: Market, demand: Market['demands'][number]): PublicDemand {
  const { id, categoryId, quantityMode, quantity, unit } = demand
  const buyer = companyOf(market, demand.tenantCode)
  return {
    id,
    variety: demand.varietyText,
    categoryName: market.varieties.find((variety) => same(variety.categoryId, categoryId))?.name,
    freqText: labelOf(BUY_FREQUENCY_OPTIONS, demand.buyFrequency),
    quantityText: quantityMode === 2 ? '不限量' : `${quantity}${unit}`,
    unit,
    expectPrice: demand.listPrice,
    expectOrigin: demand.expectOriginText,
    deliveryTimeText: demand.deliveryTimeText,
    receiveAddress: demand.deliveryAddrText,
    remark: demand.specText,
    publisherName: buyer?.contactUserName,
    publisherCompany: buyer?.companyName,
    publisherCompanyShortName: buyer?.tenantName,
    publisherDealCount: market.orders.filter(({ buyerTenantCode }) => same(buyerTenantCode, demand.tenantCode)).length,
    certType: '企业认证',
  }
}

/** The latest first. */
routes.get('/app/trade/purchase/mine/page', (c) => {
  const { market } = c.var
  const { tenantCode } = signedIn(c)
  const { tab = '', keyword = '' } = c.req.query()
  const own = market.demands
    .filter((demand) => demand.tenantCode === tenantCode && demand.varietyText.includes(keyword))
    .filter(({ status }) => TABS[tab]?.includes(status) ?? true)
    .sort((a, b) => b.createTime.localeCompare(a.createTime))
  return okPage(
    c,
    own.map((demand) => ownDemand(market, demand)),
  )
})

function ownDemand({ quotes }: Market, demand: Market['demands'][number]) {
  const { id, quantityMode, quantity, unit } = demand
  return {
    ...demand,
    unitName: unit,
    quantityText: quantityMode === 2 ? '不限量' : `${quantity}${unit}`,
    quoteCount: quotes.filter(({ purchaseId }) => purchaseId === id).length,
  }
}
