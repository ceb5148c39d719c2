/*
 * Opens the warehouse check form in a browser, signed in as company 01 of the demo, and looks at
 * which orders its picker offers.
 */
import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { connectDemo } from '../../../tests/demo'
import { row, tap } from '../../../tests/screen'
import CheckPage from './apply.page.vue'

const { signIn } = startApp({ 'pages-finance/warehouse-check/apply': CheckPage })

it('offers only orders of the current company as evidence', async () => {
  signIn(connectDemo(), '01')
  await relaunch('/pages-finance/warehouse-check/apply')
  await tap(row('关联订单').getByRole('button'))
  const options = page.getByRole('dialog')
  // An order that must appear is awaited first; the check for absence below would also pass while
  // the dialog is still empty.
  await expect.element(options.getByText(/DD\d+024/)).toBeVisible()
  await expect.element(options.getByText(/DD\d+022/)).not.toBeInTheDocument()
})
