/*
 * Plays through the steps of an order in a browser, above all those that collide with a change by
 * the other side, a lost answer or a payment elsewhere. The tests open an order, change the demo's
 * data directly as if someone else had done it, and then go on tapping. They check both what the
 * user is told and what the demo has stored. `demo.once` affects a single request, so the moment
 * at which it is set up matters.
 */
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { page } from 'vitest/browser'
import { currentPagePath } from '@/core/page/top-page'
import { back, push, relaunch } from '@/platform/pages'
import { getStored, setStored } from '@/platform/storage'
import { startApp } from '../../../../../tests/app'
import { answering, connectDemo, lostAnswer, lateAnswer, offline, refusing } from '../../../../../tests/demo'
import { button, expectText, expectToast, tap, wait, waitAfterRefresh } from '../../../../../tests/screen'
import DetailPage from '../../detail.page.vue'

const PAGE = '/pages-trade/order/detail'
const CHECK = 'app/trade/order/pay/check'

/**
 * `vi.mock` is moved above the imports, so the function it uses has to be created even earlier.
 */
const openUrl = vi.hoisted(() => vi.fn(async (_url: string) => {}))
// Only `openUrl` is replaced; the rest of the module stays real.
vi.mock('@/platform/open-url', async (load) => ({ ...(await load<object>()), openUrl }))
const { user, signIn } = startApp({ 'pages-trade/order/detail': DetailPage })

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  user.clear()
  // The mock is shared by all tests, so calls from an earlier one would be counted.
  openUrl.mockClear()
  demo = connectDemo()
  await relaunch('/pages/index/index')
})

/**
 * Returns the demo's own object and not a copy: changing it changes what the back end answers
 * next.
 */
const orderOf = (id: number) => demo.market.orders.find((order) => order.id === id)!

async function open(account: string, id: number, view = 'buy') {
  signIn(demo, account)
  await relaunch(`${PAGE}?id=${id}&view=${view}`)
}

/** Returns a function that counts the requests for the order from now on. */
function orderLoadCounter() {
  // A spy without an implementation still sends the requests.
  const send = vi.spyOn(globalThis, 'fetch')
  onTestFinished(() => send.mockRestore())
  // `fetch` takes a string, a URL or a Request, and only the last keeps its address in `url`.
  const urlOf = (request: Parameters<typeof fetch>[0]) => (request instanceof Request ? request.url : String(request))
  return () => send.mock.calls.filter(([request]) => urlOf(request).includes('order/detail')).length
}

it('confirms no price that the user has not seen', async () => {
  await open('02', 4003)
  await expect.element(button('确认成交')).toBeVisible()
  // The page has already shown ￥1.10 and is not told about the change.
  orderOf(4003).items[0]!.unitPrice = 1.3
  await tap('确认成交')
  await tap('确定')
  await expectText('单价：￥1.10/斤 → ￥1.30/斤')
  expect(orderOf(4003).status).toBe(1)

  // The new price has now been seen, so the same two taps go through.
  await tap('知道了')
  await tap('确认成交')
  await tap('确定')
  await expectText('已确认成交')
  expect(orderOf(4003).status).toBe(2)
})

it.each([
  ['01', 4001, 'sell'], // the seller confirms in a sheet
  ['02', 4003, 'buy'], // the buyer confirms in a dialog
])('confirms no price that has changed behind a sheet or dialog: %s', async (account, id, view) => {
  await open(account, id, view)
  await tap('确认成交')
  await expect.element(button('确定')).toBeVisible()
  orderOf(id).items[0]!.unitPrice = 9
  // The page behind reloads and shows the new price. That must not count as seen, because the user
  // was looking at the sheet or dialog.
  document.dispatchEvent(new Event('visibilitychange')) // back from another app
  await expect.element(page.getByText('￥9.00/斤')).toBeInTheDocument()
  await tap('确定')
  await expectText(/→ ￥9\.00\/斤/)
  expect(orderOf(id).status).toBe(1)
})

it('closes the sheet without a question if only a checkbox was changed', async () => {
  await open('01', 4001, 'sell')
  await tap('确认成交')
  await tap(page.getByText('本次确认不扣减库存'))
  await tap(button('取消').first())
  // Neither the sheet nor a question about unsaved input may be left, as both would have this
  // button.
  await expect.element(button('确定')).not.toBeInTheDocument()
})

