import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { currentPagePath } from '@/core/page/top-page'
import { relaunch } from '@/platform/pages'
import { findAuction } from '../../../demo-backend/trade/auctions'
import { startApp } from '../../../tests/app'
import { answering, connectDemo, offline } from '../../../tests/demo'
import { button, expectText, tap } from '../../../tests/screen'
import BidPage from './quote-detail.page.vue'
import BidsPage from './received.page.vue'

const { user, signIn } = startApp({
  'pages-trade/auction/received': BidsPage,
  'pages-trade/auction/quote-detail': BidPage,
})

let demo: ReturnType<typeof connectDemo>

beforeEach(() => {
  user.clear()
  demo = connectDemo()
})
afterEach(() => void vi.useRealTimers())

const auctionOf = (id: number) => findAuction(demo.market, id)!

it('creates an order from the chosen bid, and counts the deposit towards it', async () => {
  signIn(demo, '06')
  await relaunch('/pages-trade/auction/received?mode=auction')
  await expectText('共 3 条买家出价 · 高者优')
  await tap('选报价商')
  await tap(button('天津塘汐果蔬商贸有限公司').first())
  await tap('选定成交')
  await expectText('本场收了保证金 ￥2000.00，请选择处置方式')
  await tap('冲抵成交款')
  await expectText(/保证金处置：冲抵成交款/)
  await tap('确定成交')

  await expectText(/^订单号 DD/)
  const order = demo.market.orders.at(-1)!
  expect([order.amount, order.paidAmount, auctionOf(3201).orderId]).toEqual([64_000, 2000, order.id])
  await expect.element(button('再次发布')).toBeInTheDocument() // the page still shows the auction, now decided
  await tap('订单列表')
  await expect.poll(currentPagePath).toBe('/pages-trade/order/sell?tab=all')
})

describe.each([
  {
    where: 'the list',
    url: '/pages-trade/auction/received?bidId=3201&mode=auction' as const,
    open: ['选报价商', '天津塘汐果蔬商贸有限公司'],
    renewed: '￥3.30',
  },
  {
    where: 'its own page',
    url: '/pages-trade/auction/quote-detail?bidId=3201&recordId=3303&mode=auction' as const,
    open: [],
    renewed: '未中标',
  },
])('choosing a bid from $where', ({ url, open, renewed }) => {
  async function mark() {
    signIn(demo, '06')
    await relaunch(url)
    for (const name of open) await tap(button(name).first())
    await expect.element(button('选定成交')).toBeVisible()
  }

  function beat() {
    const { bids } = auctionOf(3201)
    const best = bids.at(-1)!
    bids.push({ ...best, id: 99, tenantCode: '100202', bidPrice: 3.3 })
    best.isLeading = undefined
  }

  it('shows a better bid that has arrived while the user was deciding', async () => {
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
    await mark()
    beat()
    vi.advanceTimersByTime(60_000)
    await expect.element(page.getByText(renewed).first()).toBeVisible()
    await tap('选定成交')
    await expectText('最高出价：￥3.20/斤 → ￥3.30/斤')
    await tap('知道了')

    await tap('选定成交')
    await tap('冲抵成交款')
    await expectText(/最高出价：￥3\.30\/斤（太原邻灶生鲜超市有限公司）/)
    await tap('确定成交')
    await expectText(/^订单号 DD/)
    expect(auctionOf(3201).dealPrice).toBe(3.2)
  })

  it('stops if a better bid has arrived a moment ago', async () => {
    await mark()
    await tap('选定成交')
    await tap('冲抵成交款')
    beat()
    await tap('确定成交')
    await expectText('最高出价：￥3.20/斤 → ￥3.30/斤')
    expect(auctionOf(3201).statusKey).toBe('running')
  })
})

it('changes nothing when the user cancels', async () => {
  signIn(demo, '26')
  await relaunch('/pages-trade/auction/received')
  await tap('放弃成交')
  await expectText(/共 4 条报价/)
  await tap('再想想')
  await tap('选报价商')
  await tap('选定成交')
  await expectText('请先选择一条出价')
  await tap('取消')
  expect(auctionOf(3203).statusKey).toBe('confirm')
})

const STARTED = 'app/trade/auction/starter/page'

it('offers to choose a bid once its auction has loaded on a retry', async () => {
  signIn(demo, '26')
  await relaunch('/pages/index/index')
  demo.once(STARTED, offline)
  await relaunch('/pages-trade/auction/quote-detail?bidId=3203&recordId=3307')
  await tap(page.getByText('点此重试'))
  await expect.element(button('选定成交')).toBeVisible()
})

it("doesn't call a price outdated before one has loaded", async () => {
  signIn(demo, '06')
  await relaunch('/pages/index/index')
  const lost = vi.fn(offline)
  for (let i = 0; i < 2; i++) demo.once('app/trade/auction/records', lost)
  await relaunch('/pages-trade/auction/received?bidId=3201&mode=auction')
  await tap('重试')
  await expect.poll(() => lost.mock.calls.length).toBe(2)
  await expect.element(button('重试')).toBeVisible()
  expect(page.getByText(/^网络不稳/).query()).toBeNull()
})

it('finds an old auction that still waits for a decision', async () => {
  signIn(demo, '26')
  await relaunch('/pages/index/index')
  demo.once(STARTED, answering({ list: [], total: 51 }))
  await relaunch('/pages-trade/auction/received?bidId=3203')
  await expectText(/共 4 条供方出价/)
})

it('refuses to choose a void bid', async () => {
  signIn(demo, '26')
  Object.assign(auctionOf(3203).bids[0]!, { isRejected: 1 })
  await relaunch('/pages-trade/auction/received?bidId=3203')
  await tap('选报价商')
  await tap(button('保定明珂果业有限公司').last())
  await expectText('这条出价已作废，不能选')

  await relaunch('/pages-trade/auction/quote-detail?bidId=3203&recordId=3304')
  await expectText('已作废')
  await expect.element(button('联系商户')).toBeVisible()
  await expect.element(button('选定成交')).not.toBeInTheDocument()
  await expect.poll(() => auctionOf(3203).bids[0]!.isRead).toBe(1)
})
