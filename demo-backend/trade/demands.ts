import { Hono } from 'hono'
import type { DemandDetail, PublicDemand, PurchaseCounts } from '@/api/purchases'
import { labelOf } from '@/core/format/options'
import { roundMoney } from '@/domain/money'
import {
  BUY_FREQUENCY_OPTIONS,
  CLOSABLE_STATUSES,
  EDITABLE_STATUSES,
  PURCHASE_STATUS,
  PURCHASE_STATUS_OPTIONS,
} from '@/domain/purchase-const'
import { QUOTE_STATUS_CODE, QUOTE_STATUS_TEXT } from '@/domain/trade-const'
import { UNIT_KG_RATIOS } from '@/domain/units'
import type { Tour, Write } from '../app'
import { timeText } from '../dates'
import { ok, okPage, refuse } from '../envelope'
import { companyOf, perMarket, isSameId, type Market } from '../market'
import { signedIn, type Demo, type Session } from '../session'
import { demandsNow, endOpenQuotes, maySeeDemand, ownDemand, quotesOn, takesQuotes } from './demand-publishing'
import { isMarked } from './favorite-marks'

const MANAGE = '/pages-trade/purchase/manage'
const DETAIL = '/pages-trade/purchase/detail'

export const TOUR: Tour[] = [
  { url: '/pages-user/inquiry/index' },
  { url: '/pages-user/inquiry/index', as: '02' },
  { url: '/pages-user/inquiry/index?tab=closed', as: '02' },
  { url: '/pages-user/inquiry/index?tab=quoted', as: '02' },
  { url: '/pages-user/inquiry/index', as: '12', note: '没有需求' },
  { url: MANAGE },
  { url: MANAGE, as: '02' },
  { url: `${MANAGE}?tab=done`, as: '02' },
  { url: `${MANAGE}?status=6`, as: '27' },
  { url: MANAGE, as: '12', note: '没有需求' },
  { url: `${DETAIL}?id=3001` },
  { url: `${DETAIL}?id=3001`, as: '22', note: '报过价' },
  { url: `${DETAIL}?id=3006`, as: '06', note: '已中标' },
  { url: `${DETAIL}?id=3001`, as: '02', note: '自己的' },
  { url: `${DETAIL}?id=3009`, as: '01', note: '已关闭' },
  { url: DETAIL, note: '没有编号' },
]

export const WRITES: Write[] = [
  {
    url: MANAGE,
    as: '06',
    tap: ['关闭', '确定'],
    look: ({ demands }) => demands.find(({ id }) => id === 3013)?.status,
    result: PURCHASE_STATUS.CLOSED,
  },
  {
    url: `${DETAIL}?id=3001`,
    as: '06',
    tap: ['收藏'],
    look: (market) => [...favoriteDemands(market).get(106)!],
    result: ['3002', '3007', '3001'],
  },
]

/** The statuses of the demands in each tab. */
const TABS: Readonly<Record<string, readonly number[]>> = { ongoing: [1, 2, 3], done: [4], ended: [5, 6] }

type Demand = Market['demands'][number]
type Quote = Market['quotes'][number]

/** The favourite demands of each user, by `userId`. */
export const favoriteDemands = perMarket(() => new Map([[106, new Set(['3002', '3007'])]]))

export const routes = new Hono<Demo>()

/** The demands that are open for quotes and visible to the user, by default the newest first. */
routes.get('/app/trade/purchase/page', (c) => {
  const { market, session } = c.var
  const { keyword = '', categoryId = '', sort } = c.req.query()
  const open = demandsNow(market)
    .filter(takesQuotes)
    .filter((demand) => maySeeDemand(market, demand, session))
    .filter((demand) => String(demand.categoryId).startsWith(categoryId) && demand.varietyText.includes(keyword.trim()))
    .sort((a, b) => (sort === 'price' ? b.listPrice - a.listPrice : b.createTime.localeCompare(a.createTime)))
  return okPage<PublicDemand>(
    c,
    open.map((demand) => publicDemand(market, demand)),
  )
})

export function publicDemand(market: Market, demand: Demand): PublicDemand {
  const { id, categoryId, quantityMode, quantity, unit } = demand
  const buyer = companyOf(market, demand.tenantCode)
  return {
    id,
    variety: demand.varietyText,
    categoryName: market.varieties.find((variety) => isSameId(variety.categoryId, categoryId))?.name,
    freqText: labelOf(BUY_FREQUENCY_OPTIONS, demand.buyFrequency),
    quantityText: quantityMode === 2 ? '不限量' : `${quantity}${unit}`,
    unit,
    expectPrice: demand.listPrice,
    expectOrigin: demand.expectOriginText,
    deliveryTimeText: demand.deliveryTimeText,
    receiveAddress: demand.deliveryAddrText,
    remark: demand.remark || demand.specText,
    publisherName: buyer?.contactUserName,
    publisherCompany: buyer?.companyName,
    publisherCompanyShortName: buyer?.tenantName,
    publisherDealCount: market.orders.filter(({ buyerTenantCode }) => isSameId(buyerTenantCode, demand.tenantCode))
      .length,
    certType: '企业认证',
  }
}

/** The demands of all the user's companies, the newest first. */
routes.get('/app/trade/purchase/mine/page', (c) => {
  const { market } = c.var
  const session = signedIn(c)
  const { tab = '', keyword = '' } = c.req.query()
  const own = demandsNow(market)
    .filter((demand) => isOwn(demand, session) && demand.varietyText.includes(keyword))
    .filter(({ status }) => TABS[tab]?.includes(status) ?? true)
    .sort((a, b) => b.createTime.localeCompare(a.createTime))
  return okPage(
    c,
    own.map((demand) => ownRow(market, demand)),
  )
})

