import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { connectDemo, offline } from '../../../tests/demo'
import FarmerHome from '../home.page.vue'

const { signIn } = startApp({ 'pages-tillpay/home/index': FarmerHome })

it('shows no figures without an answer, and loads again on a tap', async () => {
  const demo = connectDemo('03')
  demo.once('app/tillpay/home', offline)
  demo.once('app/tillpay/farmer/qr', offline)
  signIn(demo, '03')
  await relaunch('/pages-tillpay/home/index')

  const retry = page.getByRole('button', { name: '点此重试' })
  await expect.element(retry).toBeVisible()
  expect(document.body.textContent).not.toMatch(/￥|待认证|暂无/)
  await page.getByRole('button', { name: '出示' }).click() // loads the QR code again
  await expect.element(page.getByText('经纪人扫码后可关联你的农户身份')).toBeVisible()

  await page.getByRole('button', { name: '关闭' }).click()
  await retry.click()
  await expect.element(page.getByText('已认证')).toBeVisible()
  await expect.element(page.getByText('￥2.35')).toBeVisible()
})
