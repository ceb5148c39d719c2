import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { back, relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { connectDemo, refusing, serverError } from '../../../tests/demo'
import RiskPage from '../risk.page.vue'
import AdminPage from '@/pages-finance/admin.page.vue'

const { signIn } = startApp({ 'pages-finance/admin/index': AdminPage, 'pages-finance/risk/index': RiskPage })

const MERCHANTS = 'app/finance/ops/merchants'
const text = (content: string) => page.getByText(content, { exact: true })
const denying = async () => Response.json({ code: -2, msg: '' })

it('shows all figures or none, and removes them when the user loses the permission', async () => {
  const demo = connectDemo('09')
  signIn(demo, '09')
  demo.market.pledges.find(({ pledgeId }) => pledgeId === 8003)!.status = 20
  demo.once(MERCHANTS, serverError)
  await relaunch('/pages-finance/admin/index')
  await expect.element(text('网络或服务异常，请稍后重试')).toBeVisible()
  await expect.element(text('累计放款（元）')).not.toBeInTheDocument()
  await page.getByRole('button', { name: '重新加载' }).click()
  await expect.element(text('105,000.00')).toBeVisible()
  await expect.element(text('待审批 1 · 待登记 0 · 待放款 0')).toBeVisible()

  async function leaveAndComeBack() {
    await page.getByRole('article').getByRole('button').click()
    await expect.element(page.getByRole('heading', { name: 'pages-finance/warrant/detail/index' })).toBeVisible()
    await back()
  }
  demo.once(MERCHANTS, refusing('系统繁忙，请稍后再试'))
  await leaveAndComeBack()
  await expect.element(text('系统繁忙，请稍后再试')).toBeVisible()
  await expect.element(text('105,000.00')).toBeVisible()

  demo.once(MERCHANTS, denying)
  await leaveAndComeBack()
  await expect.element(text('当前账号无「融资管理」权限')).toBeVisible()
  await expect.element(text('请联系平台运营开通权限')).toBeVisible()
  await expect.element(text('105,000.00')).not.toBeInTheDocument()
})

it('tells merchants that they have no permission for the risk overview', async () => {
  signIn(connectDemo('06'), '06')
  await relaunch('/pages-finance/risk/index')
  await expect.element(text('当前账号无「风险管理」权限')).toBeVisible()
  await expect.element(text('仅融资管理岗可查看')).toBeVisible()
})