routes.get('/app/trade/purchase/count', (c) => {
  const { market } = c.var
  const session = signedIn(c)
  const own = demandsNow(market).filter((demand) => isOwn(demand, session))
  const count = (state: number) => own.filter(({ status }) => status === state).length
  return ok<PurchaseCounts>(c, {
    pendingAudit: count(PURCHASE_STATUS.PENDING),
    publicizing: count(PURCHASE_STATUS.OPEN),
    partiallyDealt: count(PURCHASE_STATUS.PARTLY_DEALT),
    quotes: own.flatMap((demand) => quotesOn(market, demand)).length,
  })
})

function ownRow(market: Market, demand: Demand) {
  const { unit, status, expectOriginText, deliveryAddrText } = demand
  const { categoryName, freqText, quantityText, expectPrice, publisherCompany } = publicDemand(market, demand)
  const received = quotesOn(market, demand)
  const selected = received.find(({ quoteStatus }) => quoteStatus === QUOTE_STATUS_CODE.SELECTED)
  const prices = received.flatMap((quote) => priceFor(demand, quote.unitPrice, quote) ?? [])
  return {
    ...demand,
    unitName: unit,
    categoryName,
    freqText,
    quantityText,
    expectPrice,
    expectOriginText,
    deliveryAddrText,
    publisherName: publisherCompany,
    quoteCount: received.length,
    lowestUnitPrice: prices.length ? Math.min(...prices) : undefined,
    selectedSupplierName: companyOf(market, selected?.sellerTenantCode)?.tenantName,
    dealPrice: selected && priceFor(demand, selected.unitPrice, selected),
    editable: EDITABLE_STATUSES.includes(status),
    closable: CLOSABLE_STATUSES.includes(status),
  }
}

type Unit = Pick<Quote, 'unit' | 'unitRatio'>

function kilogramsIn({ unit, unitRatio }: Unit): number | undefined {
  return UNIT_KG_RATIOS[unit] ?? unitRatio
}

/** Converts a price per `pricedUnit` into one per `unit`. Undefined if the weight of a unit is unknown. */
export function priceFor(unit: Unit, price: number, pricedUnit: Unit): number | undefined {
  if (unit.unit === pricedUnit.unit) return price
  const [kilograms, pricedKilograms] = [kilogramsIn(unit), kilogramsIn(pricedUnit)]
  return kilograms && pricedKilograms ? roundMoney((price * kilograms) / pricedKilograms) : undefined
}

// ---- a single demand

routes.get('/app/trade/purchase/detail', (c) => {
  const { market, session } = c.var
  const demand = demandsNow(market).find(({ id }) => isSameId(id, c.req.query('id')))
  const isSeen =
    demand && maySeeDemand(market, demand, session) && (demand.status >= PURCHASE_STATUS.OPEN || isOwn(demand, session))
  return ok(c, isSeen ? demandDetail(market, demand, session) : null)
})

function isOwn({ tenantCode }: Demand, session?: Session): boolean {
  return Boolean(session?.person.tenants.includes(tenantCode))
}

function demandDetail(market: Market, demand: Demand, session?: Session): DemandDetail {
  const { id, purchaseNo, unitId, remainingQuantity, quantityMode, quantity, specText, deliveryType, payTiming } =
    demand
  const published = demandsNow(market).filter(({ tenantCode }) => tenantCode === demand.tenantCode)
  // The latest quote of the current company. Another company of the same user may have a quote of its own.
  const myQuote = quotesOn(market, demand)
    .filter(({ sellerTenantCode }) => sellerTenantCode === session?.tenantCode)
    .at(-1)
  const isOpen = takesQuotes(demand)
  const mine = isOwn(demand, session)
  return {
    ...publicDemand(market, demand),
    purchaseNo,
    statusText: labelOf(PURCHASE_STATUS_OPTIONS, demand.status),
    unitId,
    quantityMode,
    quantity,
    remainingQuantity,
    spec: specText,
    deliveryType,
    payTiming,
    purpose: demand.purpose,
    remark: demand.remark,
    createTime: demand.createTime,
    validUntil: demand.validUntil ?? undefined,
    quoteDeadline: demand.completeTime ?? demand.validUntil ?? undefined,
    quoteCount: quotesOn(market, demand).length,
    publisherPublishCount: published.length,
    publisherDealtCount: published.filter(({ status }) => status === PURCHASE_STATUS.DEALT).length,
    mine,
    canQuote: isOpen && !mine,
    quoteClosedReason: isOpen ? undefined : '这条需求已停止报价',
    myQuote: myQuote && { ...myQuote, statusText: QUOTE_STATUS_TEXT[myQuote.quoteStatus] },
    myQuoteActive: Boolean(myQuote && myQuote.quoteStatus <= QUOTE_STATUS_CODE.SELECTED),
    favorited: isMarked(favoriteDemands(market), id, session),
  }
}

routes.post('/app/trade/purchase/close', (c) => {
  const { market } = c.var
  const demand = ownDemand(market, signedIn(c), c.req.query('id')) ?? refuse('采购需求不存在')
  if (!CLOSABLE_STATUSES.includes(demand.status)) refuse('这条需求已经结束')
  Object.assign(demand, { status: PURCHASE_STATUS.CLOSED, completeTime: timeText() })
  endOpenQuotes(market, demand, QUOTE_STATUS_CODE.CLOSED, '采购需求已关闭')
  return ok(c, true)
})
