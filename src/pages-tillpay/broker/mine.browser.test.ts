import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { connectDemo, offline } from '../../../tests/demo'
import BrokerMine from './mine.page.vue'

const { signIn } = startApp({ 'pages-tillpay/broker/mine/index': BrokerMine })
const button = (name: string) => page.getByRole('button', { name })

it('offers to load the status again, and hides what depends on it until then', async () => {
  const demo = connectDemo('04')
  demo.once('app/tillpay/status', offline)
  signIn(demo, '04')
  await relaunch('/pages-tillpay/broker/mine/index')

  await expect.element(button('点此重试')).toBeVisible()
  await expect.element(button('主动解约')).not.toBeInTheDocument()
  await button('点此重试').click()
  await expect.element(button('主动解约')).toBeVisible()

  await button('我的信息').click()
  await expect.element(page.getByText('已绑定')).toBeVisible()
  await button('关闭').click()
  await expect.element(page.getByText('已绑定')).not.toBeVisible()
})

it('does not offer to end a cooperation that has already ended', async () => {
  signIn(connectDemo('33'), '33')
  await relaunch('/pages-tillpay/broker/mine/index')
  await expect.element(page.getByText('经纪人', { exact: true })).toBeVisible()
  await button('我的信息').click()
  await expect.element(page.getByText('身份证')).toBeVisible()
  await expect.element(button('主动解约')).not.toBeInTheDocument()
})
