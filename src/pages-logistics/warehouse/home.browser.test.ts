/*
 * Checks that the warehouse home page takes a failed request for an unknown answer and not for "no
 * warehouse", both on the first visit and on the return from another page.
 */
import { expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { back, push, relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { connectDemo, offline } from '../../../tests/demo'
import { expectText, tap } from '../../../tests/screen'
import CentrePage from './home.page.vue'

const { signIn } = startApp({ 'pages-logistics/warehouse/home/index': CentrePage })

const CENTRE = '/pages-logistics/warehouse/home/index'
const HAS_WAREHOUSE = 'app/warehouse/has-warehouse'

it('does not tell tenants to rent a room just because a request has failed', async () => {
  const demo = connectDemo('25')
  signIn(demo, '25')
  demo.once(HAS_WAREHOUSE, offline)
  await relaunch(CENTRE)
  await expectText('110000 斤')
  await tap('重试')
  const storing = page.getByText('入库', { exact: true })
  await expect.element(storing).toBeVisible()
  await expectText('4 待办')

  await push('/pages-logistics/warehouse/todo/index')
  // The page should look the same before and after this failure, so only the spy can show that the
  // request was made. Without the poll, the checks below might run too early to prove anything.
  const request = vi.fn(offline)
  demo.once(HAS_WAREHOUSE, request)
  await back()
  await expect.poll(() => request).toHaveBeenCalled()
  await expect.element(storing).toBeVisible()
  await expect.element(page.getByText('还没有仓库，先申请租赁')).not.toBeInTheDocument()
})
