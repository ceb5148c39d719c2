/*
 * Checks in a browser that the insurance page, which holds two forms, guards their values with one
 * shared question when the user leaves.
 */
import { expect, it } from 'vitest'
import { pageStack, push, relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { connectDemo } from '../../../tests/demo'
import { field, tap } from '../../../tests/screen'
import InsurancePage from './apply.page.vue'

const { signIn } = startApp({ 'pages-finance/insurance/apply': InsurancePage })

it('asks only once before the values of both forms are lost', async () => {
  signIn(connectDemo(), '06')
  await relaunch('/pages/index/index')
  await push('/pages-finance/insurance/apply')
  // Fills one field of each form, so that both have something to lose.
  for (const name of ['保费', '理赔原因']) {
    await field(name).fill('500')
  }
  history.back()
  await tap('放弃')
  // A single 放弃 must be enough to get back to the index page.
  await expect.poll(() => pageStack()).toHaveLength(1)
})
