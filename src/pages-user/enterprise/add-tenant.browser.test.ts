/*
 * Drives the forms for a new application and for a change of identities, from choosing identities
 * to the record in the demo back end. The tests look into that record through
 * `applications(demo.market)`, both to check what has arrived and to change it behind an open
 * page. Each one starts with a newly connected back end and with the list of applications open,
 * where a successful submission is expected to end.
 */
import { beforeEach, expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { currentPagePath } from '@/core/page/top-page'
import { push, relaunch } from '@/platform/pages'
import { applications } from '../../../demo-backend/accounts/applications'
import { startApp } from '../../../tests/app'
import { connectDemo, offline } from '../../../tests/demo'
import { button, expectText, row, tap } from '../../../tests/screen'
import AddTenantPage from './add-tenant.page.vue'
import IdentityPage from './identity-change.page.vue'

const ADD_TENANT = '/pages-user/enterprise/add-tenant'
const LIST = '/pages-user/enterprise/apply'

const { signIn } = startApp({
  'pages-user/enterprise/add-tenant': AddTenantPage,
  'pages-user/enterprise/identity-change': IdentityPage,
})

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  demo = connectDemo()
  signIn(demo, '01')
  await relaunch('/pages/index/index')
  await push(LIST)
})

const subjectType = () => row('入驻主体').getByRole('button', { pressed: true })

it('adjusts identities and legal form to each other once the user has confirmed them', async () => {
  await push(ADD_TENANT)
  await expect.element(subjectType()).toHaveTextContent('企业')
  await tap('选择')
  // The second identity is refused because it does not fit the first. Cancelling then drops the
  // first as well, which the count of 0 shows when the sheet opens again.
  await tap(/^经纪人/)
  await tap(/^商户/)
  await expectText('该身份与已选身份的主体类型不兼容')
  await tap('取消')
  await expectText('请选择入驻身份（可多选）')
  await expect.element(subjectType()).toHaveTextContent('企业')

  await tap('选择')
  await expect.element(button('确定（0）')).toBeVisible()
  // The adjustment works in both directions. Choosing this identity switches the form from company
  // to person; choosing the company again further down removes this identity, and keeps the one
  // that suits a company.
  await tap(/^本地种植户/)
  await tap('确定（1）')
  await expect.element(subjectType()).toHaveTextContent('个人')
  await tap('修改')
  await tap(/^商户/)
  await tap('确定（2）')
  await tap('企业')
  await expect.element(button('取消本地种植户')).not.toBeInTheDocument()
  await expect.element(button('取消商户（卖方）')).toBeVisible()
})

it('corrects a rejected application after it has loaded', async () => {
  demo.once('app/auth/myApplies', offline)
  await push(`${ADD_TENANT}?applyId=1231`)
  await tap('重试')
  const code = page.getByPlaceholder('请输入统一社会信用代码（18位）')
  // Differs from the accepted code below in its lower-case letters, which are an error. Spaces
  // around the code are not: they are trimmed before it is checked and sent.
  await code.fill('91130609ma0000399x')
  await tap('重新提交申请')
  await expect.element(page.getByRole('alert')).toHaveTextContent('统一社会信用代码格式不正确（18位，不含 I O S V Z）')
  await code.fill(' 91130609MA0000399X ')
  await tap('重新提交申请')
  await expectText('已重新提交，等待平台审核')
  await expect.poll(currentPagePath).toBe(LIST)
  // The correction goes into the same record, which is pending again. That is also why a new
  // application is blocked in the next step.
  expect(applications(demo.market).find(({ applyId }) => applyId === 1231)).toMatchObject({
    applyStatus: '0',
    licenseNumber: '91130609MA0000399X',
    onboardingRoleIds: [11, 14],
  })

  await push(ADD_TENANT)
  await expectText('已有待审核的申请')
  await tap('查看申请')
  await expect.poll(currentPagePath).toBe(LIST)
})

it('does not send an application that was already sent again on another phone', async () => {
  await push(`${ADD_TENANT}?applyId=1231`)
  await expect.element(button('重新提交申请')).toBeVisible()
  // Stands for the other phone: the record changes in the back end while the open page still shows
  // the rejected application and its button.
  applications(demo.market).find(({ applyId }) => applyId === 1231)!.applyStatus = '0'
  await tap('重新提交申请')
  await expectText('这条申请仍在审核中')
  await expect.element(button('重新提交申请')).not.toBeInTheDocument()
})

// The identities that the company holds are fixed in the sheet, and they don't count as a change,
// so the first submission is refused.
it('adds identities to those that a company has', async () => {
  demo.once('app/tenant/profile', offline)
  await push('/pages-user/enterprise/identity-change?tenantCode=100101')
  await tap('重试')
  await tap('提交审核')
  await expect.element(page.getByRole('alert')).toHaveTextContent('请至少新增一个身份')
  await tap('修改')
  await tap(/^商户/)
  await expectText('已持有的身份不能取消')
  await tap(/^经纪人/)
  await tap('确定（3）')
  await page.getByPlaceholder('联系电话（选填）').fill('12800000001')
  await tap('提交审核')
  await expect.element(page.getByRole('alert')).toHaveTextContent('联系电话格式不正确（11 位手机号）')
  await page.getByPlaceholder('联系电话（选填）').fill('')
  await tap('提交审核')
  await expectText('已提交，等待平台审核')
  const change = applications(demo.market).at(-1)
  // The whole set of identities is sent, not just the added one. A phone number that was cleared
  // is left out of the request, rather than sent as an empty string.
  expect(change).toMatchObject({ applyTenantCode: '100101', applyType: '4', onboardingRoleIds: [11, 13, 15] })
  expect(change).not.toHaveProperty('contactPhone')
})