it('asks the seller for a missing price before the order can be confirmed', async () => {
  const order = orderOf(4001)
  Object.assign(order.items[0]!, { unitPrice: 0, amount: 0 })
  // The totals have to be cleared along with the unit price, or the order would still show an
  // amount.
  Object.assign(order, { goodsAmount: 0, amount: 0 })
  await open('02', 4001)
  await expectText(/等待卖方报价/)
  await expectText('待报价')
  expect(page.getByText('￥0.00').query()).toBeNull()

  await open('01', 4001, 'sell')
  await expectText('待你报价')
  expect(button('确认成交').query()).toBeNull()
  await expect.element(button('改价')).toHaveClass('primary')
  await tap('改价')
  await page.getByPlaceholder('请输入新的单价').fill('0.85')
  await tap('确定')
  await expectText('待买方确认')
  // 6000 at 0.85 make 5100. A `priceProposedBy` of 2 stands for the seller, so the buyer has to
  // accept next.
  expect(order).toMatchObject({ amount: 5100, priceProposedBy: 2 })
})

// `unseen` is what the other side changes while the sheet is open, and `field` is the input that
// the user fills in meanwhile.
it.each([
  { opens: '改价', as: ['01', 'sell'], field: '请输入新的单价', unseen: { payTiming: 3 }, message: /→ 货到付款/ },
  {
    opens: '改价',
    as: ['01', 'sell'],
    field: '请输入新的单价',
    unseen: { deliveryAddr: '乌鲁木齐' },
    message: /→ 乌鲁木齐/,
  },
  { opens: '改价', as: ['02', 'buy'], field: '请输入新的单价', unseen: { unitPrice: 0.48 }, message: /→ ￥0\.48\/斤/ },
  { opens: '改信息', as: ['02', 'buy'], field: '请输入数量', unseen: { unitPrice: 0.9 }, message: /→ ￥0\.90\/斤/ },
])('shows what the other side has changed before anything is saved: $opens, $unseen', async (row) => {
  const [account = '', view] = row.as
  await open(account, 4001, view)
  await tap(row.opens)
  // 0.5 serves as a price or as a quantity, depending on the sheet.
  await page.getByPlaceholder(row.field).fill('0.5')
  const order = orderOf(4001)
  // The unit price belongs to the goods, the other fields to the order itself.
  Object.assign('unitPrice' in row.unseen ? order.items[0]! : order, row.unseen)
  const { priceRevision } = order
  // Lets earlier loads finish, so that the counter sees only those caused by the tap.
  await waitAfterRefresh()
  const loads = orderLoadCounter()
  await tap('确定')
  await expectText(row.message)
  // An unchanged revision proves that the first tap has saved nothing.
  expect(order.priceRevision).toBe(priceRevision)

  await tap('知道了')
  // One load was enough for the check, and closing the message has not caused another.
  expect(loads()).toBe(1)
  await expect.element(page.getByPlaceholder(row.field)).toHaveValue('0.5')
  await tap('确定')
  await expectText('操作成功')
})

/** The seller names a price. The request arrives, but its answer is lost. */
async function namePriceAndLoseAnswer() {
  await open('01', 4001, 'sell')
  await tap('改价')
  await page.getByPlaceholder('请输入新的单价').fill('0.62')
  demo.once('app/trade/order/price', lostAnswer)
  await tap('确定')
  // The sheet already shows the new price as the current one, so the order was loaded again after
  // the failure.
  await expectText(/当前单价 ￥0\.62\/斤/)
}

it('names a price once, though the first answer was lost', async () => {
  await namePriceAndLoseAnswer()
  await tap('确定')
  await expectText(/提交已收到/)
  // A second request that got through would have raised the revision to 2.
  expect(orderOf(4001).priceRevision).toBe(1)
})

it('names a price once, though the first answer was lost and the next check has failed', async () => {
  await namePriceAndLoseAnswer()
  // Now the check before sending fails as well. The second tap must stop there, and the third one
  // recognises the price that has already arrived.
  demo.once('app/trade/order/detail', offline)
  await tap('确定')
  await expectText(/没能核对最新内容/)
  await tap('确定')
  await expectText(/提交已收到/)
  expect(orderOf(4001).priceRevision).toBe(1)
})

