import { type Browser, chromium } from 'playwright-core'
import { afterAll, beforeAll, inject, it } from 'vitest'
import { createDemoBackend } from '../demo-backend/app'
import { requireChromium } from '../scripts/chromium'
import { type DemoPhone, openDemoPhone, sees } from './demo-phone'

const origin = inject('origin')
let browser: Browser

beforeAll(async () => {
  browser = await chromium.launch({ executablePath: requireChromium() })
})
afterAll(() => browser.close())

/** The merchant has two companies, 秦记 and 青垄禾. 秦记 is the current one throughout the test. */
it('a merchant with two companies always acts in the name of the right one', { timeout: 400_000 }, async () => {
  const { fetch } = createDemoBackend()
  const merchant = await openDemoPhone(browser, fetch)
  const buyer = await openDemoPhone(browser, fetch)
  const seller = await openDemoPhone(browser, fetch)
  const driver = await openDemoPhone(browser, fetch)
  async function opens({ page }: DemoPhone, as: string, path: string) {
    // Closing a sheet takes a step back in the browser's history. Until that is done, the browser would drop a new
    // navigation.
    await page.waitForFunction(() => !history.state?.isSpare)
    await page.goto(`${origin}/?as=${as}#/${path}`)
  }
  const inCard = ({ page }: DemoPhone, text: string) => page.getByRole('article').filter({ hasText: text })

  // 青垄禾 signs the contract for a sale, although the merchant's preferred seal is that of 秦记.
  await opens(merchant, '01', 'pages-user/signature/index')
  await inCard(merchant, '丰屿湾秦记').getByRole('button', { name: '设为常用' }).click()
  await inCard(merchant, '丰屿湾秦记').getByText('常用', { exact: true }).waitFor()
  await opens(merchant, '01', 'pages-trade/order/contract?id=4004&view=sell')
  await merchant.tap(['签署合同', '使用密码签署'])
  await sees(merchant, '我方：保定青垄禾农产品有限公司')
  await merchant.fillIn({ 登录密码: 'fyw123456' })
  await merchant.tap(['确认签署'])
  await sees(merchant, '您已签署，等待对方签署')
  await opens(buyer, '02', 'pages-trade/order/contract?id=4004&view=buy')
  await sees(buyer, '保定青垄禾农产品有限公司')
  await buyer.page.locator('img[alt=手写签名][src*="/4703/"]').waitFor()

  // 秦记 confirms a sale.
  await opens(merchant, '01', 'pages-trade/order/pending?id=4001&view=sell')
  await sees(merchant, '我方：秦记蔬菜')
  await merchant.tap(['确认成交', '确定'])
  await sees(merchant, '我是卖方')
  await opens(buyer, '02', 'pages-trade/order/contract?id=4001&view=buy')
  await sees(buyer, '丰屿湾秦记蔬菜商行')

  // 青垄禾 receives the money for its sale.
  await opens(merchant, '01', 'pages-trade/order/detail?id=4004&view=sell')
  await merchant.tap(['收款 ￥4350.00', '现金', '确定'])
  await sees(merchant, '已付清 · 已付 ￥4350.00')
  await opens(buyer, '02', 'pages-settlement/index/index')
  await inCard(buyer, '4,350.00').filter({ hasText: '青垄禾农产品' }).waitFor()

  // 青垄禾 orders a truck.
  await opens(merchant, '01', 'pages-trade/order/sell?tab=awaitShip')
  await inCard(merchant, '临海西兰花').getByRole('button', { name: '叫车' }).click()
  await sees(merchant, '我方：青垄禾农产品')
  await merchant.tap(['场外长途 市场 → 外埠城市，干线长途'])
  await merchant.fillIn({
    发货详细地址: 'A16档口',
    收货联系人: '厨房值班',
    收货联系电话: '13800000027',
    需求车型: ['4.2米冷藏车'],
    '意向运价 (元)': '420',
  })
  await merchant.tap(['确认发布 呼叫运力'])
  await sees(merchant, '发布成功')
  await opens(driver, '30', 'pages-logistics/driver/hall/index')
  await inCard(driver, '临海西兰花').getByRole('button').first().click()
  await sees(driver, 'A16档口', '青垄禾农产品')

  // 秦记 records a sale of radishes that was made at its stall.
  await opens(merchant, '01', 'pages-trade/order/evidence')
  await merchant.tap(['从我的商品选'])
  await merchant.page
    .getByRole('dialog')
    .getByRole('button', { name: /白玉萝卜/ })
    .click()
  await merchant.fillIn({ '数量 / 单位': '1200' })
  await merchant.tap(['点击选择买方企业'])
  await merchant.page.getByRole('dialog').getByRole('button', { name: /禾汀/ }).click()
  await merchant.tap(['确定', '生成交易凭证', '生成'])
  await sees(merchant, '待买方确认')
  await opens(buyer, '02', 'pages-trade/order/list')
  await inCard(buyer, '1200斤').filter({ hasText: '丰屿湾秦记蔬菜商行' }).waitFor()

  // 青垄禾 buys strawberries.
  await opens(merchant, '01', 'pages-trade/hall/detail?id=2020')
  await merchant.tap(['立即报价'])
  await merchant.page
    .getByRole('dialog')
    .getByRole('button', { name: /青垄禾/ })
    .click()
  await merchant.tap(['用这家企业采购'])
  await merchant.fillIn({ '采购数量（斤）': '20' })
  await merchant.tap(['提交采购单'])
  await opens(seller, '06', 'pages-trade/order/sell?tab=awaitConfirm')
  await inCard(seller, '丹东红颜草莓').filter({ hasText: '保定青垄禾农产品有限公司' }).waitFor()
})
