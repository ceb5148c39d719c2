/*
 * Checks that the logistics centre falls back to the driver's view when the identity can't be
 * loaded.
 */
import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { connectDemo, offline } from '../../../tests/demo'
import CentrePage from './index.vue'

const { signIn } = startApp({ 'pages-logistics/index/index': CentrePage })

it('is a driver page for a driver of whom nothing has been heard yet', async () => {
  const demo = connectDemo('05')
  signIn(demo, '05')
  // Has to precede the launch, so that the page's request for the identity fails and the view
  // can't depend on its answer.
  demo.once('app/logistics/identity', offline)
  await relaunch('/pages-logistics/index/index')
  await expect.element(page.getByText('推荐运单').first()).toBeVisible()
})