it('names a price again after the other side has replaced it, though the first answer was lost', async () => {
  await namePriceAndLoseAnswer()
  const [goods] = orderOf(4001).items
  // The seller's 0.62 no longer applies, so sending it again is a new step and no repetition.
  goods!.unitPrice = 0.58
  document.dispatchEvent(new Event('visibilitychange'))
  await expectText(/当前单价 ￥0\.58\/斤/)

  await tap('确定')
  await expectText(/→ ￥0\.58\/斤/)
  await tap('知道了')
  await tap('确定')
  await expectText('操作成功')
  expect(goods!.unitPrice).toBe(0.62)
})

it('names a price again after the other side has changed it back', async () => {
  await namePriceAndLoseAnswer()
  const order = orderOf(4001)
  // The price is back at the 0.56 from before the first attempt. Only the raised revision shows
  // that 0.62 had arrived and was replaced.
  Object.assign(order, { priceRevision: order.priceRevision! + 1 })
  order.items[0]!.unitPrice = 0.56
  await tap('确定')
  await expectText('操作成功')
  expect(order.items[0]!.unitPrice).toBe(0.62)
})

it('accepts the former price again once the other side has changed it', async () => {
  await open('01', 4001, 'sell')
  await tap('改价')
  const price = page.getByPlaceholder('请输入新的单价')
  // The field starts with the current price, so sending it untouched is refused.
  await tap('确定')
  await expectText('新单价与当前价格相同')

  await price.fill('0.6')
  const [goods] = orderOf(4001).items
  goods!.unitPrice = 0.5
  await tap('确定')
  await expectText(/→ ￥0\.50\/斤/)
  await tap('知道了')
  // 0.56 was refused above, but is a real change now that the current price is 0.50.
  await price.fill('0.56')
  await tap('确定')
  await expectText('操作成功')
  expect(goods!.unitPrice).toBe(0.56)
})

it('never uses a typed price for another unit', async () => {
  await open('01', 4001, 'sell')
  await tap('改价')
  const price = page.getByPlaceholder('请输入新的单价')
  await price.fill('0.6')
  // 120 bags at 28 cost the same 3360 as 6000 斤 at 0.56, so the total alone would not reveal the
  // change.
  Object.assign(orderOf(4001).items[0]!, { unit: '袋', unitPrice: 28, quantity: 120 })
  await tap('确定')
  await expectText(/单价：￥0\.56\/斤 → ￥28\.00\/袋/)
  await tap('知道了')
  // The typed 0.6 would be far too low per bag, so the field takes the current price and a note
  // keeps the old input.
  await expect.element(price).toHaveValue('28')
  await expectText(/你填的是「0\.6」元\/斤/)
})

it('closes the sheet once its step is done, though the answer was lost', async () => {
  await open('01', 4001, 'sell')
  await tap('确认成交')
  demo.once('app/trade/order/confirm', lostAnswer)
  await tap('确定')
  // Waits until the demo has carried out the step, as there is no message of success to wait for.
  await expect.poll(() => orderOf(4001).status).toBe(2)
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
})

it('keeps what a colleague has changed in the order meanwhile, and shows a new quantity first', async () => {
  await open('02', 4001)
  await tap('改信息')
  await page.getByPlaceholder('选填，如交货时间、品质要求').fill('要当天的')
  // The user has touched only the remark, so the quantity in the form is outdated and must not
  // overwrite this one.
  orderOf(4001).items[0]!.quantity = 8000
  await tap('确定')
  await expectText('刚被改过，请核对')
  await expect.element(page.getByPlaceholder('请输入数量')).toHaveValue('8000')
  await tap('确定')
  await expectText('操作成功')
  // Both changes survive: the typed remark and the colleague's quantity.
  expect(orderOf(4001)).toMatchObject({ buyerRemark: '要当天的', items: [{ quantity: 8000 }] })
})

it('keeps quantities in different units apart, also those of a colleague', async () => {
  await open('02', 4001)
  await tap('改信息')
  const quantity = page.getByPlaceholder('请输入数量')
  await tap('袋')
  await expect.element(quantity).toHaveValue('') // the 6000 were in 斤
  await tap('斤')
  await expect.element(quantity).toHaveValue('6000')
  await tap('袋')
  await quantity.fill('100')
  // This quantity is in 斤, while the form now shows bags. It appears as a hint and must not
  // replace the typed 100.
  orderOf(4001).items[0]!.quantity = 8000
  await tap('确定')
  await expectText('现有 8000斤')
  await expect.element(quantity).toHaveValue('100')
  await tap('确定')
  await expectText('操作成功')
  expect(orderOf(4001).items[0]).toMatchObject({ quantity: 100, unit: '袋' })
})

