/*
 * Opens the logistics centre in a browser for different accounts and checks what it shows when the
 * identity, a banner or the current waybill answers in a special way. Each test prepares its
 * answer before `relaunch`, since the page sends its requests on opening.
 */
import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { currentPagePath } from '@/core/page/top-page'
import { relaunch } from '@/platform/pages'
import { startApp } from '../../tests/app'
import { answering, connectDemo, lateAnswer, offline } from '../../tests/demo'
import { expectText, tap } from '../../tests/screen'
import CentrePage from './index.page.vue'

const { signIn } = startApp({ 'pages-logistics/index/index': CentrePage })

it('shows the driver page to a driver whose identity could not be loaded', async () => {
  const demo = connectDemo('05')
  signIn(demo, '05')
  demo.once('app/logistics/identity', offline)
  await relaunch('/pages-logistics/index/index')
  await expectText(/推荐运单/)
})

it('opens the link of a banner', async () => {
  const demo = connectDemo('30')
  signIn(demo, '30')
  // The query is part of the check: the path after the tap must equal the whole link, including
  // `direction=2`.
  const linkUrl = '/pages-logistics/driver/booking/index?direction=2'
  demo.once('app/banner/list', answering([{ bannerId: 1, title: '出场先预约', linkType: 2, linkUrl }]))
  await relaunch('/pages-logistics/index/index')
  await tap(page.getByText('出场先预约'))
  await expect.poll(currentPagePath).toBe(linkUrl)
})

it('hides the loads until the current waybill above them has loaded', async () => {
  const demo = connectDemo('05')
  signIn(demo, '05')
  const current = lateAnswer()
  demo.once('app/logistics/order/page', current.answer)
  await relaunch('/pages-logistics/index/index')
  const grab = page.getByText('立刻抢单').first()
  // The button is in the document before the current waybill has arrived, but hidden. Checking for
  // its presence first proves that the loads had come and were being held back.
  await expect.element(grab).toBeInTheDocument()
  await expect.element(grab).not.toBeVisible()
  current.arrive()
  await expect.element(grab).toBeVisible()
  await expectText('最新运单信息')
})
