/*
 * Runs the order list against a demo back end and checks cancelling, deleting and filtering by
 * what the broker sees. Each test connects a demo of its own and signs in before it opens the
 * list, and the `status` in the address picks the view. `demo.once` replaces the answer to a
 * single request, and changes to `demo.market` stand for what happens elsewhere in the meantime.
 */
import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { ORDER_STATUS } from '@/domain/tillpay-order'
import { push } from '@/platform/pages'
import { submitOrder } from '../../../../demo-backend/tillpay/orders'
import { orders } from '../../../../demo-backend/tillpay/seed-orders'
import { startApp } from '../../../../tests/app'
import { connectDemo, offline } from '../../../../tests/demo'
import { button, dialogButton, expectText, tab, tap } from '../../../../tests/screen'
import OrderList from './list.page.vue'

const { signIn } = startApp({ 'pages-tillpay/broker/order/list': OrderList })

it('cancels several orders, and keeps those selected that could not be cancelled', async () => {
  const demo = connectDemo()
  signIn(demo, '04')
  await push('/pages-tillpay/broker/order/list?status=4')
  await expect.element(button('选择 葛长顺 | 草莓')).toBeVisible()
  // A tap on the counter selects both orders of the tab. Paying takes one order at a time, so the
  // page asks for a choice.
  await tap('已选 0 项')
  await tap('去支付')
  await expectText('请选择一笔订单支付')

  // Only the request for order 9404 fails. The other order is cancelled and leaves the list, so
  // the counter falls from 2 to 1 and 9404 stays selected for another attempt.
  demo.once('app/tillpay/broker/order/9404/cancel', offline)
  await tap('取消订单')
  await expectText('确认取消选中的 2 笔订单吗？')
  await tap(dialogButton('取消订单'))
  await expect.element(button('选择 葛长顺 | 菠菜')).not.toBeInTheDocument()
  await expect.element(button('已选 1 项')).toHaveAttribute('aria-pressed', 'true')

  await tap(tab('支付失败'))
  // `canPick` allows selecting in this tab too, since a failed payment can be repeated. Cancelling
  // is refused all the same.
  await tap('选择 葛长顺 | 菠菜')
  await tap('取消订单')
  await expectText('仅未支付订单可以取消')
})

it('does not delete an order that was submitted on another phone', async () => {
  const demo = connectDemo()
  signIn(demo, '04')
  const order = orders(demo.market).find(({ id }) => id === 9401)!
  await push('/pages-tillpay/broker/order/list?status=1')
  await tap(button('删除').first())
  // The dialog is already open, so the page still takes the order for a draft. Confirming has to
  // notice the new state instead of deleting.
  submitOrder(demo.market, order) // on another phone
  await tap(dialogButton('删除'))
  await expectText('状态：草稿 → 待农户确认')
  await tap('知道了')
  await expect.element(page.getByText('菠菜 120kg')).not.toBeInTheDocument()
  expect(order.orderStatus).toBe(ORDER_STATUS.SUBMITTED)
})

it('resets the filter by invoice when the tab changes', async () => {
  signIn(connectDemo(), '04')
  await push('/pages-tillpay/broker/order/list')
  await tap(tab('已支付'))
  await expectText('草莓 30kg')
  await tap('开票失败')
  await expectText('菠菜 240kg')
  await expect.element(page.getByText('草莓 30kg')).not.toBeInTheDocument()
  // Leaving 已支付 drops 开票失败. Otherwise 草莓 30kg, which that filter hides, would still be missing on
  // return.
  await tap(tab('支付中'))
  await expectText('菠菜 188.2kg')
  await tap(tab('已支付'))
  await expectText('草莓 30kg')
})
