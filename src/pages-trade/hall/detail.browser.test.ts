/*
 * Runs the detail page of a listing in a browser against the demo back end. The cases cover what
 * is shown before the listing has loaded, after it went off sale, and after the user signs in or
 * the session expires. They often change the back end's data directly while the page is open, so
 * that a new value on the screen proves a new request.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { currentPagePath } from '@/core/page/top-page'
import { back, relaunch } from '@/platform/pages'
import { openDetail } from '@/utils/detail-page'
import { favoriteListings } from '../../../demo-backend/trade/listings'
import { visits } from '../../../demo-backend/trade/visits'
import { startApp } from '../../../tests/app'
import { connectDemo, expired, lateAnswer, serverError } from '../../../tests/demo'
import { button, expectHeading, expectText, tap } from '../../../tests/screen'
import DetailPage from './detail.page.vue'

const PAGE = '/pages-trade/hall/detail'
const DETAIL = 'app/trade/product/detail'

const { user, signIn } = startApp({ 'pages-trade/hall/detail': DetailPage })

let demo: ReturnType<typeof connectDemo>

// Starts signed out, with fresh data and away from the detail page, so that each case opens it
// anew.
beforeEach(async () => {
  user.clear()
  demo = connectDemo()
  await relaunch('/pages/index/index')
})

it('shows the data of the tapped row at once, and counts one visit', async () => {
  signIn(demo, '02')
  const late = lateAnswer()
  // Holds back the first answer and then makes it fail, so until the retry the page has just the
  // row's data to show.
  demo.once(DETAIL, () => late.answer(serverError))
  openDetail(PAGE, { id: 2012 }, { id: 2012, variety: '临海西兰花', listPrice: 58, unit: '箱', remainingQuantity: 3 })
  await expectHeading(/临海西兰花/)
  await expectText('库存：3箱')
  await expect.element(button('收藏')).toBeDisabled() // the shop has not loaded yet
  await expect.element(button('立即报价')).toBeEnabled()
  late.arrive()

  await tap('加载失败，点此重试')
  await expectText('挂单详情信息')
  await tap('收藏')
  await expect.element(button('已收藏')).toBeVisible()
  // User 102 is the one signed in as '02'. Favorites are kept as text, hence '2012' and not 2012.
  expect([...favoriteListings(demo.market).get(102)!]).toEqual(['2012'])
  // The failed load and the retry together count as one visit.
  expect(visits(demo.market)).toHaveLength(1)
})

it('shows similar goods if the listing is no longer on sale', async () => {
  // The address also carries the category, since the listing itself is no longer available.
  await relaunch(`${PAGE}?id=2007&categoryId=10010104`)
  await expectText('挂单不存在或已下架')
  await expectHeading(/同类挂单/)
  await expectText('本品种行情')
  await expect.element(button('立即报价')).not.toBeInTheDocument()
})

it('stops offering goods that were taken off sale while the user was about to order', async () => {
  signIn(demo, '02')
  await relaunch(`${PAGE}?id=2001`)
  await tap('立即报价')
  await expect.poll(currentPagePath).toBe('/pages-trade/order/buy?productId=2001')
  // Changed only after the order page has opened, so the detail page can learn of it only by
  // asking again on return.
  demo.market.listings.find(({ id }) => id === 2001)!.status = 'offline'
  await back()
  await expectText('挂单不存在或已下架')
  await expect.element(button('立即报价')).not.toBeInTheDocument()
})

it('loads the listing again when the user has signed in', async () => {
  await relaunch(`${PAGE}?id=2001`)
  await tap('加入意向')
  await expectText('登录后即可加入「我的意向」')
  await tap('再看看')
  // Waits until the dialog has left the page before the sign-in that should trigger the reload.
  await vi.waitFor(() => expect(document.querySelector('[role=dialog]')).toBeNull())
  const listing = demo.market.listings.find(({ id }) => id === 2001)!
  // A figure that the first load can't have shown. Seeing 77 proves that the listing was fetched
  // again.
  listing.remainingQuantity = 77
  signIn(demo, '02')
  await expectText('库存：77斤')
})

it('opens the sign-in if the session has expired when goods are added to the intent list', async () => {
  signIn(demo, '02')
  await relaunch(`${PAGE}?id=2001`)
  // Only this one request reports an expired session. The page itself still takes the user for
  // signed in when the button is tapped.
  demo.once('app/trade/cart/add', expired)
  await tap('加入意向')
  await expectText('请先登录')
  await expect.poll(currentPagePath).toContain('/pages/login/index')
})
