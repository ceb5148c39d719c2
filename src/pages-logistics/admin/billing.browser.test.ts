/*
 * Runs the monthly billing page in a browser against the demo back end, and changes a bill between
 * loading and settling it.
 */
import { expect, it } from 'vitest'
import { daysOfMonth, monthName } from '@/core/format/calendar'
import { relaunch } from '@/platform/pages'
import { waybillsOf } from '../../../demo-backend/logistics/waybills'
import { startApp } from '../../../tests/app'
import { connectDemo } from '../../../tests/demo'
import { button, expectText, tap } from '../../../tests/screen'
import BillingPage from './billing.page.vue'

const { signIn } = startApp({ 'pages-logistics/admin/billing/index': BillingPage })

it('settles only amounts that the user has seen, and clears the selection when the month changes', async () => {
  const demo = connectDemo()
  signIn(demo, '10')
  await relaunch('/pages-logistics/admin/billing/index')
  // These are the back end's own waybill objects, so the test can raise an amount and later see
  // whether anything was settled.
  const owed = waybillsOf(demo.market).filter(({ tenantCode }) => tenantCode === '100106')

  await tap('有仓菌菇')
  owed[0]!.freight += 10 // the bill has grown since it was loaded
  await tap('核销该户')
  await tap('确定')
  await expectText(/待核销运费：.* → /)
  // The first attempt must only report the old and new amounts. No waybill has a `freightId` yet;
  // the second attempt, after the user has seen the new amount, settles them.
  expect(owed.filter(({ freightId }) => freightId)).toEqual([])
  await tap('知道了')
  await tap('核销该户')
  await tap('确定')
  await expectText('已完成核销 130 单')

  await tap('选择商户')
  await tap('全选')
  await tap(/^账期/)
  // Picks the previous month by the name that the page shows for its first day.
  await tap(new RegExp(`^${monthName(daysOfMonth(-1)[0])}`))
  await expect.element(button('核销商户')).not.toBeInTheDocument()
})
