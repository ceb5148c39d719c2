import { Hono } from 'hono'
import type { Auction, AuctionRecord as BidRecord } from '@/api/auctions'
import { parseTimeMs } from '@/core/server-clock'
import { ok, okPage, refuse } from '../envelope'
import { companyOf, type Market, same } from '../market'
import { type Demo, type Session, signedIn } from '../session'
import { varietyPicture } from './listings'

type AuctionRecord = Market['auctions'][number]

const STATUS: Readonly<Record<string, { bidStatus: number; statusText: string }>> = {
  pending: { bidStatus: 1, statusText: '即将开始' },
  running: { bidStatus: 2, statusText: '竞价中' },
  confirm: { bidStatus: 3, statusText: '待确认' },
  deal: { bidStatus: 4, statusText: '已成交' },
  failed: { bidStatus: 5, statusText: '流拍' },
  cancelled: { bidStatus: 6, statusText: '已作废' },
}

export const routes = new Hono<Demo>()

routes.get('/app/trade/auction/page', async (c) => {
  const { market, session } = c.var
  const { keyword = '', status, bidMode, categoryId = '', sort } = c.req.query()
  const rows = auctionsNow(market)
    .filter(
      (auction) =>
        ['running', 'pending'].includes(auction.statusKey) &&
        (!status || auction.statusKey === status) &&
        (!bidMode || auction.bidMode === (bidMode === 'tender' ? 2 : 1)) &&
        String(auction.categoryId).startsWith(categoryId) &&
        `${auction.bidNo} ${auction.productName}`.includes(keyword),
    )
    .sort((a, b) => (sort === 'price' ? a.startPrice - b.startPrice : a.endTime.localeCompare(b.endTime)))
  const page = await okPage(
    c,
    rows.map((auction) => auctionRow(market, auction, c.req.url, session)),
  ).json()
  return ok(c, { ...page.data, serverTime: Date.now() })
})

routes.get('/app/trade/auction/mine/summary', (c) => {
  const { tenantCode } = signedIn(c)
  const open = auctionsNow(c.var.market).filter(({ statusKey }) => ['running', 'pending'].includes(statusKey))
  const bidded = open.filter(({ bids }) => bids.some((bid) => bid.tenantCode === tenantCode))
  return ok(c, { pendingCount: 0, biddedCount: bidded.length })
})

routes.get('/app/trade/auction/detail', (c) => {
  const { market, session } = c.var
  const auction = auctionsNow(market).find(({ id }) => same(id, c.req.query('id'))) ?? refuse('竞拍不存在或已下架')
  return ok(c, { ...auctionRow(market, auction, c.req.url, session), serverTime: Date.now() })
})

/** The bids, for the side that has started it. */
routes.get('/app/trade/auction/records', (c) => {
  const { market } = c.var
  const { person } = signedIn(c)
  const auction = auctionsNow(market).find(({ id }) => same(id, c.req.query('bidId')))
  if (!auction || !person.tenants.includes(auction.tenantCode)) return refuse('仅发起方可查看出价记录')
  const records = auction.bids.map((bid, index): BidRecord => {
    return { ...bid, seqNo: index + 1, bidderCompany: companyOf(market, bid.tenantCode)?.companyName }
  })
  return ok(c, records)
})

/** They begin and end by the clock. */
export function auctionsNow({ auctions }: Market): AuctionRecord[] {
  for (const auction of auctions) {
    if (auction.statusKey === 'pending' && parseTimeMs(auction.startTime) <= Date.now()) enter(auction, 'running')
    if (auction.statusKey === 'running' && parseTimeMs(auction.endTime) <= Date.now()) {
      enter(auction, auction.bids.length ? 'confirm' : 'failed')
    }
  }
  return auctions
}

function enter(auction: AuctionRecord, statusKey: string) {
  Object.assign(auction, { statusKey, bidStatus: STATUS[statusKey]?.bidStatus })
}

/** As the company sees it that the user acts for. */
function auctionRow(market: Market, auction: AuctionRecord, url: string, session?: Session): Auction {
  const { statusKey, bids, endTime, unit, quantity } = auction
  const best = bids.at(-1)
  const own = bids.filter(({ tenantCode }) => same(tenantCode, session?.tenantCode))
  return {
    ...auction,
    statusText: STATUS[statusKey]?.statusText,
    remainSeconds: statusKey === 'running' ? Math.round((parseTimeMs(endTime) - Date.now()) / 1000) : 0,
    variety: auction.productName,
    cover: varietyPicture(market, auction.categoryId, url),
    origin: auction.originText,
    spec: auction.specText,
    quantityText: `${quantity}${unit}`,
    currentPrice: best?.bidPrice,
    bidRound: bids.length,
    bidderCount: new Set(bids.map(({ tenantCode }) => tenantCode)).size,
    mine: same(auction.tenantCode, session?.tenantCode),
    myBidPrice: own.at(-1)?.bidPrice,
    myBidCount: own.length,
    myIsLeading: Boolean(own.length) && own.at(-1) === best,
  }
}
