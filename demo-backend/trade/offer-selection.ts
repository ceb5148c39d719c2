import { Hono } from 'hono'
import type { selectAuctionRecord } from '@/api/auctions'
import type { Id } from '@/core/format/id'
import { PURCHASE_STATUS } from '@/domain/purchase-const'
import { ORDER_SOURCE, QUOTE_STATUS_CODE } from '@/domain/trade-const'
import { UNIT_KG_RATIOS } from '@/domain/units'
import type { Tour, Write } from '../app'
import { timeText } from '../dates'
import { ok, refuse } from '../envelope'
import { isSameId, type Market } from '../market'
import { signedIn, type Demo, type Session } from '../session'
import { type DemoAuction, auctionsNow, setStatus, findAuction, ownAuction, notifyBidder } from './auctions'
import { auctionDeposits } from './bidding'
import { endOpenQuotes, ownDemand, takesQuotes } from './demand-publishing'
import { applyStep, makeOrder, settle } from './orders'
import { extras } from './quote-making'
import { handOverGoods } from './stock'

const QUOTES = '/pages-trade/quote/list'
const QUOTE = '/pages-trade/quote/detail'
const BIDS = '/pages-trade/auction/received'
const BID = '/pages-trade/auction/quote-detail'

export const TOUR: Tour[] = [
  { url: QUOTES, as: '02' },
  { url: `${QUOTES}?purchaseId=3001&mode=list`, as: '02' },
  { url: `${QUOTES}?purchaseId=3002`, as: '02', note: '不限量' },
  { url: `${QUOTES}?purchaseId=3003`, as: '02', note: '已成交' },
  { url: `${QUOTES}?purchaseId=3009`, as: '28', note: '已关闭' },
  { url: QUOTES, as: '12', note: '没有需求' },
  { url: `${QUOTE}?quoteId=3101`, as: '02' },
  { url: `${QUOTE}?quoteId=3102`, as: '02', note: '没有关联商品' },
  { url: `${QUOTE}?quoteId=3105`, as: '02', note: '已成交' },
  { url: `${QUOTE}?quoteId=3101`, as: '28', note: '无权查看' },
  { url: `${BIDS}?mode=auction`, as: '06' },
  { url: BIDS, as: '26', note: '待确认' },
  { url: `${BIDS}?bidId=3204&mode=auction`, as: '21', note: '已成交' },
  { url: BIDS, as: '12', note: '没有竞拍' },
  { url: `${BID}?bidId=3203&recordId=3307&mode=tender`, as: '26' },
  { url: `${BID}?bidId=3204&recordId=3308&mode=auction`, as: '21', note: '未中标' },
  { url: `${BID}?bidId=3203&recordId=3307`, note: '没有登录' },
]

const statesOn = (purchaseId: number) => (market: Market) =>
  market.quotes.filter((quote) => quote.purchaseId === purchaseId).map(({ quoteStatus }) => quoteStatus)

const newAmounts = ({ orders }: Market) => orders.filter(({ id }) => id > 100_000).map(({ amount }) => amount)

export const WRITES: Write[] = [
  {
    url: `${QUOTES}?purchaseId=3001`,
    as: '02',
    open: '选供应商',
    tap: ['丰屿湾琼亚南菜商行', '选定成交', '确定'],
    look: (market) => [statesOn(3001)(market), newAmounts(market)],
    result: [[3, 2], [8250]],
  },
  {
    url: `${QUOTES}?purchaseId=3001`,
    as: '02',
    tap: ['关闭需求', '确定'],
    look: statesOn(3001),
    result: [6, 6],
  },
  {
    url: `${QUOTE}?quoteId=3101`,
    as: '02',
    tap: ['选定成交', '确定'],
    look: (market) => [statesOn(3001)(market), newAmounts(market)],
    result: [[2, 3], [8550]],
  },
  {
    url: `${BIDS}?bidId=3203&mode=tender`,
    as: '26',
    tap: ['选报价商', '保定明珂果业有限公司', '选定成交', '确定成交'],
    look: newAmounts,
    result: [28_000],
  },
  {
    url: `${BIDS}?bidId=3203&mode=tender`,
    as: '26',
    tap: ['放弃成交', '确认放弃'],
    look: (market) => findAuction(market, 3203)?.statusKey,
    result: 'failed',
  },
  {
    url: `${BID}?bidId=3203&recordId=3307&mode=tender`,
    as: '26',
    tap: ['选定成交', '确定成交'],
    look: newAmounts,
    result: [27_400],
  },
]

export const routes = new Hono<Demo>()

// ---- quotes on a demand

routes.post('/app/trade/quote/read', (c) => {
  const { quote } = receivedQuote(c.var.market, signedIn(c), c.req.query('quoteId'))
  quote.isRead = 1
  return ok(c, null)
})

/** Accepts a quote. This ends the demand, unless it is for an unlimited quantity. */
routes.post('/app/trade/quote/select', async (c) => {
  const { market } = c.var
  const session = signedIn(c)
  const { quote, demand } = receivedQuote(market, session, (await c.req.json<{ quoteId: Id }>()).quoteId)
  if (!takesQuotes(demand)) refuse('这条需求已经结束')
  if (quote.quoteStatus !== QUOTE_STATUS_CODE.PENDING) refuse('这条报价不能选定')

  quote.orderId = orderFor(market, quote, demand, session).id
  quote.quoteStatus = QUOTE_STATUS_CODE.SELECTED
  if (demand.quantityMode === 2) demand.status = PURCHASE_STATUS.PARTLY_DEALT
  else {
    Object.assign(demand, { status: PURCHASE_STATUS.DEALT, remainingQuantity: 0, completeTime: timeText() })
    endOpenQuotes(market, demand, QUOTE_STATUS_CODE.NOT_SELECTED, '报价未中选')
  }
  return ok(c, null)
})

