import { Hono } from 'hono'
import type { AuctionDetail } from '@/api/auctions'
import type { Id } from '@/core/format/id'
import { parseTimeMs } from '@/core/format/server-clock'
import { publishTenants } from '../accounts/companies'
import type { Tour, Write } from '../app'
import { timeText } from '../dates'
import { ok, okPage, refuse } from '../envelope'
import { companyOf, perMarket, isSameId, type Market } from '../market'
import { type Demo, type Session, signedIn } from '../session'
import {
  auctionRow,
  auctionsNow,
  type DemoAuction,
  findAuction,
  leadingBidOf,
  OPEN_STATUSES,
  orderOf,
  notifyBidder,
} from './auctions'

const DETAIL = '/pages-trade/auction/detail'
const MINE = '/pages-trade/auction/mine'

export const TOUR: Tour[] = [
  { url: `${DETAIL}?id=3201`, note: '游客' },
  { url: `${DETAIL}?id=3201`, as: '02', note: '要缴保证金' },
  { url: `${DETAIL}?id=3201`, as: '26', note: '可以出价' },
  { url: `${DETAIL}?id=3201`, as: '28', note: '领先' },
  { url: `${DETAIL}?id=3201`, as: '06', note: '发起方' },
  { url: `${DETAIL}?id=3202`, as: '01', note: '还没开拍' },
  { url: `${DETAIL}?id=3203`, as: '26', note: '待确认' },
  { url: `${DETAIL}?id=3204`, as: '28', note: '已成交' },
  { url: `${DETAIL}?id=9`, note: '没有这场' },
  { url: MINE, as: '06' },
  { url: `${MINE}?tab=bidded`, as: '28' },
  { url: `${MINE}?tab=pending`, as: '03', note: '没有参与' },
]

export const WRITES: Write[] = [
  {
    url: `${DETAIL}?id=3201`,
    as: '26',
    tap: ['￥3.22', '出价'],
    look: ({ auctions }) => auctions[0]!.bids.slice(3).map(({ bidPrice }) => bidPrice),
    result: [3.22],
  },
  {
    url: `${DETAIL}?id=3201`,
    as: '02',
    tap: ['缴纳保证金', '确认支付'],
    look: (market) => [...participants(market).paid.keys()].filter((key) => key === '3201 100201'),
    result: ['3201 100201'],
  },
  {
    url: `${DETAIL}?id=3202`,
    as: '01',
    tap: ['报名参拍'],
    look: (market) => [...participants(market).signedUp],
    result: ['3202 100101'],
  },
]

export const routes = new Hono<Demo>()

routes.get('/app/trade/auction/detail', (c) => {
  const { market, session } = c.var
  const auction = findAuction(market, c.req.query('id'))
  if (!auction) return ok(c, null)
  const company = companyOf(market, auction.tenantCode)
  const isParty = session && orderOf(market, auction, session)
  return ok<AuctionDetail & { serverTime: number }>(c, {
    ...auctionRow(market, auction, c.req.url, session),
    ...standingOf(market, auction, session, c.req.query('tenantCode')),
    ...delayTerms(market, auction),
    title: auction.productName,
    variety: market.varieties.find(({ categoryId }) => categoryId === auction.categoryId)?.name,
    requirement: auction.remark,
    deliveryAddr: auction.deliveryAddr,
    deliveryTime: auction.deliveryTime,
    starterName: company?.companyName,
    starterCertType: company?.licenseNumber && '企业认证',
    validUntil: auction.endTime,
    endTime: undefined,
    bidRound: auction.bids.length,
    forbidLeaderRebid: auction.forbidLeaderRebid,
    orderId: isParty ? auction.orderId : undefined,
    serverTime: Date.now(),
  })
})

/**
 * The auctions in which the user's companies take part. `tab` limits them: 'pending' to unfinished ones without a bid
 * of theirs, 'bidded' to unfinished ones with a bid, and 'done' to finished ones.
 */
function joinedAuctions(market: Market, { person }: Session, tab = '') {
  const { signedUp, paid } = participants(market)
  return auctionsNow(market)
    .map((auction) => ({
      auction,
      isOver: !['pending', 'running', 'confirm'].includes(auction.statusKey),
      hasBid: auction.bids.some(({ tenantCode }) => person.tenants.includes(tenantCode)),
      hasJoined: person.tenants.some((code) => [signedUp, paid].some((keys) => keys.has(`${auction.id} ${code}`))),
    }))
    .filter(({ isOver, hasBid, hasJoined }) => {
      if (tab === 'pending') return hasJoined && !hasBid && !isOver
      if (tab === 'bidded') return hasBid && !isOver
      return (hasBid || hasJoined) && (tab !== 'done' || isOver)
    })
    .map(({ auction }) => auction)
    .reverse()
}

routes.get('/app/trade/auction/mine/page', (c) => {
  const { market } = c.var
  const session = signedIn(c)
  return okPage(
    c,
    joinedAuctions(market, session, c.req.query('tab')).map((auction) =>
      auctionRow(market, auction, c.req.url, session),
    ),
  )
})

