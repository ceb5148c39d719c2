import { beforeEach, expect, it } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { dayAfter } from '@/core/format/days'
import { relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { connectDemo, offline } from '../../../tests/demo'
import MonitorPage from './order.page.vue'

const { signIn } = startApp({ 'pages-logistics/admin/order/index': MonitorPage })

const button = (name: string) => page.getByRole('button', { name, exact: true })
const said = (text: string | RegExp) => expect.element(page.getByText(text).first()).toBeVisible()
const total = () => Number(/筛选运单：\s*(\d+)/.exec(document.body.innerText)?.[1])

let demo: ReturnType<typeof connectDemo>
let all: number

beforeEach(async () => {
  demo = connectDemo('10')
  signIn(demo, '10')
  await relaunch('/pages-logistics/admin/order/index')
  await expect.poll(total).toBeGreaterThan(10)
  all = total()
})

it('applies the filters only when the user taps 确定', async () => {
  await button('筛选').click()
  await button('昨日').click()
  await userEvent.keyboard('{Escape}')
  await button('筛选').click()
  await expect
    .element(page.getByRole('dialog').getByRole('button', { name: '全部' }))
    .toHaveAttribute('aria-pressed', 'true')

  await button('昨日').click()
  await button('确定').click()
  await said(`数据截止 ${dayAfter(-1)}`)
  await expect.poll(total).toBeLessThan(all)
  await button('昨日，移除').click()
  await expect.poll(total).toBe(all)
})

it('searches with the search key, and shows all waybills again once the text is deleted', async () => {
  const field = page.getByPlaceholder('搜索运单号/商户/司机/货品')
  await field.fill('皇冠梨')
  await userEvent.keyboard('{Enter}')
  await expect.poll(total).toBe(2)
  await field.fill('')
  await expect.poll(total).toBe(all)
})

it('hides the sums until the filtered waybills have loaded', async () => {
  demo.once('app/logistics/admin/order/page', offline)
  await button('运输中').click()
  await expect.poll(total).toBeNaN()
  await button('重试').click()
  await expect.poll(total).toBeLessThan(all)
})
