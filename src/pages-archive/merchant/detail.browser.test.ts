import { beforeEach, expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { pageStack, push, relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { connectDemo, offline } from '../../../tests/demo'
import DetailPage from './detail.vue'

const { signIn } = startApp({ 'pages-archive/merchant/detail': DetailPage })

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  demo = connectDemo('08')
  signIn(demo, '08')
  await relaunch('/pages-archive/merchant/search')
})

const topPage = () => pageStack().at(-1)?.route

it('stays after a lost request, to ask again', async () => {
  demo.once('app/archive/merchant/100101', offline)
  await push('/pages-archive/merchant/detail?tenantCode=100101')
  const retry = page.getByRole('button', { name: '重试' })
  await expect.element(retry).toBeVisible()
  await new Promise((resolve) => setTimeout(resolve, 1000))
  expect(topPage()).toBe('pages-archive/merchant/detail')

  await retry.click()
  await expect.element(page.getByRole('heading', { name: '统计数据' })).toBeVisible()
})

it('leaves by itself when it is refused', async () => {
  await push('/pages-archive/merchant/detail?tenantCode=9')
  await expect.element(page.getByText('没有这个商户的档案').first()).toBeVisible()
  await expect.poll(topPage, { timeout: 3000 }).toBe('pages-archive/merchant/search')
})
