/*
 * Lists the quotes of a user's companies, from the side that made them or the side that received
 * them. The page route joins two sources into rows of one shape: quotes for demands, built by
 * demandQuote, and offers for listings, taken from orders. The filters and the sort run on the
 * joined rows, so they treat both sources alike. demandQuote is also the base for the details of a
 * single quote.
 */
import { Hono } from 'hono'
import type { DemandQuote } from '@/api/quotes'
import { ORDER_SOURCE, ORDER_STATUS, QUOTE_STATUS_CODE, QUOTE_STATUS_TEXT } from '@/domain/trade-const'
import type { Tour, Write } from '../app'
import { okPage } from '../envelope'
import { companyOf, type Market, nameOf } from '../market'
import { signedIn, type Demo } from '../session'
import { demandsNow } from './demand-publishing'
import { priceFor } from './demands'
import { orderRow } from './order-lists'
import { ordersOf } from './orders'

export const TOUR: Tour[] = [
  { url: '/pages/task/index' },
  { url: '/pages/task/index', as: '01' },
  { url: '/pages/task/index?tab=orderShip', as: '01' },
  { url: '/pages/task/index', as: '02', note: '没有意向' },
  { url: '/pages/task/index?tab=quote', as: '02' },
  { url: '/pages/task/index', as: '06', note: '又卖又买' },
  { url: '/pages/task/index?tab=order', as: '06' },
  { url: '/pages-trade/quote/finished', as: '01' },
  { url: '/pages-trade/quote/finished?kind=product', as: '02' },
  { url: '/pages-trade/quote/finished', as: '12', note: '没有报价' },
  { url: '/pages/publish/index' },
  { url: '/pages/publish/index', as: '01' },
]

export const WRITES: Write[] = [
  {
    url: '/pages/task/index?tab=order',
    as: '06',
    open: '拒绝',
    secrets: { 拒绝这条报价: '冷库明天才开门' },
    tap: ['确定'],
    // The reason typed in the dialog has to end up on order 4002 itself.
    look: ({ orders }) => orders.find(({ id }) => id === 4002)?.cancelRemark,
    result: '冷库明天才开门',
  },
]

export const routes = new Hono<Demo>()

/**
 * The quotes that the user's companies have made, the newest first. With `role=seller`, those that they have received.
 */
routes.get('/app/trade/quote/page', (c) => {
  const { market } = c.var
  const session = signedIn(c)
  const { role, purchaseId = '', stage, kind = 'all', keyword = '' } = c.req.query()
  const received = role === 'seller'

  // Each quote needs its demand in this list, since the steps below read fields of the demand
  // without a check.
  const demands = demandsNow(market)
  const forDemands = market.quotes
    .map((quote) => ({ quote, demand: demands.find(({ id }) => id === quote.purchaseId)! }))
    .filter(({ quote, demand }) =>
      session.person.tenants.includes(received ? demand.tenantCode : quote.sellerTenantCode),
    )
    .map(({ quote, demand }): Row => ({
      ...demandQuote(market, quote, demand, received),
      invoiceIncluded: undefined, // only sent with the details
    }))
  // The list also contains the user's offers for listings. These are stored as orders.
  const forListings = (received ? [] : ordersOf(market, session, 'buy'))
    .filter(({ sourceType }) => sourceType === ORDER_SOURCE.LISTING)
    .map((order): Row => ({
      ...orderRow(market, order, 'buy', c.req.url),
      myCompanyName: nameOf(companyOf(market, order.buyerTenantCode)),
      sourceKind: 'product',
      quoteStatus: order.status,
      orderId: order.id,
      totalAmount: order.amount,
      createTime: order.createTime,
    }))

  // A stage other than `finished` or `all` keeps the unfinished rows. createTime is compared as
  // text, so both sources must write it in one format with the year first.
  const rows = [...forDemands, ...forListings]
    .filter((row) => kind === 'all' || row.sourceKind === kind)
    .filter((row) => !purchaseId || String(row.purchaseId) === purchaseId)
    .filter((row) => !stage || stage === 'all' || isFinished(row) === (stage === 'finished'))
    .filter(({ bizNo, variety, partyCompany }) => `${bizNo} ${variety} ${partyCompany}`.includes(keyword.trim()))
    .sort((a, b) => b.createTime.localeCompare(a.createTime))
  return okPage(c, rows)
})

type Row = DemandQuote & { createTime: string }

/**
 * quoteStatus holds the status of a quote or, for sourceKind `product`, that of an order, so each
 * kind has its own limit. The limit itself is not finished yet: a selected quote and an order
 * being delivered stay in the unfinished list.
 */
function isFinished({ sourceKind, quoteStatus }: Row): boolean {
  return Number(quoteStatus) > (sourceKind === 'product' ? ORDER_STATUS.DELIVERING : QUOTE_STATUS_CODE.SELECTED)
}

/**
 * `received` decides which company is the user's own side: the buyer if true, the seller if false.
 * The other one fills the party fields.
 */
export function demandQuote(
  market: Market,
  quote: Market['quotes'][number],
  demand: Market['demands'][number],
  received: boolean,
): Row {
  const [seller, buyer] = [companyOf(market, quote.sellerTenantCode), companyOf(market, demand.tenantCode)]
  const [own, party] = received ? [buyer, seller] : [seller, buyer]
  // The quote's fields come first, so that the ones below win. orderStatus stays undefined until
  // there is an order with the quote's orderId.
  return {
    ...quote,
    sourceKind: 'demand',
    statusText: QUOTE_STATUS_TEXT[quote.quoteStatus],
    orderStatus: market.orders.find(({ id }) => id === quote.orderId)?.status,
    variety: demand.varietyText,
    expectPrice: priceFor(quote, demand.listPrice, demand),
    partyCompany: party?.companyName,
    partyContact: party?.contactUserName,
    myCompanyName: nameOf(own),
  }
}
