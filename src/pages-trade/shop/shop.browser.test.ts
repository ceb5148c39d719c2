/*
 * Drives the shop page, the shop list and the page of favourites in a browser, against a demo back
 * end. Each test starts signed in on the home page with a newly connected demo. A test prepares
 * special answers with demo.once before the step that sends the request, then checks what the user
 * sees. Most checks poll, because the pages load asynchronously.
 */
import { beforeEach, expect, it } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { currentPagePath } from '@/core/page/top-page'
import ShopPage from '@/pages-trade/shop.page.vue'
import { back, push, relaunch } from '@/platform/pages'
import { followed } from '../../../demo-backend/trade/shops'
import { startApp } from '../../../tests/app'
import { answering, connectDemo, serverError } from '../../../tests/demo'
import { button, expectText, tab, tap, textsOnPage } from '../../../tests/screen'
import FollowPage from './follow.page.vue'
import ListPage from './list.page.vue'

const { signIn } = startApp({
  'pages-trade/shop/index': ShopPage,
  'pages-trade/shop/list': ListPage,
  'pages-trade/shop/follow': FollowPage,
})

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  // Must come first: signIn needs the connection, and the tests prepare their answers on it.
  demo = connectDemo()
  signIn(demo, '06')
  await relaunch('/pages/index/index')
})

/**
 * Reads the page anew at each call, so the function itself can be handed to expect.poll.
 */
const names = () => textsOnPage('article .name')
const here = () => decodeURIComponent(currentPagePath())

it('updates the number of followers at once, and the list when the user goes back', async () => {
  await push('/pages-trade/shop/list')
  await tap('秦记蔬菜')
  await expectText('关注 214')
  await tap('+ 关注')
  await expectText('关注 215')
  // Looks into the data of the demo back end, because a number that changed only on the screen
  // would pass the check above.
  expect(followed(demo.market).get(106)).toContain('301')

  await back()
  await expect.element(page.getByRole('article').filter({ hasText: '秦记蔬菜' }).getByText('已关注')).toBeVisible()
})

it('shows the goods even if the shop itself has failed to load', async () => {
  demo.once('app/shop/index', serverError)
  await push('/pages-trade/shop/index?id=301')
  await expect.element(button('重试')).toBeVisible()
  await expect.element(button('永清油麦菜 冷棚 当日货')).toBeVisible()
})

it('reloads the goods when the active sorting is tapped again', async () => {
  await push('/pages-trade/shop/index?id=301')
  // Waits for the first load. Otherwise that load could use up the empty answer prepared next, and
  // the tap would prove nothing.
  await expect.poll(() => names().length).toBeGreaterThan(5)
  demo.once('app/trade/product/page', answering({ list: [], total: 0 }))
  await tap('综合')
  await expect.poll(names).toEqual([])
})

it('filters by a category and one of its grades once the choice is confirmed', async () => {
  // Makes the first load of the categories fail, so that the retry in the filter panel is tested,
  // too.
  demo.once('app/trade/category/tree', serverError)
  await push('/pages-trade/shop/index?id=301')
  // The end of the list must be reached before its names are kept for comparison.
  await expectText('没有更多了')
  const all = names()
  expect(all.length).toBeGreaterThan(5)

  await tap('筛选')
  await tap('类目加载失败，点此重试')
  await tap('通货')
  await tap('根茎类')
  // Choosing 根茎类 replaces the grades on offer, so 通货 disappears. Escape then drops the whole
  // choice, and the list stays as it was.
  await expect.element(button('通货')).not.toBeInTheDocument()
  await userEvent.keyboard('{Escape}')
  expect(names()).toEqual(all)

  await tap('筛选')
  await tap('根茎类')
  await tap('一级')
  await tap('完成')
  await expect.poll(names).toEqual(['莱西胡萝卜 三红 水洗 20公分以上', '白玉萝卜 水洗 单根1.5~2.5斤'])

  // Confirming without a change must keep the filters. Category and grade are then removed one by
  // one.
  await tap('筛选')
  await tap('完成')
  await expect.element(button('一级，移除')).toBeVisible()
  await tap('根茎类，移除')
  await tap('一级，移除')
  await expect.poll(names).toEqual(all)
})

it('removes a followed shop only if the back end has removed it', async () => {
  await push('/pages-trade/shop/follow')
  await expect.poll(names).toEqual(['孔记薯葱', '庆岭葱姜蒜', '青垄禾农产品'])
  // The answer true means that the shop is still followed, so its row must stay and no success may
  // be reported. The second attempt gets the regular answer.
  demo.once('app/shop/follow', answering(true))
  await tap(button('已关注').first())
  await expect.element(page.getByText('已取消关注')).not.toBeInTheDocument()
  await expect.poll(names).toHaveLength(3)

  await tap(button('已关注').first())
  await expect.poll(names).toEqual(['庆岭葱姜蒜', '青垄禾农产品'])
})

it('loads further pages when a page lacks shops that no longer exist', async () => {
  // Each page holds one shop and gives no total, so a short page can't be taken for the last. Only
  // the empty third page ends the list.
  for (const shopId of [301, 302]) {
    demo.once('app/shop/follow/page', answering({ list: [{ shopId, storeName: `店铺 ${shopId}` }] }))
  }
  demo.once('app/shop/follow/page', answering({ list: [] }))
  await push('/pages-trade/shop/follow')
  await expect.poll(names).toEqual(['店铺 301', '店铺 302'])
  await expectText('没有更多了')
})

it('removes a favourite product, and finds goods of a favourite category', async () => {
  await push('/pages-trade/shop/follow')
  await tap(tab('商品'))
  // A favourite with nothing on sale stays in the list and says so.
  await expect.element(page.getByRole('article').filter({ hasText: '寿光西芹' }).getByText('暂无在售')).toBeVisible()
  await tap(button('取消收藏').first())
  await expect.poll(names).toHaveLength(2)

  await tap(tab('品类'))
  await tap(button('找货').first())
  await expect.poll(here).toBe('/pages/hall/purchase')
})
