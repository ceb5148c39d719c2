import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { pageStack, push, relaunch } from '@/platform/pages'
import { startApp } from '../../tests/app'
import { connectDemo } from '../../tests/demo'
import HistoryPage from './booking-my.page.vue'

const { signIn } = startApp({ 'pages-quality/booking-my/index': HistoryPage })

const button = (name: string) => page.getByRole('button', { name, exact: true })
const statuses = () => [...document.querySelectorAll('article .status')].map(({ textContent }) => textContent)

it('applies tabs and filters, and shows all bookings of the tab again when a filter is removed', async () => {
  signIn(connectDemo('22'), '22')
  await relaunch('/pages-quality/booking-my/index')
  await expect.poll(statuses).toContain('已入场')

  await button('已结束').click()
  await expect.poll(statuses).toEqual(['已爽约'])

  await button('筛选').click()
  await button('出场').click()
  await button('完成').click()
  await expect.element(page.getByText('没有找到匹配的预约')).toBeVisible()

  await button('出场，移除').click()
  await expect.poll(statuses).toEqual(['已爽约'])
})

it('goes back to the booking form if the user came from there', async () => {
  signIn(connectDemo('12'), '12')
  await relaunch('/pages/index/index')
  await push('/pages-logistics/driver/booking/index')
  await push('/pages-quality/booking-my/index')
  await button('去预约').click()
  await expect
    .poll(() => pageStack().map(({ route }) => route))
    .toEqual(['pages/index/index', 'pages-logistics/driver/booking/index'])
})
