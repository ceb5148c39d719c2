/*
 * Runs the staff overview and the risk page against the demo back end, and replaces single answers
 * to see how the pages react to errors, refusals and a lost permission.
 */
import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import AdminPage from '@/pages-finance/admin.page.vue'
import { back, relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { connectDemo, refusing, serverError } from '../../../tests/demo'
import { expectHeading, expectText, tap } from '../../../tests/screen'
import RiskPage from '../risk.page.vue'

const { signIn } = startApp({ 'pages-finance/admin/index': AdminPage, 'pages-finance/risk/index': RiskPage })

const MERCHANTS = 'app/finance/ops/merchants'
/**
 * A normal HTTP response whose body carries the code -2. The page takes it as a missing
 * permission, not as a passing error.
 */
const denying = async () => Response.json({ code: -2, msg: '' })

it('shows all figures or none, and removes them when the user loses the permission', async () => {
  const demo = connectDemo('09')
  signIn(demo, '09')
  demo.market.pledges.find(({ pledgeId }) => pledgeId === 8003)!.status = 20
  // Only this one request fails, yet none of the other figures may appear until the reload
  // succeeds.
  demo.once(MERCHANTS, serverError)
  await relaunch('/pages-finance/admin/index')
  await expectText('网络或服务异常，请稍后重试')
  await expect.element(page.getByText('累计放款（元）')).not.toBeInTheDocument()
  await tap('重新加载')
  await expectText('105,000.00')
  await expectText('待审批 1 · 待登记 0 · 待放款 0')

  // Coming back makes the page load again. The replaced answer must be queued before this call, or
  // the reload gets the usual one.
  async function leaveAndComeBack() {
    await tap(page.getByRole('article').getByRole('button'))
    await expectHeading('pages-finance/warrant/detail/index')
    await back()
  }
  demo.once(MERCHANTS, refusing('系统繁忙，请稍后再试'))
  await leaveAndComeBack()
  await expectText('系统繁忙，请稍后再试')
  // A refused refresh shows its message and keeps the figures that were already there. The denied
  // one below has to remove them.
  await expectText('105,000.00')

  demo.once(MERCHANTS, denying)
  await leaveAndComeBack()
  await expectText('当前账号无「融资管理」权限')
  await expectText('请联系平台运营开通权限')
  await expect.element(page.getByText('105,000.00')).not.toBeInTheDocument()
})

it('tells merchants that they have no permission for the risk overview', async () => {
  signIn(connectDemo('06'), '06')
  await relaunch('/pages-finance/risk/index')
  await expectText('当前账号无「风险管理」权限')
  await expectText('仅融资管理岗可查看')
})
