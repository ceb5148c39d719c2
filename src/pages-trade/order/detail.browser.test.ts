/*
 * Opens the order page in a browser against a fresh demo back end and checks what it shows while
 * loading, after failures and for different users. `demo.once` replaces the answer to one request,
 * so it is set up just before the step that sends it. Other tests change the demo's data or the
 * signed-in account before the page opens.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { relaunch } from '@/platform/pages'
import { openDetail } from '@/utils/detail-page'
import { startApp } from '../../../tests/app'
import { answering, connectDemo, lostAnswer, lateAnswer, offline } from '../../../tests/demo'
import { button, expectHeading, expectText, tap, textsOnPage } from '../../../tests/screen'
import DetailPage from './detail.page.vue'

const PAGE = '/pages-trade/order/detail'
const DETAIL = 'app/trade/order/detail'

const { user, signIn } = startApp({ 'pages-trade/order/detail': DetailPage })

let demo: ReturnType<typeof connectDemo>

// Going to the index page last leaves the order page of the previous test, so each test opens its
// own.
beforeEach(async () => {
  user.clear()
  demo = connectDemo()
  signIn(demo, '02')
  await relaunch('/pages/index/index')
})

const headings = () => textsOnPage('.card-head')

/**
 * `canPay` is set here on purpose: the row alone must not bring up the payment button.
 */
const ROW = {
  id: 4004,
  bizNo: 'DD1',
  myRole: 'buy',
  status: 2,
  statusText: '待支付',
  sourceType: 1,
  variety: '西红柿',
  amount: 4350,
  canPay: true,
}

it('shows the data of the tapped row at once, and the actions when the order has loaded', async () => {
  const late = lateAnswer()
  demo.once(DETAIL, late.answer)
  openDetail(PAGE, { id: 4004, view: 'buy' }, ROW)
  await expectHeading('待支付')
  await expectText('西红柿')
  // The other sections need the loaded order, which is still held back.
  expect(headings()).toEqual(['商品明细'])
  await expect.element(button(/去支付/)).not.toBeInTheDocument()
  late.arrive()
  await expect.element(button(/去支付/)).toBeVisible()
  await expectHeading('交易信息')
})

it('offers a retry after a failure, but not for an order that does not exist', async () => {
  // Both requests fail, and a single tap on the retry has to repeat both.
  demo.once(DETAIL, offline)
  demo.once('app/trade/order/timeline', offline)
  await relaunch(`${PAGE}?id=4004`)
  await tap('重试')
  await expectHeading('待支付')
  await expectText('提交订单') // the history has loaded, too

  // Without an id there is nothing to retry, so the page shows a plain notice.
  await relaunch(PAGE)
  await expectText('订单不存在或无权查看')
})

it('shows the sections that the market has chosen', async () => {
  signIn(demo, '26')
  demo.once('app/home/page', answering({ items: [{ type: 'orderInfo' }, { type: 'orderGoods' }] }))
  await relaunch(`${PAGE}?id=4009`)
  await expectText(/订单编号：/) // the market has left out the waybill, so the page begins with the order number
  // Compares the whole list, so a section that was not chosen would fail the test, as would a
  // different order.
  await vi.waitFor(() => expect(headings()).toEqual(['交易信息', '商品明细']))
})

it('says whether the user may not see the bids or they have failed to load', async () => {
  signIn(demo, '28')
  await relaunch(`${PAGE}?id=4008`)
  // No permission is no failure, so this user gets an explanation and the next one a retry.
  await expectText('出价记录仅竞拍发起方可见')

  signIn(demo, '21')
  demo.once('app/trade/auction/records', offline)
  await relaunch(`${PAGE}?id=4008&view=sell`)
  await tap('加载失败，点此重试')
  await expectHeading('出价记录（2 条）')
})

it("shows the order's own status if its waybill was cancelled", async () => {
  demo.market.waybills.find(({ id }) => id === 5004)!.status = 'CANCELLED'
  signIn(demo, '26')
  await relaunch(`${PAGE}?id=4009&view=buy`)
  await expectHeading('待收货')
  await expectText(/^运单 \S+ 已取消$/)
})

it('opens the page on which the buyer accepts a quote', async () => {
  signIn(demo, '26')
  await relaunch(`${PAGE}?id=4002&view=buy`)
  await expectHeading('pages-trade/order/pending')
  await expect.poll(() => location.hash).toContain('id=4002&view=buy')
})

it('says that a period was confirmed, though neither the answer nor the refresh has arrived', async () => {
  signIn(demo, '27')
  await relaunch(`${PAGE}?id=4018&view=buy`)
  // The failing refresh is set up only when the confirmation is sent. Set up earlier, it could be
  // used up by another load of the order.
  demo.once('app/trade/order/buyerConfirm', (send) => {
    demo.once(DETAIL, offline)
    return lostAnswer(send)
  })
  // The first confirmation arrives but looks like a network failure. As the refresh fails too, the
  // button stays, and the second round learns that the step was already done.
  for (const message of ['网络连接失败，请检查网络后重试', '操作已收到，请看当前状态']) {
    await tap('确认本期履约')
    await tap('确定')
    await expectText(message)
  }
})

it('opens the payment by itself as soon as the order can be paid', async () => {
  // Only the first load gets this answer. The next one gets the order from the demo, which can be
  // paid.
  demo.once(DETAIL, answering({ ...ROW, canPay: false }))
  await relaunch(`${PAGE}?id=4004&view=buy&action=pay`)
  await expectHeading('待支付')
  expect(document.querySelector('[role=dialog]')).toBeNull()

  // Makes the page load the order again. The `action=pay` in its address must still be waiting
  // then.
  document.dispatchEvent(new Event('visibilitychange')) // the app comes back to the screen
  await expect.poll(() => document.querySelector('[role=dialog]')).not.toBeNull()
})
