/*
 * Runs the farmer's account page in a browser against the demo back end and checks when the
 * balances appear and when the account is requested again. Both tests replace single answers of
 * `app/tillpay/account` through `demo.once`, then act on the page and wait for text on the screen.
 */
import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { answering, connectDemo, lateAnswer } from '../../../tests/demo'
import { expectText, tap } from '../../../tests/screen'
import FarmerAccount from '../account.page.vue'

const { signIn } = startApp({ 'pages-tillpay/account/index': FarmerAccount })

it('adds the balances once the account has loaded, if the rows were faster', async () => {
  const demo = connectDemo('03')
  const late = lateAnswer()
  // The amount is in fen, so 123456789 has to appear as 1,234,567.89.
  demo.once('app/tillpay/account', () => late.answer(answering({ receivedAmount: 123456789 })))
  signIn(demo, '03')
  await relaunch('/pages-tillpay/account/index')
  await expect.element(page.getByText('入账', { exact: true }).first()).toBeVisible()
  expect(document.body.textContent).not.toContain('￥')

  late.arrive()
  await expectText('1,234,567.89')
})

it('loads the account again with each search, even for the same days', async () => {
  const demo = connectDemo('03')
  signIn(demo, '03')
  await relaunch('/pages-tillpay/account/index')
  async function tapAndExpect(name: string, receivedAmount: number, text: string) {
    // Registered before the tap, so that the request of this tap gets the new amount. Without a
    // new request, the text would never appear.
    demo.once('app/tillpay/account', answering({ receivedAmount }))
    await tap(name)
    await expectText(text)
  }

  await tapAndExpect('7天', 123456789, '1,234,567.89')
  await tap('自定义')
  await tapAndExpect('查询', 223456789, '2,234,567.89')
  await tapAndExpect('查询', 323456789, '3,234,567.89')
})
