import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { getAuctionDetail } from '@/api/auctions'
import { currentPagePath } from '@/core/page/top-page'
import { back, push, relaunch } from '@/platform/pages'
import { rememberPublishTenant } from '@/store/publish-tenants'
import { timeText } from '../../../demo-backend/dates'
import { startApp } from '../../../tests/app'
import { answering, connectDemo, lostAnswer, lateAnswer, offline, refusing } from '../../../tests/demo'
import { button, expectText, expectToast, tap } from '../../../tests/screen'
import DetailPage from './detail.page.vue'
import MinePage from './mine.page.vue'
import StartedPage from './started.page.vue'

const { user, signIn } = startApp({
  'pages-trade/auction/detail': DetailPage,
  'pages-trade/auction/mine': MinePage,
  'pages-trade/auction/started': StartedPage,
})

const DETAIL = '/pages-trade/auction/detail?id=3201'

let demo: ReturnType<typeof connectDemo>

beforeEach(() => {
  user.clear()
  demo = connectDemo()
})
afterEach(() => void vi.useRealTimers())

const prices = () => demo.market.auctions[0]!.bids.slice(3).map(({ bidPrice }) => bidPrice)

it('takes a bid once the deposit is paid, and then only higher ones', async () => {
  signIn(demo, '02')
  await relaunch(DETAIL)
  await tap('缴纳保证金')
  await expectText(/需缴纳保证金 ￥2000.00/)
  await expect.element(page.getByText('支付中')).not.toBeInTheDocument()
  await tap('确认支付')
  await tap('出价')
  await expectText('请选择或输入出价')

  await tap('自定义')
  await page.getByRole('textbox', { name: '出价' }).fill('3。22')
  await push('/pages-trade/auction/mine')
  await back() // this refreshes the auction
  await expect.element(page.getByRole('textbox', { name: '出价' })).toHaveValue('3.22')
  await tap('出价')
  await expectText('出价成功')
  await expect.element(button('不可出价')).toBeDisabled()
  expect(prices()).toEqual([3.22])

  signIn(demo, '28') // the page stays open, now for another company
  await tap('￥3.24')
  await tap('出价')
  await expect.poll(prices).toEqual([3.22, 3.24])
})

it('asks before a bid extends the auction, and sends the tapped price', async () => {
  demo.market.auctions[0]!.endTime = timeText(new Date(Date.now() + 60_000))
  signIn(demo, '26')
  await relaunch(DETAIL)
  await expectText('延时进行中 · 出价将顺延')
  await tap('￥3.24')
  await tap('出价')
  await expectText(/距截止不足 2 分钟/)
  await tap('仍要出价')
  await expectText(/^出价成功，截止已顺延至 \d\d-\d\d \d\d:\d\d$/)
  expect(prices()).toEqual([3.24])
})

it('says how old the price is once two updates in a row have failed before the end', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  const [auction] = demo.market.auctions
  Object.assign(auction!, {
    endTime: timeText(new Date(Date.now() + 60_000)),
    extendRule: 0,
    delayThresholdSec: undefined,
  })
  signIn(demo, '26')
  await relaunch(DETAIL)
  await expectText(/邻灶/) // the user's company has loaded, so the auction is now loaded again for this company
  await expect.element(button('出价')).toBeEnabled()
  const stale = page.getByText(/^网络不稳，价格停在 \d\d:\d\d:\d\d$/)
  const lost = vi.fn(offline)
  for (let i = 0; i < 2; i++) demo.once('app/trade/auction/detail', lost)
  auction!.bids.push({ ...auction!.bids.at(-1)!, id: 99, bidPrice: 3.3 })
  const warn = vi.spyOn(console, 'warn').mockClear()
  vi.advanceTimersByTime(5000)
  await expect.poll(() => warn.mock.calls.length).toBe(1) // the page has noticed the failure
  expect(lost).toHaveBeenCalledOnce()
  await expect.element(stale).not.toBeInTheDocument()
  vi.advanceTimersByTime(5000)
  await expect.element(stale).toBeVisible()
  vi.advanceTimersByTime(5000)
  await expectText('￥3.30')
  await expect.element(stale).not.toBeInTheDocument()
})

it('has room for the button of a custom price beside all suggested ones', async () => {
  signIn(demo, '26')
  const quickPrices = [3.24, 3.26, 3.28, 3.3, 3.32].map((price, index) => ({
    price,
    label: `加 ${index + 2} 手 ${price}`,
  }))
  const answer = answering({ ...(await getAuctionDetail(3201)), quickPrices })
  for (let i = 0; i < 2; i++) demo.once('app/trade/auction/detail', answer)
  await relaunch(DETAIL)
  await expect.element(button('加 6 手 3.32')).toBeVisible()
  expect(button('自定义').element().getBoundingClientRect().right).toBeLessThan(innerWidth)
})

it('asks before a second bid if the answer to the first one was lost', async () => {
  signIn(demo, '26')
  await relaunch(DETAIL)
  await tap('￥3.22')
  demo.once('app/trade/auction/offer', lostAnswer)
  demo.once('app/trade/auction/detail', offline)
  await tap('出价')
  await expect.poll(prices).toEqual([3.22])
  await tap('￥3.24')
  await tap('出价')
  await expectText(/上一步没有收到结果/)
  await tap('刷新看看')
  await expectText(/正领先/)
  expect(prices()).toEqual([3.22])
})

