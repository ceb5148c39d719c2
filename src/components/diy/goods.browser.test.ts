/*
 * Tests the shop, listing and category widgets on their own, with the demo back end behind them.
 * Answers can be held back or made to fail, which shows how the buttons behave while a request is
 * open and after it has failed.
 */
import { expect, it } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { intents } from '../../../demo-backend/trade/cart'
import { answering, connectDemo, lateAnswer, offline } from '../../../tests/demo'
import { button, expectToast, tap } from '../../../tests/screen'
import CategoryGrid from './category-grid.vue'
import Listing from './listing.vue'
import Shop from './shop.vue'
import '@/app/styles/variables.css'
import '@/app/styles/base.css'
import '@/app/styles/elements.css'

const SHOP = { itemData: { data: [{ shopId: 301, name: '秦记蔬菜' }] } }

it('follows and unfollows a shop, and shows the state that the back end has', async () => {
  const { once } = connectDemo('02')
  render(Shop, { props: SHOP })
  await tap('+ 关注')
  await expectToast('已关注')
  await tap('已关注')
  await expectToast('已取消关注')

  once('app/shop/follow', offline)
  // The failed request must leave the button as it was, or the second tap below would not find it.
  await tap('+ 关注')
  await expectToast('网络连接失败，请检查网络后重试')
  once('app/shop/follow', answering(null))
  await tap('+ 关注')
  await expect.element(button('已关注')).toBeEnabled()
})

it('adds a listing to the intent list once, however often the user taps', async () => {
  const { market, once } = connectDemo('02')
  const late = lateAnswer()
  once('app/trade/cart/add', late.answer)
  render(Listing, { props: { itemData: { data: [{ id: 2001, variety: '大白菜', listPrice: 3000, unit: '吨' }] } } })
  // A 吨 has 2000 斤, so 3000 per 吨 is 1.50 per 斤.
  await expect.element(page.getByRole('article')).toHaveTextContent('￥3000.00/吨≈1.50 元/斤')

  const add = button('加入我的意向')
  // Both clicks happen before the held answer arrives, so the second one meets an open request.
  // The later tap is told that the listing is already there, and the back end holds one entry.
  await add.dblClick()
  late.arrive()
  await expectToast('已加入我的意向')
  await tap(add)
  await expectToast('已在「我的意向」里了')
  expect(intents(market)).toHaveLength(1)
})

// A category without a name keeps its cell with an empty label. The 全部 cell is there unless
// `showAll` is exactly false.
it.each([
  { params: { showAll: false }, cells: ['叶菜', ''] },
  { params: {}, cells: ['叶菜', '', '全部'] },
])('shows the categories as $cells with $params', async ({ params, cells }) => {
  const { container } = render(CategoryGrid, { props: { itemData: { params, data: [{ name: '叶菜' }, {}] } } })
  expect([...container.querySelectorAll('button span')].map((cell) => cell.textContent)).toEqual(cells)
})
