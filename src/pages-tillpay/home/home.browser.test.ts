/*
 * Checks that the farmer's home page invents nothing when its requests fail, and recovers on a
 * tap.
 */
import { expect, it } from 'vitest'
import { relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { connectDemo, offline } from '../../../tests/demo'
import { button, expectText, tap } from '../../../tests/screen'
import FarmerHome from '../home.page.vue'

const { signIn } = startApp({ 'pages-tillpay/home/index': FarmerHome })

it('shows no figures without an answer, and loads again on a tap', async () => {
  const demo = connectDemo('03')
  // Both requests fail once, so each later attempt gets the demo's answer.
  demo.once('app/tillpay/home', offline)
  demo.once('app/tillpay/farmer/qr', offline)
  signIn(demo, '03')
  await relaunch('/pages-tillpay/home/index')

  const retry = button(/点此重试/)
  await expect.element(retry).toBeVisible()
  // An amount or a state such as 待认证 would pass for real data here.
  expect(document.body.textContent).not.toMatch(/￥|待认证|暂无/)
  await tap('出示') // loads the QR code again
  await expectText('经纪人扫码后可关联你的农户身份')

  await tap('关闭')
  await tap(retry)
  await expectText('已认证')
  await expectText(/￥2\.35/)
})
