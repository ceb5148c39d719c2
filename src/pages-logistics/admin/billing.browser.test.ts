import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { daysOfMonth, monthName } from '@/core/format/calendar'
import { relaunch } from '@/platform/pages'
import { waybillsOf } from '../../../demo-backend/logistics/waybills'
import { startApp } from '../../../tests/app'
import { connectDemo } from '../../../tests/demo'
import BillingPage from './billing.page.vue'

const { signIn } = startApp({ 'pages-logistics/admin/billing/index': BillingPage })

const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
const said = (text: string | RegExp) => expect.element(page.getByText(text).first()).toBeVisible()

it('settles only amounts that were seen, and clears the selection when the month changes', async () => {
  const demo = connectDemo()
  signIn(demo, '10')
  await relaunch('/pages-logistics/admin/billing/index')
  const owed = waybillsOf(demo.market).filter(({ tenantCode }) => tenantCode === '100106')

  await button('有仓菌菇').click()
  owed[0]!.freight += 10 // the bill has grown since it was loaded
  await button('核销该户').click()
  await button('确定').click()
  await said(/待核销运费：.* → /)
  expect(owed.filter(({ freightId }) => freightId)).toEqual([])
  await button('知道了').click()
  await button('核销该户').click()
  await button('确定').click()
  await said('已完成核销 130 单')

  await button('选择商户').click()
  await button('全选').click()
  await button(/^账期/).click()
  await button(new RegExp(`^${monthName(daysOfMonth(-1)[0])}`)).click()
  await expect.element(button('核销商户')).not.toBeInTheDocument()
})
