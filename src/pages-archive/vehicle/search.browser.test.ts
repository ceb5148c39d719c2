/*
 * Runs the search and detail pages in a browser against the demo back end. It covers both ways to
 * a vehicle, a scanned code and a typed plate, and what the search shows when there is no match.
 */
import { beforeEach, expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { pageStack, relaunch } from '@/platform/pages'
import { openPage } from '@/utils/router'
import { codeLink } from '../../../demo-backend/common/scan'
import { startApp } from '../../../tests/app'
import { connectDemo } from '../../../tests/demo'
import { expectHeading, expectText, tap } from '../../../tests/screen'
import DetailPage from './detail.page.vue'
import SearchPage from './search.page.vue'

const { signIn } = startApp({ 'pages-archive/vehicle/search': SearchPage, 'pages-archive/vehicle/detail': DetailPage })

let demo: ReturnType<typeof connectDemo>

// Starting from the index page gives the page stack a known bottom entry, which the check of the
// stack relies on.
beforeEach(async () => {
  demo = connectDemo('08')
  signIn(demo, '08')
  await relaunch('/pages/index/index')
})

/**
 * Opens the search as a scan would, with the text of the code in the parameter `raw`.
 */
const openScanned = (type: string, objectNo: string) =>
  openPage('/pages-archive/vehicle/search', { raw: codeLink(location.origin, type, objectNo) })

it('opens the vehicle of a scanned code in place of the search', async () => {
  await openScanned('vehicle.archive', '琼B5D611')
  await expectHeading(/琼B 5D611/)
  // The search must have left the stack, so that going back from the vehicle leads to the index.
  expect(pageStack().map(({ route }) => route)).toEqual(['pages/index/index', 'pages-archive/vehicle/detail'])
})

// One code has the right type but a plate that is not found, the other has a type that is not a
// vehicle.
it.each([
  ['vehicle.archive', '京A00000'],
  ['merchant.archive', '100101'],
])(
  'stays open if it finds nothing for the code %s %s, and finds a plate that is typed with a space',
  async (type, objectNo) => {
    await openScanned(type, objectNo)
    await expectText('请通过搜索或者扫码')
    await page.getByPlaceholder('车牌').fill('琼B 5D611')
    await tap('琼B 5D611')
    await expectHeading('常跑信息')
  },
)

it('says that nothing was found only after the search has finished', async () => {
  await openPage('/pages-archive/vehicle/search')
  await page.getByPlaceholder('车牌').fill('京A00000')
  const missing = page.getByText('没有找到匹配的车辆')
  // Reads the page at once, without retrying, to catch a message that appears too early. The next
  // line then waits for it.
  expect(missing.elements()).toEqual([])
  await expect.element(missing).toBeVisible()
})