it('corrects a quantity after the answer to the first change was lost', async () => {
  await open('02', 4001)
  await tap('改信息')
  const quantity = page.getByPlaceholder('请输入数量')
  await quantity.fill('5000')
  demo.once('app/trade/order/purchase', lostAnswer)
  await tap('确定')
  await expectText(/网络连接失败/)
  // The 5000 have been saved although the user saw a failure. The correction must not be mistaken
  // for a repetition of that request.
  await quantity.fill('5500')
  await tap('确定')
  await expectText('操作成功')
  expect(orderOf(4001).items[0]!.quantity).toBe(5500)
})

/** The buyer changes the quantity, which arrives, but the answer is lost. */
async function changeInVain() {
  await open('02', 4001)
  await tap('改信息')
  await page.getByPlaceholder('请输入数量').fill('5000')
  demo.once('app/trade/order/purchase', lostAnswer)
  await tap('确定')
  await expectText(/网络连接失败/)
  return orderOf(4001)
}

it('accepts a new price with the same terms as before, though the first answer was lost', async () => {
  const order = await changeInVain()
  // The terms equal those already saved, but sending them again also accepts the new price, so it
  // must not be skipped.
  Object.assign(order, { priceProposedBy: 2 }) // the seller names a price, which the buyer has to accept
  order.items[0]!.unitPrice = 0.7
  await tap('确定')
  await expectText(/→ ￥0\.70\/斤/)
  await tap('知道了')
  await tap('确定')
  await expectText('操作成功')
  // 5000 at 0.70 make 3500, and the last proposal is now the buyer's.
  expect(order).toMatchObject({ priceProposedBy: 1, amount: 3500 })
})

it('accepts a price that the seller has changed and set back, though the first answer was lost', async () => {
  const order = await changeInVain()
  // Two revisions stand for a change and its reversal. The price looks the same as before, so only
  // the revision and the proposer show that something has happened.
  Object.assign(order, { priceProposedBy: 2, priceRevision: (order.priceRevision ?? 0) + 2 })
  await tap('确定')
  await expectText('操作成功')
  expect(order.priceProposedBy).toBe(1)
})

it('changes to another unit only at a price that the buyer has seen', async () => {
  await open('02', 4001)
  await tap('改信息')
  await tap('袋')
  await page.getByPlaceholder('请输入数量').fill('10')
  await expectText(/货款预计 ￥280\.00/)
  // A bag costs 50 times the list price: 0.6 gives ￥30.00 instead of ￥28.00, and ten bags cost
  // ￥300.00.
  demo.market.listings.find(({ id }) => id === 2001)!.listPrice = 0.6
  await tap('确定')
  await expectText('单价：￥28.00/袋 → ￥30.00/袋')
  await tap('知道了')
  await expectText(/货款预计 ￥300\.00/)
  // Still the old 6000 at 0.56: nothing was saved at the unseen price.
  expect(orderOf(4001).amount).toBe(3360)
  await tap('确定')
  await expect.poll(() => orderOf(4001).amount).toBe(300)
})

it('changes an order whose goods are off sale without showing an error', async () => {
  demo.market.listings.find(({ id }) => id === 2001)!.status = 'offline'
  await open('02', 4001)
  await tap('改信息')
  await page.getByPlaceholder('请输入数量').fill('5000')
  // Leaves time for a failed request to show its message. Without the pause the next check could
  // pass too early.
  await wait(300)
  expect(page.getByText('挂单不存在或已下架').query()).toBeNull()
  await tap('确定')
  await expect.poll(() => orderOf(4001).amount).toBe(2800)
})

it('looks for a new payment before it refuses to ship', async () => {
  await open('01', 4004, 'sell')
  await tap('发货')
  await expectText(/当前还差 ￥4350\.00/)
  await tap('知道了')
  // Nothing tells the page about this payment, so the next tap has to load the order before it
  // decides.
  Object.assign(orderOf(4004), { payStatus: 2, paidAmount: 4350 })
  await tap('发货')
  await expectText('物流单号')
})

