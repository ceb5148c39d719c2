import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { pageStack, push, relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { connectDemo } from '../../../tests/demo'
import InsurancePage from './apply.page.vue'

const { signIn } = startApp({ 'pages-finance/insurance/apply': InsurancePage })

it('asks only once before the values of both forms are lost', async () => {
  signIn(connectDemo(), '06')
  await relaunch('/pages/index/index')
  await push('/pages-finance/insurance/apply')
  for (const name of ['保费', '理赔原因']) {
    await page.getByRole('group', { name, exact: true }).getByRole('textbox').fill('500')
  }
  history.back()
  await page.getByRole('button', { name: '放弃', exact: true }).click()
  await expect.poll(() => pageStack()).toHaveLength(1)
})