routes.get('/app/trade/auction/mine/summary', (c) => {
  const count = (tab: string) => joinedAuctions(c.var.market, signedIn(c), tab).length
  return ok(c, { pendingCount: count('pending'), biddedCount: count('bidded') })
})

// ---- taking part

interface Deposit {
  /** The amount that was paid. The `depositAmount` of the auction may have changed since. */
  amount: number
  createTime: string
}

/**
 * The companies that have signed up, and those that have paid a deposit. Keys are the id of the auction and the code of
 * the company: "3201 100201".
 */
const participants = perMarket(({ auctions }) => ({
  signedUp: new Set<string>(),
  paid: new Map<string, Deposit>(
    auctions.flatMap(({ id, depositRequired, depositAmount: amount, bids }) =>
      depositRequired
        ? bids.map(({ tenantCode, createTime }) => [`${id} ${tenantCode}`, { amount, createTime }] as const).reverse()
        : [],
    ),
  ),
}))

export function auctionDeposits(market: Market) {
  return [...participants(market).paid].map(([key, deposit]) => {
    const [id, tenantCode = ''] = key.split(' ')
    return { auction: findAuction(market, id)!, tenantCode, ...deposit }
  })
}

/** Whether the market still holds the deposits of an auction. It does until the auction is decided or cancelled. */
export function holdsDeposits({ statusKey }: DemoAuction): boolean {
  return OPEN_STATUSES.includes(statusKey) || statusKey === 'confirm'
}

/**
 * What a company has done in an auction, and what it can do there now. `blockReason` says why it can't bid. It is '' if
 * it can, or if only the deposit is missing.
 */
function standingOf(market: Market, auction: DemoAuction, session?: Session, tenantCode = session?.tenantCode ?? '') {
  const { statusKey, bidMode, bids, depositRequired, forbidLeaderRebid } = auction
  const key = `${auction.id} ${tenantCode}`
  const isOpen = OPEN_STATUSES.includes(statusKey)
  const leads = leadingBidOf(auction)?.tenantCode === tenantCode
  const isPaid = participants(market).paid.has(key)
  const signedUp = participants(market).signedUp.has(key) || bids.some((bid) => bid.tenantCode === tenantCode)

  const exclusion = whyExcluded()
  const mayJoin = isOpen && !exclusion
  const depositPayable = mayJoin && depositRequired === 1 && !isPaid
  const blockReason = exclusion || whyNotNow()
  return {
    starter: isSameId(auction.tenantCode, tenantCode),
    signupAllowed: mayJoin && !signedUp,
    signedUp,
    depositPayable,
    depositPaid: isPaid,
    depositStatusText: isPaid ? depositText() : undefined,
    biddable: !blockReason && !depositPayable,
    blockReason,
    quickPrices: blockReason ? [] : quickPrices(auction),
    minNextPriceHint: isOpen ? nextPriceHint(auction) : undefined,
  }

  function depositText() {
    if (holdsDeposits(auction)) return '保证金已缴纳'
    const hasWon = bids.some((bid) => bid.isWinner && bid.tenantCode === tenantCode)
    return hasWon ? '保证金已按约定处理' : '保证金已退还'
  }

  function whyExcluded() {
    if (!session) return '登录后即可参与竞拍'
    if (session.person.tenants.includes(auction.tenantCode)) return '不能给自己发起的竞拍出价'
    const companies = publishTenants(market, session, bidMode === 2 ? 'supply' : 'purchase')
    if (companies.some((company) => isSameId(company.tenantCode, tenantCode))) return ''
    return bidMode === 2 ? '办理卖家入驻后才能出价' : '办理买家入驻后才能出价'
  }

  function whyNotNow() {
    if (statusKey !== 'running') return isOpen ? '还没有开拍' : '竞价已经结束'
    return leads && forbidLeaderRebid === 1 ? '你的出价正领先，有人超过后才能再出' : ''
  }
}

const toCents = (price: number) => Math.round(price * 100)

/** The lowest price that the next bid may offer, in cents. In a tender, the highest one. */
function nextPrice(auction: DemoAuction): number {
  const best = leadingBidOf(auction)
  return best ? toCents(best.bidPrice) + stepOf(auction) : toCents(auction.startPrice)
}

/** The step between two bids, in cents. Negative in a tender, where prices go down. */
function stepOf({ bidMode, stepPrice }: DemoAuction): number {
  return toCents(stepPrice) * (bidMode === 2 ? -1 : 1)
}

function quickPrices(auction: DemoAuction) {
  return [0, 1, 4]
    .map((steps) => (nextPrice(auction) + steps * stepOf(auction)) / 100)
    .filter((price) => price > 0)
    .map((price) => ({ label: `￥${price.toFixed(2)}`, price }))
}

function nextPriceHint(auction: DemoAuction): string {
  return `下一口${auction.bidMode === 2 ? '至多' : '至少'} ￥${(nextPrice(auction) / 100).toFixed(2)}/${auction.unit}`
}

