/*
 * Runs the broker's home page in a browser and checks what it shows while answers are missing, and
 * that its message card can be tapped. Failed requests are simulated by `offline`, each for one
 * answer only.
 */
import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { currentPagePath } from '@/core/page/top-page'
import { relaunch } from '@/platform/pages'
import { startApp } from '../../../../tests/app'
import { connectDemo, offline } from '../../../../tests/demo'
import { button, expectText, tap } from '../../../../tests/screen'
import BrokerHome from '../home.page.vue'

const { signIn } = startApp({ 'pages-tillpay/broker/home': BrokerHome })

it('shows figures and contact card only after an answer, but the card even without a phone number', async () => {
  const demo = connectDemo()
  demo.once('app/tillpay/broker/home', offline)
  signIn(demo, '04')
  await relaunch('/pages-tillpay/broker/home')

  await expect.element(button(/点此重试/)).toBeVisible()
  expect(document.body.textContent).not.toMatch(/￥|待签约|暂无/)

  // This time only the status fails. It holds the phone number, so the card must open without one.
  demo.once('app/tillpay/status', offline)
  await tap('出示') // loads the data again
  await expectText('农户可扫码保存经纪人联系方式')
  await tap('关闭')
  await expectText('已签约')
})

it('opens the messages wherever the user taps their card', async () => {
  signIn(connectDemo(), '04')
  await relaunch('/pages-tillpay/broker/home')
  // `force` skips the checks before the click, so it lands at the position of the text even if
  // another element covers it.
  await page.getByText('农户驳回了采购单').click({ force: true })
  await expect.poll(currentPagePath).toBe('/pages-tillpay/message/index')
})
