/*
 * Drives the buyer's and the seller's order lists in a real browser against the demo back end.
 * Tests tap the buttons on an order's card and then check the address that opens, the text on
 * screen or the data in the demo. A new demo is connected and account 02, a buyer, signed in
 * before each test; tests for other accounts sign in again. Single answers are replaced with
 * demo.once, which has to come before the tap or page load that sends the request.
 */
import { beforeEach, expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { currentPagePath } from '@/core/page/top-page'
import { back, relaunch } from '@/platform/pages'
import { intents } from '../../../demo-backend/trade/cart'
import { startApp } from '../../../tests/app'
import { answering, connectDemo, lateAnswer, offline } from '../../../tests/demo'
import { button, dialogButton, expectText, tab, tap, waitAfterRefresh } from '../../../tests/screen'
import ListPage from './list.page.vue'
import SellPage from './sell.page.vue'

const { signIn } = startApp({ 'pages-trade/order/list': ListPage, 'pages-trade/order/sell': SellPage })

let demo: ReturnType<typeof connectDemo>

beforeEach(() => {
  demo = connectDemo()
  signIn(demo, '02')
})

/**
 * Decoded, so that the expected addresses can contain plain Chinese text.
 */
const here = () => decodeURIComponent(currentPagePath())
/**
 * Takes the first match, as several orders may be for the same goods.
 */
const card = (goods: string | RegExp) => page.getByRole('article').filter({ hasText: goods }).first()
const listing = (id: number) => demo.market.listings.find((one) => one.id === id)!

// The same order can open different pages: 4001 leads the buyer to the pending page and the seller
// to the order's detail page. Paying and cancelling 4004 both open its detail page, but just the
// payment adds action=pay, which cancelling must not do.
it.each([
  ['02', 'list', '硬粉西红柿', '去支付', 'order/detail?id=4004&view=buy&action=pay'],
  ['02', 'list', '硬粉西红柿', '取消订单', 'order/detail?id=4004&view=buy'],
  ['02', 'list', '徐水大白菜', '订单', 'order/pending?id=4001&view=buy'],
  ['02', 'list', '胡萝卜', '去确认', 'order/pending?id=4003&view=buy'],
  ['27', 'list', '窖藏大白菜', '确认本期履约', 'order/detail?id=4018&view=buy'],
  ['01', 'sell', '徐水大白菜', '去确认', 'order/detail?id=4001&view=sell'],
  ['01', 'sell', '白玉萝卜', '去发货', 'order/detail?id=4007&view=sell'],
])('account %s, page %s, order for %s: 「%s」 opens %s', async (account, list, goods, name, address) => {
  signIn(demo, account)
  await relaunch(`/pages-trade/order/${list as 'list'}`)
  const shown = card(goods)
  const action = shown.getByRole('button', { name }).first()
  await expect.element(shown).toBeVisible()
  // Some actions are behind 更多. query() looks once and doesn't wait, so the card has to be visible
  // before this line; otherwise a button that is still loading would seem to be in the menu.
  if (!action.query()) await tap(shown.getByRole('button', { name: '更多' }))
  await tap(action)
  await expect.poll(here).toBe(`/pages-trade/${address}`)
})

it('opens the payment of an order that can be paid before the seller confirms', async () => {
  // Lets the real answer through, but changes canPay: true for 4001 and false for the other
  // orders. The rest of the envelope stays, so the page handles it like a normal answer.
  demo.once('app/trade/order/page', async (send) => {
    const { data, ...envelope } = await (await send()).json()
    const rows = data.list.map((row: { id: number }) => ({ ...row, canPay: row.id === 4001 }))
    return Response.json({ ...envelope, data: { ...data, list: rows } })
  })
  await relaunch('/pages-trade/order/list')
  await tap(card('徐水大白菜').getByRole('button', { name: '去支付' }))
  await expect.poll(here).toBe('/pages-trade/order/detail?id=4001&view=buy&action=pay')
})

it('passes the goods and the address to the form for a truck', async () => {
  signIn(demo, '01')
  await relaunch('/pages-trade/order/sell')
  await tap(card('临海西兰花').getByRole('button', { name: '叫车' }))
  await expect.poll(here).toContain('&destAddr=北京市丰台区槐序中央厨房&weightTon=0.6&selfCompany=青垄禾农产品')

  // Changes the stored order before the list loads, so that it has no delivery address and is
  // paid.
  Object.assign(
    demo.market.orders.find(({ id }) => id === 4004)!,
    { deliveryType: 1, deliveryAddr: '', paidAmount: 4350 },
  )
  signIn(demo, '02')
  await relaunch('/pages-trade/order/list')
  await tap(card('硬粉西红柿').getByRole('button', { name: '叫车' }))
  await expect.poll(here).toContain('&originContact=秦家旺&originPhone=13800000001&weightTon=')
  // An address that isn't known must be missing from the link, not passed as an empty value. The
  // contact and phone are passed all the same.
  expect(here()).not.toContain('originAddr')
})

it('names the selling company if the user has several', async () => {
  signIn(demo, '01')
  await relaunch('/pages-trade/order/sell')
  await expect.element(card('硬粉西红柿').getByText('我方 青垄禾农产品')).toBeVisible()
  await expect.element(card('白玉萝卜').getByText('我方 秦记蔬菜')).toBeVisible()
})

it('marks orders that are in dispute', async () => {
  signIn(demo, '26')
  await relaunch('/pages-trade/order/list')
  await expect.element(card('豇豆').getByText('争议中')).toBeVisible()
  await expect.element(card('砂糖橘').getByText('争议中')).not.toBeInTheDocument()
})

it("opens the tab that a link names, and keeps the user's tab on return", async () => {
  // The link names a status, not a tab: it opens 全部订单 with the filter 待收货 pressed.
  await relaunch('/pages-trade/order/list?status=confirmed')
  await expect.element(tab('全部订单')).toHaveAttribute('aria-selected', 'true')
  await expect.element(button('待收货')).toHaveAttribute('aria-pressed', 'true')
  await tap('待支付')
  await tap(card('硬粉西红柿').getByRole('button', { name: '去支付' }))
  await expect.poll(here).toContain('order/detail')
  // The address still says status=confirmed at this point, so reading it again on return would
  // undo the user's choice of 待支付.
  await back()
  await expect.element(button('待支付')).toHaveAttribute('aria-pressed', 'true')
  await expect.element(card('硬粉西红柿')).toBeVisible()
})

it('reviews several orders in a row', async () => {
  await relaunch('/pages-trade/order/list?tab=awaitReview')
  for (const goods of ['清苑大叶菠菜', '永年圆白菜']) {
    await tap(card(goods).getByRole('button', { name: '去评价' }))
    // Holds back the refreshed list. The review button must go as soon as the review is sent,
    // while the old list is still on screen; the card itself goes when the new list arrives.
    const late = lateAnswer()
    demo.once('app/trade/order/page', late.answer)
    await tap('提交评价')
    await expect.element(card(goods).getByRole('button', { name: '去评价' })).not.toBeInTheDocument()
    late.arrive()
    await expect.element(card(goods)).not.toBeInTheDocument()
    // The next round starts after the refresh has settled, so that its tap doesn't hit a list that
    // is being replaced.
    await waitAfterRefresh()
  }
  const reviewed = demo.market.orders.filter(({ reviews }) => reviews?.some(({ side }) => side === 'buy'))
  // The loop adds two reviews. The third id belongs to an order that already had a buyer's review
  // in the demo data.
  expect(reviewed.map(({ id }) => id)).toEqual([4011, 4012, 4013])
})

it('finds the goods of an order again, or similar ones', async () => {
  // Reloads the list each time, so that every attempt starts from the same card and not from the
  // page or dialog that the last one opened.
  const buyAgain = async () => {
    await relaunch('/pages-trade/order/list?tab=ongoing')
    const radish = card('白玉萝卜')
    await tap(radish.getByRole('button', { name: '更多' }))
    await tap(radish.getByRole('button', { name: '再买一单' }))
  }
  await buyAgain()
  await expect.poll(here).toBe('/pages-trade/hall/detail?id=2003')

  // With the original goods offline, the user gets a dialog with similar ones instead of the
  // goods' page.
  listing(2003).status = 'offline'
  await buyAgain()
  await expectText('您当前的订单商品已下架，为您推荐了同款商品')
  const { variety } = listing(2004)
  await tap(page.getByRole('dialog').getByRole('article').filter({ hasText: variety }).getByText('去购买'))
  await expect.poll(here).toContain('/pages-trade/hall/detail?id=2004')

  // Nothing is left to suggest now, so a message has to take the place of the dialog.
  for (const one of demo.market.listings) one.status = 'offline'
  await buyAgain()
  await expectText('商品已下架，暂无同款商品')
})

// The button lies inside the card, so both taps must have the same effect. The check at the end
// expects exactly one intent: a tap on the button that also counted for the card could show up
// there as a second one.
it.each([
  ['on their card', '土豆'],
  ['on its button', '加入意向'],
])('adds similar goods to the intent list with a tap %s', async (_, tapped) => {
  // A prepared answer with a single candidate, so the test doesn't depend on which goods the demo
  // finds similar.
  demo.once(
    'app/trade/order/rebuy',
    answering({ result: 'choose', candidates: [{ productId: 2004, variety: '土豆' }] }),
  )
  await relaunch('/pages-trade/order/list?tab=awaitReview')
  await tap(card('清苑大叶菠菜').getByRole('button', { name: '加入意向' }))
  await expectText('可加入意向的同款商品')
  await tap(dialogButton(tapped))
  await expectText('已加入意向')
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  expect(intents(demo.market)).toMatchObject([{ productId: 2004 }])
})

it('adds the goods of an order to the intent list', async () => {
  await relaunch('/pages-trade/order/list?tab=awaitReview')
  // The first request fails. The button must stay usable, and the second tap must leave one
  // intent, not two.
  demo.once('app/trade/cart/add', offline)
  const keep = card('清苑大叶菠菜').getByRole('button', { name: '加入意向' })
  await tap(keep)
  await expectText('加入失败，请重试')
  await tap(keep)
  await expectText('已加入意向')
  expect(intents(demo.market)).toMatchObject([{ userId: 102, productId: 2005 }])
})
