/*
 * Runs the form for recording a deal in a real browser against the demo back end, signed in as a
 * seller. The first test follows one deal from choosing the buyer to the saved order and back. The
 * second follows the unit price as the unit and the product change. What is saved is read from the
 * demo's own orders, not from the screen.
 */
import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { back, relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { answering, connectDemo } from '../../../tests/demo'
import { button, dialogButton, expectHeading, expectText, field, row, tap } from '../../../tests/screen'
import EvidencePage from './evidence.page.vue'

const { signIn } = startApp({ 'pages-trade/order/evidence': EvidencePage })

it('records a deal once the seller has confirmed it, and stays filled in for the next one', async () => {
  const demo = connectDemo()
  const written = () => demo.market.orders.filter(({ id }) => id > 100_000)
  signIn(demo, '01')
  await relaunch('/pages-trade/order/evidence')
  await expectText(/当前企业：丰屿湾秦记/) // the seller has two companies

  await tap('点击选择买方企业')
  await tap(/禾汀/)
  await page.getByPlaceholder('搜索企业名称 / 企业编号').fill('塘汐')
  await expect.element(button('确定')).toBeDisabled() // the chosen company is not among the results
  await tap(/塘汐/)
  await tap('确定')

  await tap('从我的商品选')
  await expect.element(button(/白玉萝卜/)).toBeVisible()
  await expect.element(button(/硬粉西红柿/)).not.toBeInTheDocument() // sold by the seller's other company
  await page.getByPlaceholder('搜索商品名称').fill('大白菜')
  await tap(/徐水大白菜/)
  await field('数量 / 单位').fill('1200')
  await field('成交单价（元/斤）').fill('0.55')
  // 1200 × 0.55 = 660.00, the same amount that the saved order must have below.
  await expectText('660.00')

  await tap('生成交易凭证')
  // Cancelling the confirmation must write nothing and leave the button ready for another try.
  await tap('取消')
  await expect.element(button('生成交易凭证')).toBeEnabled()
  expect(written()).toEqual([])

  await tap('生成交易凭证')
  await tap('生成')
  await expectHeading('pages-trade/order/detail')
  // The test never typed the site: the page has filled it in.
  expect(written()).toMatchObject([{ buyerTenantCode: '100204', amount: 660, siteText: 'A12' }])
  await back()
  await expect.element(field('数量 / 单位')).toHaveValue('1200')

  // An answer without data names no order to open, so the list of sales is shown instead.
  demo.once('app/trade/order/evidence', answering(null))
  await tap('生成交易凭证')
  await tap('生成')
  await expectHeading('pages-trade/order/sell')
})

it('fills in the list price only for its own unit, and keeps a typed price', async () => {
  signIn(connectDemo(), '01')
  await relaunch('/pages-trade/order/evidence')
  const amount = row('数量 / 单位')
  async function chooseUnit(name: string) {
    await tap(amount.getByRole('button'))
    await tap(dialogButton(name))
  }
  await tap('从我的商品选')
  await tap(/徐水大白菜/)
  await expect.element(field('成交单价（元/斤）')).toHaveValue('0.56')
  // 0.56 is a price per 斤 and would be wrong for a bag, so it is cleared. The 28 typed next
  // differs from the list price, so it survives the change to 筐.
  await chooseUnit('袋')
  await expect.element(field('成交单价（元/袋）')).toHaveValue('')
  await field('成交单价（元/袋）').fill('28')
  await chooseUnit('筐')
  await expect.element(field('成交单价（元/筐）')).toHaveValue('28')

  await field('数量 / 单位').fill('60')
  await tap('从我的商品选')
  await tap(/徐水大白菜/)
  await expect.element(field('成交单价（元/斤）')).toHaveValue('0.56')
  await expect.element(field('数量 / 单位')).toHaveValue('') // the old quantity was in baskets
  // The price outlasts the relaunch. It also still counts as the list price, because the change to
  // 吨 clears it.
  await relaunch('/pages-trade/order/evidence')
  await expect.element(field('成交单价（元/斤）')).toHaveValue('0.56')
  await chooseUnit('吨')
  await expect.element(field('成交单价（元/吨）')).toHaveValue('')
})