it('shows a notice if the order is gone, but keeps the typed reason', async () => {
  await open('02', 4004)
  await tap(button('取消').first())
  const reason = page.getByRole('textbox')
  await reason.fill('食堂停餐')
  // Refuses the load that follows the tap, as if the order had been deleted while the user was
  // typing.
  demo.once('app/trade/order/detail', refusing('订单已删除'))
  await tap('确定')
  await expectToast('订单已删除')
  await expect.element(page.getByText('订单不存在或无权查看')).toBeInTheDocument()
  await expect.element(reason).toHaveValue('食堂停餐')
  // The open sheet hides the page behind it from queries by role. Without `includeHidden` this
  // check would pass even if the button were still there.
  await expect.element(page.getByRole('button', { name: /去支付/, includeHidden: true })).not.toBeInTheDocument()
})

it('ignores taps after a step until the user has seen the next buttons', async () => {
  await open('02', 4025)
  await tap('确认签收')
  const late = lateAnswer()
  await expect.element(button('确定')).toBeVisible()
  // '操作成功' appears while this answer is held back, so it belongs to the refresh after the step.
  demo.once('app/trade/order/detail', late.answer)
  await tap('确定')
  await expectText('操作成功')
  // The old buttons are still on the page, and a tap on them would repeat a finished step.
  expect(document.querySelector('footer[inert]')).not.toBeNull()
  late.arrive()
  await expect.element(button('评价')).toBeVisible()
  expect(document.querySelector('footer[inert]')).not.toBeNull() // still blocked, against a quick second tap
  await expect.poll(() => document.querySelector('footer[inert]')).toBeNull()
})

it('hides the review button after a review, though the refresh has failed', async () => {
  await open('02', 4011)
  await tap('评价')
  // The page cannot learn from the back end that the review exists, so it has to remember it by
  // itself.
  demo.once('app/trade/order/detail', offline)
  await tap('提交评价')
  await expect.element(button('评价')).not.toBeInTheDocument()
})

it('closes the sheet if its step is no longer possible', async () => {
  await open('02', 4025)
  await tap('确认签收')
  await expect.element(button('确定')).toBeVisible()
  orderOf(4025).status = 2 // the seller has taken the shipment back
  await tap('确定')
  await expectText('订单状态已变化')
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
})

it('cancels no order that has moved on meanwhile, and keeps the typed reason', async () => {
  await open('02', 4004)
  await tap(button('取消').first())
  const reason = page.getByRole('textbox')
  await reason.fill('食堂停餐')
  // The seller has shipped a paid order meanwhile. The first tap only shows both changes.
  Object.assign(orderOf(4004), { status: 3, payStatus: 2 })
  await tap('确定')
  await expectText(/状态：待支付 → 待收货/)
  await expectText(/付款状态：未付款 → 已付清/)
  await tap('知道了')
  // The user now knows the new state, but a cancellation is no longer possible in it.
  await tap('确定')
  await expectText('订单状态已变化')
  // The page behind the sheet already offers the step that fits the new state.
  await expect.element(page.getByRole('button', { name: '确认签收', includeHidden: true })).toBeInTheDocument()
  await expect.element(reason).toHaveValue('食堂停餐')
})

it.each([
  ['02', 'buy', ['去支付 ￥4350.00']], // the buyer has just paid in cash
  ['01', 'sell', ['收款 ￥4350.00', '现金']], // the buyer has just paid online
])('lets nobody pay twice: %s, %s', async (account, view, taps) => {
  await open(account, 4004, view)
  for (const name of taps) await tap(name)
  // Happens with the sheet already open, so its amount of ￥4350.00 is outdated.
  Object.assign(orderOf(4004), { payStatus: 2, paidAmount: 4350 })
  await tap('确定')
  await expectText('订单已付清')
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  // Matters for the buyer, who would otherwise be sent to pay once more.
  expect(openUrl).not.toHaveBeenCalled()
})

it('collects no money for an order that the buyer has just cancelled', async () => {
  await open('01', 4004, 'sell')
  await tap('收款 ￥4350.00')
  await tap('现金')
  orderOf(4004).status = 5
  await tap('确定')
  await expectText('订单已取消')
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  // The demo has booked no cash for the cancelled order.
  expect(orderOf(4004).paidAmount).toBe(0)
})

