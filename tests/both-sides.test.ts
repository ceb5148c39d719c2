import { type Browser, chromium } from 'playwright-core'
import { afterAll, beforeAll, inject, it } from 'vitest'
import { createDemoBackend } from '../demo-backend/app'
import { requireChromium } from '../scripts/chromium'
import { goesBack, openDemoPhone, sees } from './demo-phone'

const origin = inject('origin')
let browser: Browser

beforeAll(async () => {
  browser = await chromium.launch({ executablePath: requireChromium() })
})
afterAll(() => browser.close())

/** In this test, the order changes from 6000 斤 at ￥0.56 to 5000 斤 at ￥0.60. */
it('when both sides edit an order at once, nobody agrees to unseen changes', { timeout: 180_000 }, async () => {
  const { fetch } = createDemoBackend()
  const seller = await openDemoPhone(browser, fetch)
  const buyer = await openDemoPhone(browser, fetch)

  // Both sides edit the order. The seller is faster, so the buyer sees the new price before their own change is sent.
  await seller.page.goto(`${origin}/?as=01#/pages-trade/order/sell?tab=awaitConfirm`)
  await sees(seller, '徐水大白菜', '待你确认')
  await seller.tap(['去确认', '改价'])
  await buyer.page.goto(`${origin}/?as=02#/pages-trade/order/detail?id=4001&view=buy`)
  await sees(buyer, '待卖方确认')
  await buyer.tap(['改信息'])
  await buyer.fillIn({ 采购数量: '5000' })
  await seller.fillIn({ '新单价（元/斤）': '0.6' })
  await seller.tap(['确定'])
  await sees(seller, '待买方确认')
  await buyer.tap(['确定'])
  await sees(buyer, '单价：￥0.56/斤 → ￥0.60/斤')
  await buyer.tap(['知道了', '确定'])
  await sees(buyer, '待卖方确认', '￥3000.00')

  // Now the seller has to confirm the order. Just before they do, the buyer changes the delivery address.
  await goesBack(seller, '待你确认')
  await seller.tap(['去确认', '确认成交'])
  await sees(seller, '本次确认不扣减库存')
  await buyer.tap(['改信息'])
  await buyer.fillIn({ 收货地址: '太原市小店区' })
  await buyer.tap(['确定'])
  await sees(buyer, '太原市小店区')
  await seller.tap(['确定'])
  await sees(seller, '→ 太原市小店区')
  await seller.tap(['知道了', '确定'])
  await sees(seller, '收款 ￥3000.00')

  // The buyer's page still offers to edit the order. The back end refuses, and the page shows the next step.
  await buyer.tap(['改信息', '确定'])
  await sees(buyer, '订单状态已变化')
  await buyer.page.getByRole('dialog').getByRole('button', { name: '取消', exact: true }).click()
  await sees(buyer, '去支付 ￥3000.00')
})
