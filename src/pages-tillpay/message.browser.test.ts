/*
 * Follows an unread message from the list to its detail and on to the order, with three real pages
 * registered so that the navigation between them works. The request that marks the message as read
 * is held back meanwhile, to show that nothing waits for it.
 */
import { expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { back, pageStack, relaunch } from '@/platform/pages'
import { messages } from '../../demo-backend/messages/news'
import { startApp } from '../../tests/app'
import { connectDemo, lateAnswer } from '../../tests/demo'
import { expectText, tab, tap } from '../../tests/screen'
import MessageDetail from '../pages-message/detail.page.vue'
import BrokerOrder from './broker/order/detail.page.vue'
import TillpayMessages from './message.page.vue'

const { signIn } = startApp({
  'pages-tillpay/message/index': TillpayMessages,
  'pages-message/detail/index': MessageDetail,
  'pages-tillpay/broker/order/detail': BrokerOrder,
})

it("opens the broker's own page of an order from an unread message", async () => {
  const demo = connectDemo('04')
  const news = messages(demo.market).find(({ title, userId }) => title === '农户驳回了采购单' && userId === 104)!
  // The message must be unread, or it would not appear in the tab 未读.
  news.read = false
  const mark = lateAnswer()
  demo.once('app/message/read', mark.answer)
  signIn(demo, '04')
  await relaunch('/pages-tillpay/message/index')

  await tap(tab('未读'))
  await expect.element(page.getByText('支付失败，请重新支付')).not.toBeInTheDocument()
  await tap(/农户驳回了采购单/)
  await tap(/查看订单/) // works before the message is marked as read
  await expectText(/^HT\d{8}9402/)
  expect(pageStack().at(-1)!.route).toBe('pages-tillpay/broker/order/detail')

  // Only now does the back end mark the message as read. Two steps back lead to the list, where
  // the tab 未读 is empty.
  mark.arrive()
  await vi.waitFor(() => expect(news.read).toBe(true))
  await back(2)
  await expectText('暂无禾田付消息')
})
