import { Hono } from 'hono'
import type { Auction, AuctionMode, AuctionRecord as BidRecord } from '@/api/auctions'
import { parseTimeMs } from '@/core/format/server-clock'
import { multiplyPrice } from '@/domain/money'
import { ORDER_STATUS_TEXT } from '@/domain/trade-const'
import type { Tour } from '../app'
import { fullAddress, ok, okPage, refuse } from '../envelope'
import { companyOf, isSameId, type Market } from '../market'
import { staffOf, notify } from '../messages/news'
import { type Demo, type Session, signedIn } from '../session'
import { varietyPicture } from './listings'
import { returnGoods, holdsGoods } from './stock'

export type DemoAuction = Omit<Market['auctions'][number], 'bids'> & { bids: Bid[] }

/** A bid on an auction. Its flags, such as `isLeading`, are 1 or missing. */
interface Bid extends Pick<
  BidRecord,
  'remark' | 'isLeading' | 'isWinner' | 'isRejected' | 'isRead' | 'triggeredDelay' | 'newEndTime'
> {
  id: number
  tenantCode: string
  bidPrice: number
  createTime: string
}

const STARTED = '/pages-trade/auction/started'

export const TOUR: Tour[] = [
  { url: STARTED, as: '27', note: '被驳回' },
  { url: `${STARTED}?mode=tender`, as: '26', note: '待确认' },
  { url: STARTED, as: '03', note: '没有发起' },
]

export const STATUS: Readonly<Record<string, { bidStatus: number; statusText: string; statusTextFull: string }>> = {
  pending: { bidStatus: 1, statusText: '即将开始', statusTextFull: '待开拍' },
  running: { bidStatus: 2, statusText: '竞价中', statusTextFull: '竞价中' },
  confirm: { bidStatus: 3, statusText: '待确认', statusTextFull: '已截止，待确认' },
  deal: { bidStatus: 4, statusText: '已成交', statusTextFull: '已成交' },
  failed: { bidStatus: 5, statusText: '流拍', statusTextFull: '已流拍' },
  cancelled: { bidStatus: 6, statusText: '已作废', statusTextFull: '已作废' },
}

const BID_MODES: Readonly<Record<AuctionMode, number>> = { auction: 1, tender: 2 }
export const OPEN_STATUSES = ['pending', 'running']

export const routes = new Hono<Demo>()

routes.get('/app/trade/auction/page', (c) => {
  const { market, session } = c.var
  const { keyword = '', status, bidMode, categoryId = '', sort } = c.req.query()
  const rows = auctionsNow(market)
    .filter(
      (auction) =>
        OPEN_STATUSES.includes(auction.statusKey) &&
        (!status || auction.statusKey === status) &&
        (!bidMode || auction.bidMode === BID_MODES[bidMode as AuctionMode]) &&
        String(auction.categoryId).startsWith(categoryId) &&
        `${auction.bidNo} ${auction.productName}`.includes(keyword),
    )
    .sort((a, b) => (sort === 'price' ? a.startPrice - b.startPrice : a.endTime.localeCompare(b.endTime)))
    .map((auction) => auctionRow(market, auction, c.req.url, session))
  return okPage(c, rows, { serverTime: Date.now() })
})

const STARTED_TABS: Readonly<Record<string, readonly string[]>> = {
  ongoing: [...OPEN_STATUSES, 'confirm'],
  awaitQuote: ['running', 'confirm'],
  done: ['deal'],
  ended: ['failed', 'cancelled'],
}

/** The auctions and tenders that the user's companies have started, or only those of one `mode`. */
function startedBy(market: Market, { person }: Session, mode = '') {
  const bidMode = BID_MODES[mode as AuctionMode]
  return auctionsNow(market).filter(
    (auction) => person.tenants.includes(auction.tenantCode) && (!bidMode || auction.bidMode === bidMode),
  )
}

routes.get('/app/trade/auction/starter/page', (c) => {
  const { market } = c.var
  const session = signedIn(c)
  const { tab = '', mode, keyword = '' } = c.req.query()
  const rows = startedBy(market, session, mode)
    .filter(({ statusKey }) => STARTED_TABS[tab]?.includes(statusKey) ?? true)
    .filter(({ bidNo, productName }) => `${bidNo} ${productName}`.includes(keyword))
    .sort((a, b) => b.id - a.id)
    .map((auction) => auctionRow(market, auction, c.req.url, session))
  return okPage(c, rows, { serverTime: Date.now() })
})

routes.get('/app/trade/auction/starter/count', (c) => {
  const own = startedBy(c.var.market, signedIn(c), c.req.query('mode'))
  const count = (state: string) => own.filter(({ statusKey }) => statusKey === state).length
  return ok(c, {
    draft: 0,
    pending: count('pending'),
    running: count('running'),
    receivedQuotes: own.flatMap(({ bids }) => bids).length,
  })
})

