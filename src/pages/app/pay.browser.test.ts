/*
 * Opens the payment page with different queries and checks that the button, the price and the
 * warning about missing parameters agree. The query reaches the page through a provided frame, so
 * no app or router is started.
 */
import { expect, it } from 'vitest'
import { render } from 'vitest-browser-vue'
import { createFrame, pageFrameKey } from '@/platform/pages/frame'
import { button } from '../../../tests/screen'
import Pay from './pay.page.vue'

// The amount is in hundredths: 1234 shows as ￥12.34. A secret of one encoded space counts as
// missing, and an amount of 0 shows no price.
it.each([
  { query: 'merchantNo=M1&orderSn=DD1&secret=s&amount=1234', ready: true, amount: '￥12.34' },
  { query: 'merchantNo=M1&orderSn=DD1&secret=%20&amount=1234', ready: false, amount: '￥12.34' },
  { query: 'merchantNo=M1&orderSn=DD1&secret=s&amount=0', ready: false, amount: '' },
  { query: '', ready: false, amount: '' },
])('can pay with "$query": $ready', async ({ query, ready, amount }) => {
  const { container } = render(Pay, {
    global: { provide: { [pageFrameKey]: createFrame(`/pages/app/pay?${query}`) } },
  })
  const payButton = button('立即支付')
  await (ready ? expect.element(payButton).toBeEnabled() : expect.element(payButton).toBeDisabled())
  expect(container.querySelector('.price')?.textContent ?? '').toBe(amount)
  expect(container.textContent?.includes('支付参数缺失')).toBe(!ready)
})
