import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { push, relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { answering, connectDemo } from '../../../tests/demo'
import { button, expectHeading, tap } from '../../../tests/screen'
import AfterSalePage from './after-sale.page.vue'
import ReviewPage from './review.page.vue'

const { signIn } = startApp({ 'pages-trade/order/after-sale': AfterSalePage, 'pages-trade/order/review': ReviewPage })

let demo: ReturnType<typeof connectDemo>

function connect(account: string) {
  demo = connectDemo()
  signIn(demo, account)
  return demo.market.orders.find(({ id }) => id === 4011)!
}

it('keeps the typed refund while the user looks at an exchange, and returns to the order', async () => {
  const order = connect('02')
  await relaunch('/pages-trade/order/detail?id=4011')
  await push('/pages-trade/order/after-sale?id=4011&view=buy')
  const amount = page.getByPlaceholder('不超过已付金额')
  await expect.element(amount).toHaveValue('920.00')
  await amount.fill('23')
  await tap(/^换货/)
  await expect.element(amount).not.toBeInTheDocument()
  await tap(/^退款/)
  await expect.element(amount).toHaveValue('23')

  await page.getByPlaceholder('写清问题，便于对方处理').fill(' 少了十把 ')
  await tap('提交申请')
  await expectHeading('pages-trade/order/detail')
  expect(order.afterSale).toMatchObject({ refundAmount: 23, reason: '少了十把' })
})

it('allows a refund of money that was paid while the form was open', async () => {
  const order = connect('02')
  Object.assign(order, { payStatus: 0, paidAmount: 0 })
  await relaunch('/pages-trade/order/after-sale?id=4011&view=buy')
  await page.getByPlaceholder('写清问题，便于对方处理').fill('少了十把')
  await page.getByPlaceholder('不超过已付金额').fill('23')
  Object.assign(order, { payStatus: 2, paidAmount: 920 }) // the seller has just recorded a cash payment
  await tap('提交申请')
  await expectHeading('pages-trade/order/list') // the form has closed, so the answer has arrived
  expect(order.afterSale).toMatchObject({ refundAmount: 23 })
})

it('keeps the typed text, and leads to the case that the other side has opened meanwhile', async () => {
  const order = connect('02')
  await relaunch('/pages-trade/order/after-sale?id=4011&view=buy')
  const reason = page.getByPlaceholder('写清问题，便于对方处理')
  await reason.fill('少了十把')
  order.afterSale = { afterSaleId: 4601, reason: '货款一直没到', refundAmount: 0, createTime: '' }
  await tap('提交申请')
  await expect.element(button('售后进度')).toBeVisible()
  await expect.element(reason).toHaveValue('少了十把')
})

it('opens the case instead of the form if the other side has opened one already', async () => {
  connect('02').afterSale = { afterSaleId: 4601, reason: '货款一直没到', refundAmount: 0, createTime: '' }
  await relaunch('/pages-trade/order/after-sale?id=4011&view=buy')
  await expectHeading('pages-trade/order/after-sale-detail')
})

it('allows a new request after a closed case', async () => {
  connect('02')
  const closed = { id: 4011, myRole: 'buy', paidAmount: 920, canAfterSale: true, afterSale: { afterSaleId: 4602 } }
  demo.once('app/trade/order/detail', answering(closed))
  await relaunch('/pages-trade/order/after-sale?id=4011&view=buy')
  await expect.element(button('提交申请')).toBeVisible()
})

it("opens the seller's orders if there is no page to go back to", async () => {
  const order = connect('01')
  await relaunch('/pages-trade/order/after-sale?id=4011&view=sell')
  await page.getByPlaceholder('写清问题，便于对方处理').fill('货款一直没到')
  await tap('提交争议')
  await expectHeading('pages-trade/order/sell')
  expect(order.disputed).toBe(1)
})

it('reviews the buyer, and opens the finished orders', async () => {
  const order = connect('01')
  await relaunch('/pages-trade/order/review?id=4011&view=sell')
  await page.getByPlaceholder('付款是否及时、沟通是否顺畅').fill('付款快 ')
  await tap('提交评价')
  await expectHeading('pages-trade/order/sell')
  await expect.poll(() => location.hash).toContain('tab=done')
  expect(order.reviews).toMatchObject([{ side: 'sell', rating: 5, content: '付款快 ' }])
})