type Quote = Market['quotes'][number]
type Demand = Market['demands'][number]

function receivedQuote(market: Market, session: Session, quoteId: unknown) {
  const quote = market.quotes.find(({ id }) => isSameId(id, quoteId))
  const demand = ownDemand(market, session, quote?.purchaseId)
  return quote && demand ? { quote, demand } : refuse('报价不存在或无权查看')
}

function orderFor(market: Market, quote: Quote, demand: Demand, { person }: Session) {
  const { unit, unitRatio = UNIT_KG_RATIOS[unit] ?? demand.unitRatio ?? 1, freightAmount } = quote
  const freight = freightAmount ? [{ feeItemId: 'FREIGHT', feeName: '运费', amount: freightAmount }] : []
  const line = {
    productId: quote.productId ?? 0,
    categoryId: demand.categoryId,
    variety: demand.varietyText,
    grade: demand.grade,
    spec: demand.specText,
    unitId: quote.unitId,
    unit,
    unitRatio,
    unitPrice: quote.unitPrice,
    quantity: quote.quantity,
    amount: 0,
  }
  const deal = {
    sourceType: ORDER_SOURCE.QUOTE,
    sourceId: quote.id,
    sellerTenantCode: quote.sellerTenantCode,
    buyerTenantCode: demand.tenantCode,
    lines: [line],
    feeList: extras(market).get(quote.id)?.feeList ?? freight,
    payTiming: quote.payTiming,
    invoiceIncluded: quote.invoiceIncluded,
    deliveryAddr: demand.deliveryAddrText,
  }
  return makeOrder(market, deal, { side: 'buy', person })
}

// ---- bids on an auction

routes.post('/app/trade/auction/record/read', (c) => {
  const { market } = c.var
  const { person } = signedIn(c)
  const bid = auctionsNow(market)
    .filter(({ tenantCode }) => person.tenants.includes(tenantCode))
    .flatMap(({ bids }) => bids)
    .find(({ id }) => isSameId(id, c.req.query('recordId')))
  if (bid) bid.isRead = 1
  return ok(c, null)
})

function auctionToDecide(market: Market, session: Session, bidId: Id): DemoAuction {
  const auction = ownAuction(market, session, bidId) ?? refuse('竞价单不存在或无权查看')
  return ['running', 'confirm'].includes(auction.statusKey) ? auction : refuse('这场竞拍已经结束')
}

/** Ends an auction, and sends a message to all bidders who have not won. */
function endAuction(market: Market, auction: DemoAuction, statusKey: 'deal' | 'failed', winner?: string): void {
  setStatus(market, auction, statusKey)
  const bidders = new Set(auction.bids.map(({ tenantCode }) => tenantCode))
  for (const code of bidders) if (code !== winner) notifyBidder(market, auction, code, '竞拍已结束，你没有中标')
}

routes.post('/app/trade/auction/select', async (c) => {
  const { market } = c.var
  const session = signedIn(c)
  const { bidId, recordId, depositAction } = await c.req.json<Parameters<typeof selectAuctionRecord>[0]>()
  const auction = auctionToDecide(market, session, bidId)
  const bid =
    auction.bids.find(({ id, isRejected }) => isSameId(id, recordId) && !isRejected) ?? refuse('这条出价不能选')
  if (auction.depositRequired && !depositAction) refuse('请选择保证金的处置方式')

  const { id: winnerBidId, tenantCode, bidPrice } = bid
  const isTender = auction.bidMode === 2
  const by = { side: isTender ? 'buy' : 'sell', person: session.person } as const
  const { productId = 0, categoryId, productName, grade, specText, unitId, unit, unitRatio, quantity } = auction
  const line = { productId, categoryId, variety: productName, grade, spec: specText, unitId, unit, unitRatio, quantity }
  const deal = {
    sourceType: ORDER_SOURCE.AUCTION,
    sourceId: auction.id,
    sellerTenantCode: isTender ? tenantCode : auction.tenantCode,
    buyerTenantCode: isTender ? auction.tenantCode : tenantCode,
    lines: [{ ...line, unitPrice: bidPrice, amount: 0 }],
    payTiming: 2,
    deliveryAddr: auction.deliveryAddr,
  }
  const order = makeOrder(market, deal, by)
  handOverGoods(market, auction, order)
  applyStep(market, order, by, { moment: 'confirmTime' }, { status: 2 }) // a bid is binding, so nobody has to confirm
  // In a tender, the deposit was paid by the seller, so it is no payment for the goods.
  if (depositAction === 2 && !isTender) {
    const paid = auctionDeposits(market).find((one) => one.auction === auction && one.tenantCode === tenantCode)
    const amount = Math.min(paid?.amount ?? 0, order.amount)
    settle(market, order, by, 'ONLINE', { amount, title: '保证金冲抵货款' })
  }
  bid.isWinner = 1
  endAuction(market, auction, 'deal', tenantCode)
  Object.assign(auction, { winnerBidId, dealPrice: bidPrice, orderId: order.id })
  return ok(c, { orderId: order.id, orderNo: order.bizNo })
})

routes.post('/app/trade/auction/giveUp', async (c) => {
  const { market } = c.var
  const { bidId } = await c.req.json<{ bidId: Id }>()
  endAuction(market, auctionToDecide(market, signedIn(c), bidId), 'failed')
  return ok(c, null)
})
