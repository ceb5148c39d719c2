/*
 * Runs the broker's own page in a browser and checks that the button to end the cooperation
 * appears only when the loaded status allows it. Each check for its absence first waits for
 * something else on the page, because a page that is still loading would pass as well.
 */
import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { connectDemo, offline } from '../../../tests/demo'
import { button, expectText, tap } from '../../../tests/screen'
import BrokerMine from './mine.page.vue'

const { signIn } = startApp({ 'pages-tillpay/broker/mine/index': BrokerMine })

it('offers to load the status again, and hides what depends on it until then', async () => {
  const demo = connectDemo('04')
  // Fails once only, so the tap on the retry button gets a real answer.
  demo.once('app/tillpay/status', offline)
  signIn(demo, '04')
  await relaunch('/pages-tillpay/broker/mine/index')

  await expect.element(button(/点此重试/)).toBeVisible()
  await expect.element(button('主动解约')).not.toBeInTheDocument()
  await tap(/点此重试/)
  await expect.element(button('主动解约')).toBeVisible()

  await tap('我的信息')
  await expectText('已绑定')
  await tap('关闭')
  await expect.element(page.getByText('已绑定')).not.toBeVisible()
})

it('does not offer to end a cooperation that has already ended', async () => {
  // For this user, the cooperation has already ended.
  signIn(connectDemo('33'), '33')
  await relaunch('/pages-tillpay/broker/mine/index')
  await expectText('经纪人')
  await tap('我的信息')
  await expectText('身份证')
  await expect.element(button('主动解约')).not.toBeInTheDocument()
})
