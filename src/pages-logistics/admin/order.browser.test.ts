/*
 * Runs the waybill monitor in a browser against the demo back end. Before each test, the page
 * loads without filters and its total is kept in `all`; the tests then compare the total after
 * filtering, searching or a failure with it.
 */
import { beforeEach, expect, it } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { dayAfter } from '@/core/format/days'
import { relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { connectDemo, offline } from '../../../tests/demo'
import { dialogButton, expectText, tap } from '../../../tests/screen'
import MonitorPage from './order.page.vue'

const { signIn } = startApp({ 'pages-logistics/admin/order/index': MonitorPage })

/**
 * Reads the total from the text on screen. If the page doesn't show it, the match is missing and
 * the result is NaN, which the test of a failed load relies on.
 */
const total = () => Number(/筛选运单：\s*(\d+)/.exec(document.body.innerText)?.[1])

let demo: ReturnType<typeof connectDemo>
let all: number

beforeEach(async () => {
  demo = connectDemo('10')
  signIn(demo, '10')
  await relaunch('/pages-logistics/admin/order/index')
  // Waits for the first load, as `all` would otherwise be NaN and no later comparison could hold.
  await expect.poll(total).toBeGreaterThan(10)
  all = total()
})

it('applies the filters only when the user taps 确定', async () => {
  await tap('筛选')
  await tap('昨日')
  // Closing with Escape must drop the choice of 昨日, so that 全部 is pressed when the filters open
  // again.
  await userEvent.keyboard('{Escape}')
  await tap('筛选')
  await expect.element(dialogButton('全部')).toHaveAttribute('aria-pressed', 'true')

  await tap('昨日')
  await tap('确定')
  await expectText(`数据截止 ${dayAfter(-1)}`)
  await expect.poll(total).toBeLessThan(all)
  await tap('昨日，移除')
  await expect.poll(total).toBe(all)
})

it('searches with the search key, and shows all waybills again once the text is deleted', async () => {
  const field = page.getByPlaceholder('搜索运单号/商户/司机/货品')
  await field.fill('皇冠梨')
  await userEvent.keyboard('{Enter}')
  await expect.poll(total).toBe(2)
  // Deleting the text needs no search key to take effect, unlike typing a word.
  await field.fill('')
  await expect.poll(total).toBe(all)
})

it('hides the sums until the filtered waybills have loaded', async () => {
  demo.once('app/logistics/admin/order/page', offline)
  await tap('运输中')
  // The former total belongs to the unfiltered list, so it must not stay beside the failed one.
  await expect.poll(total).toBeNaN()
  await tap('重试')
  await expect.poll(total).toBeLessThan(all)
})