function checkPrice(auction: DemoAuction, price: number): void {
  const [cents, step] = [toCents(price), stepOf(auction)]
  if (!(cents > 0)) refuse('请填写出价')
  if ((cents - nextPrice(auction)) * step < 0) refuse(`${nextPriceHint(auction)}，请重新出价`)
  if (price === auction.ceilPrice) return // this price ends the auction, so it needn't be a whole number of steps
  if (price * 100 - cents > 1e-6 || (cents - toCents(auction.startPrice)) % step) {
    refuse(`出价必须按 ￥${auction.stepPrice.toFixed(2)} 的整数倍${step > 0 ? '加价' : '减价'}`)
  }
}

/** Finds an auction, and what one of the user's companies can do in it: see `standingOf`. Refuses other companies. */
function auctionToJoin(market: Market, session: Session, id: Id | undefined, tenantCode = session.tenantCode) {
  const auction = findAuction(market, id) ?? refuse('竞拍不存在或已下架')
  if (tenantCode && !session.person.tenants.includes(tenantCode)) refuse('你不能以这家企业参与竞拍', 403)
  return {
    auction,
    key: `${auction.id} ${tenantCode}`,
    tenantCode,
    standing: standingOf(market, auction, session, tenantCode),
  }
}

routes.post('/app/trade/auction/signup', (c) => {
  const { market } = c.var
  const { bidId, cancel, tenantCode } = c.req.query()
  const { auction, key, standing, ...by } = auctionToJoin(market, signedIn(c), bidId, tenantCode)
  const { signedUp } = participants(market)
  if (cancel !== 'true') {
    if (!standing.signupAllowed && !standing.signedUp) refuse(standing.blockReason)
    signedUp.add(key)
  } else {
    if (auction.bids.some((bid) => bid.tenantCode === by.tenantCode)) refuse('已经出过价，不能取消报名')
    signedUp.delete(key)
  }
  return ok(c, null)
})

routes.post('/app/trade/auction/deposit/pay', async (c) => {
  const { market } = c.var
  const { tenantCode } = await c.req.json<{ tenantCode?: string }>()
  const { auction, key, standing } = auctionToJoin(market, signedIn(c), c.req.query('bidId'), tenantCode)
  if (!standing.depositPayable)
    refuse(standing.depositPaid ? '保证金已经缴纳' : standing.blockReason || '这场竞拍不收保证金')
  participants(market).paid.set(key, { amount: auction.depositAmount, createTime: timeText() })
  return ok(c, null)
})

routes.post('/app/trade/auction/offer', async (c) => {
  const { market } = c.var
  const body = await c.req.json<{ bidId: Id; bidPrice: number; bidderTenantCode?: string }>()
  const { auction, tenantCode, standing } = auctionToJoin(market, signedIn(c), body.bidId, body.bidderTenantCode)
  if (!standing.biddable) refuse(standing.blockReason || '请先缴纳保证金')
  checkPrice(auction, body.bidPrice)

  const outbid = leadingBidOf(auction)
  if (outbid) outbid.isLeading = undefined
  const newEndTime = delayedEnd(market, auction)
  auction.bids.push({
    id: market.nextId(),
    tenantCode,
    bidPrice: body.bidPrice,
    createTime: timeText(),
    isLeading: 1,
    triggeredDelay: newEndTime ? 1 : undefined,
    newEndTime,
  })
  if (newEndTime) extendAuction(market, auction, newEndTime)
  if (auction.ceilPrice && body.bidPrice >= auction.ceilPrice) auction.endTime = timeText()
  if (outbid && outbid.tenantCode !== tenantCode) notifyBidder(market, auction, outbid.tenantCode, '你的出价已被超过')
  return ok(c, null)
})

// ---- late bids extend an auction

/** The original end of auctions that late bids have extended, by id, in milliseconds. */
const originalEnds = perMarket(() => new Map<number, number>())

/** The new end of the auction if somebody bids now. Undefined if a bid does not extend it. */
function delayedEnd(market: Market, auction: DemoAuction): string | undefined {
  const { id, statusKey, endTime, extendRule, delayThresholdSec = 0, delayDurationSec = 0, maxDelaySec } = auction
  const [now, end] = [Date.now(), parseTimeMs(endTime)]
  if (statusKey !== 'running' || !extendRule || end - now > delayThresholdSec * 1000) return undefined
  const originalEnd = originalEnds(market).get(id) ?? end
  const latest = maxDelaySec ? originalEnd + maxDelaySec * 1000 : Infinity
  const moved = timeText(new Date(Math.min(now + delayDurationSec * 1000, latest)))
  return moved > endTime ? moved : undefined
}

function extendAuction(market: Market, auction: DemoAuction, newEndTime: string): void {
  const ends = originalEnds(market)
  if (!ends.has(auction.id)) ends.set(auction.id, parseTimeMs(auction.endTime))
  auction.endTime = newEndTime
}

function delayTerms(market: Market, auction: DemoAuction) {
  const { extendRule, delayThresholdSec, delayDurationSec, maxDelaySec } = auction
  return {
    willDelayIfOffer: Boolean(delayedEnd(market, auction)),
    delayHint: extendRule ? `最后 ${Math.ceil(Number(delayThresholdSec) / 60)} 分钟内出价将顺延` : undefined,
    delayThresholdSec,
    delayDurationSec,
    maxDelaySec,
  }
}
