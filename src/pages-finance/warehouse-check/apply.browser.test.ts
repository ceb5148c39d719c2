import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { connectDemo } from '../../../tests/demo'
import CheckPage from './apply.page.vue'

const { signIn } = startApp({ 'pages-finance/warehouse-check/apply': CheckPage })

it('offers only orders of the current company as evidence', async () => {
  signIn(connectDemo(), '01')
  await relaunch('/pages-finance/warehouse-check/apply')
  await page.getByRole('group', { name: '关联订单', exact: true }).getByRole('button').click()
  const options = page.getByRole('dialog')
  await expect.element(options.getByText(/DD\d+024/)).toBeVisible()
  await expect.element(options.getByText(/DD\d+022/)).not.toBeInTheDocument()
})
