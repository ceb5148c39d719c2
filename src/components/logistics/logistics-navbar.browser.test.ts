/*
 * Checks the title of the logistics navbar and where its back button leads, with the navbar itself
 * standing in as the page. Two pages are stacked, the upper one is inspected, and then the user
 * goes back.
 */
import { expect, it } from 'vitest'
import { pageStack, push, relaunch } from '@/platform/pages'
import type { PageUrl } from '@/routes'
import { startApp } from '../../../tests/app'
import { connectDemo } from '../../../tests/demo'
import { expectHeading, tap } from '../../../tests/screen'
import LogisticsNavbar from './logistics-navbar.vue'

const { signIn } = startApp({
  'pages-logistics/driver/hall/index': LogisticsNavbar,
  'pages-logistics/order/detail/index': LogisticsNavbar,
})

const HALL = '/pages-logistics/driver/hall/index'
const DETAIL = '/pages-logistics/order/detail/index'

// In the last row both pages are waybill details. Going back then leads to the home page, not to
// the other waybill.
it.each<[below: PageUrl, top: PageUrl, title: string, back: string]>([
  [DETAIL, `${HALL}?driverType=LONG_HAUL`, '货源大厅', 'pages-logistics/order/detail/index'],
  [HALL, `${DETAIL}?id=5001`, '查看运单', 'pages-logistics/driver/hall/index'],
  [`${DETAIL}?id=5001`, `${DETAIL}?id=5002`, '查看运单', 'pages/index/index'],
])('above %s, gives the page %s the title %s, and goes back to %s', async (below, top, title, back) => {
  signIn(connectDemo('05'), '05')
  await relaunch(below)
  await push(top)
  await expectHeading(title)
  await tap('返回')
  await expect.poll(() => pageStack().at(-1)!.route).toBe(back)
})
