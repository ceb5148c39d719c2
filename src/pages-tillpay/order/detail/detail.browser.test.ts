/*
 * Runs the order page in a browser against the demo back end, and changes the order while the page
 * is open. The page has to notice this before it confirms anything, and again when the app returns
 * to the foreground.
 */
import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { h } from 'vue'
import { ORDER_STATUS } from '@/domain/tillpay-order'
import { pageStack, relaunch } from '@/platform/pages'
import { changeOrder, payOrder, rejectOrder, submitOrder } from '../../../../demo-backend/tillpay/orders'
import { orders } from '../../../../demo-backend/tillpay/seed-orders'
import { startApp } from '../../../../tests/app'
import { connectDemo } from '../../../../tests/demo'
import { dialogButton, expectText, tap } from '../../../../tests/screen'
import OrderDetail from '../detail.page.vue'

const { signIn } = startApp({
  'pages-tillpay/order/detail': OrderDetail,
  'pages-tillpay/order/list': () => h('p', '我的采购订单'),
})

it('confirms only the weight and price that the farmer has seen', async () => {
  const demo = connectDemo('03')
  signIn(demo, '03')
  const order = orders(demo.market).find(({ id }) => id === 9403)!
  await relaunch('/pages-tillpay/order/detail?id=9403')
  await tap('确认订单')

  // Meanwhile the order is rejected on another phone. The broker changes it and submits it again.
  rejectOrder(demo.market, order, '少记了一筐')
  const { purchaseTime, transactionLocation, items } = order
  // 250 × 2.35 makes the new total 587.50, which the page must set against the 673.28 that the
  // farmer saw.
  changeOrder(demo.market, order, {
    farmerUserId: order.farmerUserId,
    productCode: items[0]!.productCode,
    quantity: 250,
    unitPrice: 2.35,
    purchaseTime,
    transactionLocation,
    attachmentUrls: [],
  })
  submitOrder(demo.market, order)

  const answer = dialogButton('确认')
  await tap(answer)
  await expectText(/总价：￥673\.28 → ￥587\.50/)
  // The dialog was opened before the change, so agreeing to it must leave the order unconfirmed.
  expect(order.orderStatus).toBe(ORDER_STATUS.SUBMITTED)

  // Closing the notice counts as having seen the new facts, so the second attempt goes through.
  await tap('知道了')
  await tap('确认订单')
  await tap(answer)
  await expectText('我的采购订单')
  expect(order.orderStatus).toBe(ORDER_STATUS.CONFIRMED)
  expect(pageStack()).toHaveLength(1) // the list has replaced the order's page, which was the only one
})

it('shows that a payment has started when the farmer comes back to the app', async () => {
  const demo = connectDemo('03')
  signIn(demo, '03')
  await relaunch('/pages-tillpay/order/detail?id=9404')
  await expectText('待结算')
  payOrder(
    demo.market,
    orders(demo.market).find(({ id }) => id === 9404)!,
  )
  // The payment was made directly in the demo market, so the page learns of it only by loading the
  // order again on this event.
  document.dispatchEvent(new Event('visibilitychange'))
  await expect.element(page.getByText('支付中', { exact: true }).first()).toBeVisible()
})
