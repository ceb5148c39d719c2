/*
 * Tests the market page with its tabs for prices, sellers and auctions, signed in as account 02 on
 * a new demo back end each time. The tests move between tabs and pages and check what survives:
 * category, filters, scroll position and stars. The order of the price board is read from
 * positions on the screen, so most checks poll until the layout has settled.
 */
import { beforeEach, expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { relaunch } from '@/platform/pages'
import { openPage } from '@/utils/router'
import { startApp } from '../../../tests/app'
import { connectDemo, offline } from '../../../tests/demo'
import { button, expectText, tab, tap } from '../../../tests/screen'
import MarketPage from './purchase.page.vue'

const MARKET = '/pages/hall/purchase'

const { user, signIn } = startApp({ 'pages/hall/purchase': MarketPage })

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  demo = connectDemo()
  signIn(demo, '02')
  await relaunch(MARKET)
})

/**
 * The names on the price board, from top to bottom. CSS moves starred ones up, so the order in the document may differ.
 */
function varieties() {
  // The frame that is shown is the only one searched. Rows are then sorted by their top edge, the
  // smallest first.
  const rows = [...document.querySelectorAll('.frame.shown article')]
  const top = (row: Element) => row.getBoundingClientRect().top
  return rows.sort((a, b) => top(a) - top(b)).map((row) => row.querySelector('.name button')?.textContent)
}

it('keeps the category and the filters of each tab, but clears its keyword', async () => {
  await tap('全部分类')
  await tap('柑橘类')
  await expect.poll(varieties).toEqual(['砂糖橘', '沃柑', '脐橙', '蜜柚'])
  await page.getByPlaceholder('搜品类名').fill('沃')
  await expect.poll(varieties).toEqual(['沃柑'])

  await tap(tab('竞拍'))
  await tap('筛选')
  await tap('竞价中')
  await tap('需方招标')
  await tap('完成')
  // The two filters together match nothing. Removing 需方招标 further down leaves 竞价中, which does find
  // an auction.
  await expectText('暂无竞拍')

  await tap(tab('找货'))
  // Four varieties again means that the keyword 沃 is gone while the category 柑橘类 has stayed.
  await expect.poll(varieties).toHaveLength(4)
  await expect.element(button('水果-柑橘类')).toBeVisible()
  await tap(tab('竞拍'))
  await tap('需方招标，移除')
  await expectText('栖霞红富士 75# 整间出库')
  await expect.element(button('竞价中，移除')).toBeVisible()
})

it('opens the sellers of a category from any tab, and returns to the prices of that category', async () => {
  // Leaves the page on another tab, so that the link below has to change the tab as well as the
  // category.
  await tap(tab('卖货'))
  await openPage('/pages/index/index')
  await openPage(MARKET, { view: 'company', categoryId: 100101, categoryName: '叶菜类', categoryPath: '蔬菜-叶菜类' })
  await expectText('秦记蔬菜')
  await expect.element(tab('找货')).toHaveAttribute('aria-selected', 'true')
  // Going back leads from the sellers to the price board, which must have taken over the category
  // of the link.
  await tap('返回')
  await expect.element(button('蔬菜-叶菜类')).toBeVisible()
  await expect.poll(() => varieties()[0]).toBe('大白菜')
})

it("shows the certificates of a seller's goods", async () => {
  await tap(page.getByRole('article').filter({ hasText: '大白菜' }).getByRole('button', { name: '找货' }))
  const seller = page.getByRole('article').filter({ hasText: '秦记蔬菜' })
  await tap(seller.getByRole('button', { name: '看资质' }).first())
  await expect.element(page.getByRole('dialog', { name: '商品资质' }).getByText('农残速测报告')).toBeVisible()
})

it('returns to the same position on the price board', async () => {
  const row = page.getByRole('article').filter({ hasText: '草莓' })
  await expect.element(row).toBeInTheDocument()
  // Centres the row, so that the board is scrolled away from its top where the list is long
  // enough. The distance measured next is what has to be restored.
  row.element().scrollIntoView({ block: 'center' })
  const { top } = row.element().getBoundingClientRect()
  await tap(row.getByRole('button', { name: '找货' }))
  await tap('返回')
  // With a precision of 0 digits, the position may differ by less than half a pixel.
  await expect.poll(() => row.element().getBoundingClientRect().top).toBeCloseTo(top, 0)
})

it('moves a starred variety to the top at once, even if the list cannot be refreshed', async () => {
  await expect.poll(() => varieties()[0]).toBe('大白菜')
  // The next request for the board fails, so the new order cannot come from the back end and must
  // be worked out on the page.
  demo.once('app/trade/price/board', offline)
  await tap('收藏胡萝卜')
  await expect.poll(() => varieties().slice(0, 2)).toEqual(['胡萝卜', '大白菜'])
})

it('keeps sellers and filters after the sign-in, and then offers to contact the sellers', async () => {
  // Continues as a guest, who can see and filter the sellers but is not offered to contact them.
  user.clear()
  await openPage('/pages/index/index')
  await openPage(MARKET, { view: 'company', categoryId: 10010101, categoryName: '大白菜' })
  await tap('筛选')
  await tap('一级')
  await expect.element(button('＋ 关注').first()).toBeVisible()
  await expect.element(button('联系商户').first()).not.toBeInTheDocument()

  // The page is not opened again after the sign-in. It has to show the new buttons by itself and
  // keep the filter 一级.
  signIn(demo, '02')
  await expect.element(button('联系商户').first()).toBeVisible()
  await expect.element(button('一级，移除')).toBeVisible()
})