/** All bids on an auction. Only users of the company that has started it can see them. */
routes.get('/app/trade/auction/records', (c) => {
  const { market } = c.var
  const auction = ownAuction(market, signedIn(c), c.req.query('bidId')) ?? refuse('仅发起方可查看出价记录')
  return ok(
    c,
    auction.bids.map((bid, index): BidRecord => {
      const bidder = companyOf(market, bid.tenantCode)
      return {
        ...bid,
        seqNo: index + 1,
        bidQty: auction.quantity,
        bidAmount: multiplyPrice(bid.bidPrice, auction.quantity),
        bidderCompany: bidder?.companyName,
        bidderCertified: Boolean(bidder?.licenseNumber),
        bidderDealCount: market.orders.filter(({ buyerTenantCode, sellerTenantCode }) =>
          [buyerTenantCode, sellerTenantCode].includes(bid.tenantCode),
        ).length,
        bidderLevel: bidder?.creditLevel,
        bidderLogo: bidder?.store?.logo && fullAddress(c.req.url, bidder.store.logo),
        bidderMainBusiness: bidder?.store?.categoryName,
        bidderPhone: bidder?.contactPhone,
        bidderLinkman: bidder?.contactUserName,
        bidderStoreId: bidder?.store?.storeId,
      }
    }),
  )
})

/** An auction in its current state. */
export function findAuction(market: Market, id: unknown): DemoAuction | undefined {
  return auctionsNow(market).find((auction) => isSameId(auction.id, id))
}

/** Like `findAuction`, but only for auctions that the user's companies have started. */
export function ownAuction(market: Market, { person }: Session, id: unknown): DemoAuction | undefined {
  const auction = findAuction(market, id)
  return auction && person.tenants.includes(auction.tenantCode) ? auction : undefined
}

/** All auctions in their current state. First starts and ends those whose time has come. */
export function auctionsNow(market: Market): DemoAuction[] {
  const auctions: DemoAuction[] = market.auctions
  for (const auction of auctions) {
    if (auction.statusKey === 'pending' && parseTimeMs(auction.startTime) <= Date.now())
      setStatus(market, auction, 'running')
    if (auction.statusKey === 'running' && parseTimeMs(auction.endTime) <= Date.now()) {
      setStatus(market, auction, auction.bids.length ? 'confirm' : 'failed')
    }
  }
  return auctions
}

export function setStatus(market: Market, auction: DemoAuction, statusKey: string) {
  Object.assign(auction, { statusKey, bidStatus: STATUS[statusKey]?.bidStatus })
  if (!holdsGoods(auction)) returnGoods(market, auction)
}

export function notifyBidder(market: Market, auction: DemoAuction, tenantCode: string, title: string): void {
  const content = `竞拍编号：${auction.bidNo}\n品种：${auction.productName}`
  notify(market, { to: staffOf(market, tenantCode), title, content, sourceModule: 'buy' })
}

/** An auction as everybody sees it, with the bids of the user's own companies. */
export function auctionRow(market: Market, auction: DemoAuction, url: string, session?: Session): Auction {
  const { bids, statusKey, endTime, unit, quantity } = auction
  const best = leadingBidOf(auction)
  const isOwn = (code: string) => Boolean(session?.person.tenants.includes(code))
  const own = bids.filter(({ tenantCode }) => isOwn(tenantCode))
  const winner = bids.find(({ isWinner }) => isWinner)
  const order = session && orderOf(market, auction, session)
  return {
    id: auction.id,
    bidNo: auction.bidNo,
    bidMode: auction.bidMode,
    statusKey,
    ...STATUS[statusKey],
    auditStatus: auction.auditStatus,
    auditRemark: auction.auditRemark,
    startTime: auction.startTime,
    endTime,
    remainSeconds: statusKey === 'running' ? Math.floor((parseTimeMs(endTime) - Date.now()) / 1000) : 0,
    variety: auction.productName,
    productName: auction.productName,
    cover: varietyPicture(market, auction.categoryId, url),
    grade: auction.grade,
    origin: auction.originText,
    spec: auction.specText,
    quantityText: `${quantity}${unit}`,
    unit,
    currentPrice: best?.bidPrice,
    startPrice: auction.startPrice,
    stepPrice: auction.stepPrice,
    dealPrice: auction.dealPrice,
    bidCount: bids.length,
    bidderCount: new Set(bids.map(({ tenantCode }) => tenantCode)).size,
    depositRequired: auction.depositRequired,
    depositAmount: auction.depositAmount,
    winnerBidId: auction.winnerBidId,
    winnerName: winner && companyOf(market, winner.tenantCode)?.companyName,
    orderNo: order?.bizNo,
    orderStatusText: order && ORDER_STATUS_TEXT[order.status],
    mine: isOwn(auction.tenantCode),
    myBidPrice: own.at(-1)?.bidPrice,
    myBidCount: own.length,
    myIsLeading: own.some((bid) => bid === best),
    myIsWinner: own.some((bid) => bid === winner),
  }
}

export function leadingBidOf({ bids }: DemoAuction) {
  return bids.find(({ isLeading }) => isLeading)
}

/** The order that the auction has led to. Undefined for users who have neither bought nor sold the goods. */
export function orderOf({ orders }: Market, { orderId }: DemoAuction, { person }: Session) {
  return orders.find(
    ({ id, buyerTenantCode, sellerTenantCode }) =>
      id === orderId && person.tenants.some((code) => [buyerTenantCode, sellerTenantCode].includes(code)),
  )
}
