import { expect, it, vi } from 'vitest'
import * as auctions from '@/api/auctions'
import { listDeposits } from '@/api/finance-support'
import { fetchMessagePage } from '@/api/messages'
import { parseTimeMs } from '@/core/format/server-clock'
import { createErrand } from '@/core/request/errand'
import { connectDemo } from '../../tests/demo'
import { timeText } from '../dates'

vi.mock('@/platform/messages')

const inSeconds = (seconds: number) => timeText(new Date(Date.now() + seconds * 1000))
const detail = (id = 3201) => auctions.getAuctionDetail(id)

it('takes a bid only after the deposit, in whole steps, and not from the leading bidder', async () => {
  const { market, signIn } = connectDemo('02')
  const bid = (price: number) => auctions.offerAuctionBid(3201, price, '', createErrand())
  expect(await detail()).toMatchObject({
    depositPayable: true,
    biddable: false,
    minNextPriceHint: '下一口至少 ￥3.22/斤',
  })
  await expect(bid(3.22)).rejects.toMatchObject({ msg: '请先缴纳保证金' })
  await auctions.payAuctionDeposit(3201, '100201', createErrand())

  await expect(bid(3.2)).rejects.toMatchObject({ msg: /至少 ￥3.22/ })
  await expect(bid(3.23)).rejects.toMatchObject({ msg: /￥0.02 的整数倍/ })
  await bid(3.22)
  expect(await detail()).toMatchObject({ currentPrice: 3.22, myIsLeading: true, biddable: false, quickPrices: [] })
  await expect(bid(3.26)).rejects.toMatchObject({ msg: /正领先/ })

  signIn('28')
  expect((await fetchMessagePage({ page: 1, pageSize: 1 })).rows[0]?.title).toBe('你的出价已被超过')
  expect(await detail()).toMatchObject({
    biddable: true,
    quickPrices: [{ price: 3.24 }, { price: 3.26 }, { price: 3.32 }],
  })
  await bid(3.8) // the ceiling price, which ends the auction at once
  expect(await detail()).toMatchObject({ statusKey: 'confirm', biddable: false, depositStatusText: '保证金已缴纳' })

  signIn('06')
  await expect(bid(3.9)).rejects.toMatchObject({ msg: '不能给自己发起的竞拍出价' })
  const { id: recordId } = (await auctions.listAuctionRecords(3201)).at(-1)!
  await auctions.selectAuctionRecord({ bidId: 3201, recordId, depositAction: 1 }, createErrand())
  // The order takes nothing more from the stock, because the auction had reserved the goods.
  expect(market.listings.find(({ id }) => id === 2015)?.remainingQuantity).toBe(24_000)
  signIn('02')
  expect(await detail()).toMatchObject({ statusKey: 'deal', depositStatusText: '保证金已退还' })
})

it('counts the paid deposit towards the order, and notifies the winner and the other bidders', async () => {
  const { market, signIn } = connectDemo('02')
  const latestNews = async () => (await fetchMessagePage({ page: 1, pageSize: 3 })).rows.map(({ title }) => title)
  await auctions.payAuctionDeposit(3201, '100201', createErrand())
  market.auctions[0]!.depositAmount = 8000
  await auctions.offerAuctionBid(3201, 3.22, '', createErrand())

  signIn('06')
  const { id: recordId } = (await auctions.listAuctionRecords(3201)).at(-1)!
  await auctions.selectAuctionRecord({ bidId: 3201, recordId, depositAction: 2 }, createErrand())
  expect(market.orders.at(-1)).toMatchObject({ paidAmount: 2000 })

  signIn('02')
  expect(await listDeposits()).toContainEqual(expect.objectContaining({ buyerGoodsAmount: 2000 }))
  expect(await latestNews()).toEqual(['【订单】卖家已登记收款', '【订单】卖家已接单', '【订单】竞拍已成交'])
  signIn('26')
  expect(await latestNews()).toContain('竞拍已结束，你没有中标')
})

it("does not count a supplier's deposit as a payment of the buyer", async () => {
  const { market, signIn } = connectDemo('26')
  Object.assign(market.auctions[2]!, { depositRequired: 1, depositAmount: 500 })
  await auctions.selectAuctionRecord({ bidId: 3203, recordId: 3307, depositAction: 2 }, createErrand())
  expect(market.orders.at(-1)).toMatchObject({ amount: 27_400, paidAmount: 0 })

  signIn('24')
  expect(await listDeposits()).toContainEqual(expect.objectContaining({ sellerDeliveryAmount: 500 }))
})

it.each([
  { maxDelaySec: 0, delay: 60 },
  { maxDelaySec: 40, delay: 40 },
])('extends the auction by $delay s after a late bid', async ({ maxDelaySec, delay }) => {
  const { market, signIn } = connectDemo('26')
  const [auction] = market.auctions
  Object.assign(auction!, { endTime: inSeconds(60), maxDelaySec })
  const end = parseTimeMs(auction!.endTime)
  expect(await detail()).toMatchObject({ willDelayIfOffer: true })
  await auctions.offerAuctionBid(3201, 3.22, '', createErrand())
  const after = await detail()
  expect((parseTimeMs(after?.validUntil) - end) / 1000).toBeCloseTo(delay, -1)
  expect(after?.willDelayIfOffer).toBe(false)

  signIn('06')
  const bids = await auctions.listAuctionRecords(3201)
  expect(bids.at(-1)).toMatchObject({ triggeredDelay: 1, newEndTime: after?.validUntil })
})

it('lists the auctions in which the user takes part, by tab', async () => {
  const { signIn } = connectDemo('01')
  const tab = async (tab: string) =>
    (await auctions.fetchJoinedAuctions({ tab, page: 1, pageSize: 10 })).rows.map(({ id }) => id)
  await auctions.signUpForAuction(3202, true, '100102', createErrand())
  expect([await tab('pending'), await tab('bidded'), await tab('')]).toEqual([[3202], [], [3202]])
  expect(await auctions.getMyAuctionSummary()).toEqual({ pendingCount: 1, biddedCount: 0 })
  await auctions.signUpForAuction(3202, false, '100102', createErrand())
  expect(await tab('')).toEqual([])

  signIn('28')
  expect([await tab('bidded'), await tab('done')]).toEqual([[3201], [3204]])
})