it('reports a payment in another app once', async () => {
  await open('02', 4004)
  await tap('去支付 ￥4350.00')
  // A failed check must not keep the buyer from paying: the address is opened all the same.
  demo.once(CHECK, offline)
  await tap('确定')
  await vi.waitFor(() => expect(openUrl).toHaveBeenCalledOnce())
  // Stored because the payment takes place outside the app, and its result has to be asked for
  // later.
  expect(getStored('appPendingPayCharge')).toEqual({ chargeNo: 'ZF4004', orderId: 4004 })

  // Completes the payment in the demo by calling the address that would have been opened.
  await fetch(openUrl.mock.calls[0]![0], { method: 'POST' })
  await expectText('支付成功')
  await expect.element(button(/去支付/)).not.toBeInTheDocument()
  expect(getStored('appPendingPayCharge')).toBe('')
})

it('ignores an answer about a payment while the page is covered, and then opens the paid order', async () => {
  signIn(demo, '02')
  setStored('appPendingPayCharge', { chargeNo: 'ZF4004', orderId: 4004 })
  const late = lateAnswer()
  // The mock tells when the question has been sent, while `late` holds back its answer.
  const isAsked = vi.fn(() => late.answer(answering({ paid: true })))
  demo.once(CHECK, isAsked)
  await relaunch(`${PAGE}?id=4001&view=buy`)
  await vi.waitFor(() => expect(isAsked).toHaveBeenCalledOnce())
  await push('/pages-trade/order/list')
  late.arrive()
  await wait(100)
  // The charge has to stay stored, or the user would never hear of the payment.
  expect(getStored('appPendingPayCharge')).not.toBe('')

  // On return the page asks again, as the first answer was dropped.
  demo.once(CHECK, answering({ paid: true }))
  await back()
  await expectText('支付成功')
  await vi.waitFor(() => expect(currentPagePath()).toBe(`${PAGE}?id=4004&view=buy`))
})

it('loads a paid order only once', async () => {
  signIn(demo, '02')
  setStored('appPendingPayCharge', { chargeNo: 'ZF4004', orderId: 4004 })
  Object.assign(orderOf(4004), { payStatus: 2, paidAmount: 4350 })
  const loads = orderLoadCounter()
  // Slows down the first load, so that the result of the payment can arrive while it is still
  // running.
  demo.once('app/trade/order/detail', (send) => new Promise((resolve) => setTimeout(() => resolve(send()), 200)))
  await relaunch(`${PAGE}?id=4004&view=buy`)
  await expectText('支付成功')
  await expectText('已付清 · 已付 ￥4350.00')
  // Leaves time for a second load, which the count below would reveal.
  await wait(100)
  expect(loads()).toBe(1)
})

it('reports the payment of another order only once the dialog about this one is closed', async () => {
  await open('02', 4003)
  await tap('确认成交')
  await expectText('确认后订单正式成交，系统将自动生成并签署合同。')
  const message = page.getByText('支付成功')
  // Stored while the dialog is open. The page keeps asking about charges in the background, so the
  // question comes without a tap.
  setStored('appPendingPayCharge', { chargeNo: 'ZF4004', orderId: 4004 })
  const isAsked = vi.fn(answering({ paid: true }))
  demo.once(CHECK, isAsked)
  await expect.poll(() => isAsked.mock.calls.length).toBe(1)
  await wait(100)
  expect(message.query()).toBeNull()
  // Moving to the paid order now would take the dialog away from the user.
  expect(currentPagePath()).toBe(`${PAGE}?id=4003&view=buy`)

  demo.once(CHECK, answering({ paid: true }))
  // The dialog's button is the last of this name. Closing it lets the page ask again and go to
  // order 4004.
  await tap(button('取消').last())
  await expect.poll(currentPagePath).toBe(`${PAGE}?id=4004&view=buy`)
  await expectText('支付成功')
})

it('forgets an open payment when the session ends', async () => {
  await open('02', 4001)
  setStored('appPendingPayCharge', { chargeNo: 'ZF4004', orderId: 4004 })
  // The charge belongs to the user who started it, so it must not remain for the next one to sign
  // in.
  user.clear()
  expect(getStored('appPendingPayCharge')).toBe('')
})