it('sends no bid before the bidding company has loaded', async () => {
  signIn(demo, '26')
  const companies = lateAnswer()
  demo.once('app/auth/publish-tenants', companies.answer)
  await relaunch(DETAIL)
  await tap('￥3.24')
  await tap('出价')
  await expectText('出价企业加载中，请稍候')
  companies.arrive()
  await expectText(/邻灶/)
  await tap('出价')
  await expectText('出价成功')
  expect(prices()).toEqual([3.24])
})

it('pays the deposit for the chosen company, and later bids for the same one', async () => {
  signIn(demo, '01')
  const late = lateAnswer()
  await relaunch(DETAIL)
  await expectText('选择出价企业')
  await tap(/青垄禾/)
  demo.once('app/trade/auction/detail', late.answer)
  await tap('用这家企业出价')
  await expect.element(button('加载中…')).toBeDisabled()
  late.arrive()
  await tap('缴纳保证金')
  await tap('确认支付')
  await expect.element(page.getByText('保证金已缴纳', { exact: true }).first()).toBeVisible()
  expect(await getAuctionDetail(3201, '100102')).toMatchObject({ depositPaid: true })
  expect(await getAuctionDetail(3201, '100101')).toMatchObject({ depositPaid: false })

  await tap(/切换$/)
  await tap(/秦记/)
  await tap('用这家企业出价')
  demo.once('app/trade/auction/deposit/pay', refusing('账户余额不足'))
  await tap('缴纳保证金')
  await tap('确认支付')
  await expectToast('账户余额不足')

  rememberPublishTenant('purchase', '100101') // as if the user had meanwhile bought something for their other company
  await relaunch(DETAIL)
  await expectText(/青垄禾/)
  await expect.element(button('出价')).toBeEnabled()
})

it('remembers for which company the user has paid, though the app was closed before the answer came', async () => {
  signIn(demo, '01')
  await relaunch(DETAIL)
  await tap(/青垄禾/)
  await tap('用这家企业出价')
  await tap('缴纳保证金')
  demo.once('app/trade/auction/deposit/pay', lostAnswer)
  await tap('确认支付')
  await expect.poll(async () => (await getAuctionDetail(3201, '100102'))?.depositPaid).toBe(true)
  await relaunch(DETAIL)
  await expectText(/青垄禾/)
  await expect.element(button('出价')).toBeEnabled()
})

it('clears a typed price when the unit of the auction has changed', async () => {
  signIn(demo, '28')
  await relaunch(DETAIL)
  await tap('自定义')
  await page.getByRole('textbox', { name: '出价' }).fill('3.5')
  demo.market.auctions[0]!.unit = '公斤'
  await push('/pages-trade/auction/mine')
  await back()
  await expectText('单位已改，你填的是「3.5」元/斤')
  await expect.element(page.getByRole('textbox', { name: '出价' })).toHaveValue('')
})

it('takes no deposit if the terms have changed since the user saw them', async () => {
  signIn(demo, '02')
  const [auction] = demo.market.auctions
  Object.assign(auction!, { statusKey: 'pending', startTime: timeText(new Date(Date.now() + 60_000)) })
  await relaunch(DETAIL)
  await tap('缴纳保证金')
  await expectText(/需缴纳保证金 ￥2000.00/)
  auction!.depositAmount = 20_000
  await tap('确认支付')
  await expectText('保证金：￥2000.00 → ￥20000.00')
  expect(await getAuctionDetail(3201, '100201')).toMatchObject({ depositPaid: false })
})

it('shows the bids to a user who has started the auction for their other company', async () => {
  demo.market.auctions[0]!.tenantCode = '100102'
  signIn(demo, '01')
  await relaunch('/pages-trade/auction/started?mode=auction')
  await tap(/栖霞红富士/)
  await expectText(/出价记录/)
  await relaunch(currentPagePath() as typeof DETAIL) // as after a restart
  await expect.element(button('去处理')).toBeVisible()
})

it.each([
  { as: '28', view: 'buy' },
  { as: '21', view: 'sell' },
])('leads user $as from the result to the order: $view', async ({ as, view }) => {
  signIn(demo, as)
  await relaunch('/pages-trade/auction/detail?id=3204')
  await tap('查看订单')
  await expect.poll(currentPagePath).toBe(`/pages-trade/order/detail?id=4008&view=${view}`)
})

it("takes bids until the last moment, whatever the phone's clock says", async () => {
  signIn(demo, '26')
  const auction = await getAuctionDetail(3201)
  const end = Math.ceil(Date.now() / 1000) * 1000 + 2000
  /** Answers with a server clock that is an hour ahead of the phone's. */
  const inAnHour = () => {
    const remainSeconds = Math.floor((end - Date.now()) / 1000)
    return answering({ ...auction, validUntil: null, remainSeconds, serverTime: Date.now() + 3_600_000 })()
  }
  for (let i = 0; i < 2; i++) demo.once('app/trade/auction/detail', inAnHour)
  await relaunch(DETAIL)
  await expect.element(button('出价')).toBeEnabled()
  await expect.element(button('已截止')).toBeDisabled()
  expect(Date.now()).toBeGreaterThanOrEqual(end)
})

it('leads guests to the sign-in, and users who start an auction to the publish form', async () => {
  await relaunch(DETAIL)
  await tap('出价')
  await expectText('登录后即可出价')
  await tap('再看看')

  signIn(demo, '27')
  await relaunch('/pages-trade/auction/started?mode=auction')
  await expectText('你还没有发起过竞拍')
  await tap('发布竞拍')
  await expect.poll(currentPagePath).toBe('/pages-trade/auction/publish?mode=auction')

  await relaunch('/pages-trade/auction/started?mode=tender&tab=ended')
  await tap('再发一次')
  await expect.poll(currentPagePath).toBe('/pages-trade/auction/publish?fromId=3206&mode=tender')
})
