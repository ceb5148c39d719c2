/*
 * Runs the list of companies, the page of a single application and the company profile together in
 * the browser, with the demo back end behind them. Each test gets a newly connected back end and a
 * signed-in user before the app returns to the start page, and some sign in as another user whose
 * data suits the case. The tests look mainly at what happens between pages: whether a change on
 * one reaches the other, how many stay open, and whose typed values are restored.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { resubmitApplication } from '@/api/applications'
import { currentPagePath } from '@/core/page/top-page'
import { createErrand } from '@/core/request/errand'
import { back, relaunch } from '@/platform/pages'
import { useOrgStore } from '@/store/org'
import { openPagePaths, startApp } from '../../../tests/app'
import { answering, connectDemo, offline, refusing, serverError } from '../../../tests/demo'
import { button, expectText, tap, textsOnPage } from '../../../tests/screen'
import ApplyPage from './apply.page.vue'
import DetailPage from './detail.page.vue'
import IdentityPage from './identity-change.page.vue'
import ProfilePage from './profile.page.vue'

const LIST = '/pages-user/enterprise/apply'
const DETAIL = '/pages-user/enterprise/detail'
const PROFILE = '/pages-user/enterprise/profile'

const { signIn } = startApp({
  'pages-user/enterprise/apply': ApplyPage,
  'pages-user/enterprise/detail': DetailPage,
  'pages-user/enterprise/identity-change': IdentityPage,
  'pages-user/enterprise/profile': ProfilePage,
})

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  demo = connectDemo()
  signIn(demo, '01')
  await relaunch('/pages/index/index')
})

const names = () => textsOnPage('.card .name')

describe('the list of companies', () => {
  // The list needs both requests: without one of them it would look complete while companies or
  // their status were lacking.
  it.each([
    { path: 'app/auth/publish-tenants', happen: refusing('系统繁忙，请稍后再试') },
    { path: 'app/auth/myApplies', happen: offline },
  ])('offers a retry if $path has failed', async ({ path, happen }) => {
    demo.once(path, happen)
    await relaunch(LIST)
    await tap('重试')
    await expect.poll(names).toHaveLength(3)
  })

  it('appears without the shops, and without what the user may not see', async () => {
    demo.once('app/shop/mine', serverError)
    // A 403 means that the user has no right to the applications, and a retry would not help. The
    // list therefore appears without them, unlike after the network failure in the test above.
    demo.once('app/auth/myApplies', async () => Response.json({ code: 403, msg: '没有权限' }))
    await relaunch(LIST)
    await expect.poll(names).toEqual(['保定青垄禾农产品有限公司', '丰屿湾秦记蔬菜商行'])
  })

  it('shows a corrected application as pending, and so does its own page', async () => {
    await relaunch(LIST)
    await tap('保定秦记净菜加工有限公司')
    await tap('修改并重新提交')
    expect(currentPagePath()).toBe('/pages-user/enterprise/add-tenant?applyId=1231')
    const correction = { subjectType: '3', companyName: '保定秦记净菜加工有限公司', roleIds: [11] }
    // The page of the form is not part of this test's app, so the correction is sent through the
    // API while the detail page waits underneath.
    await resubmitApplication({ ...correction, applyId: 1231 }, createErrand())

    // Makes the detail page fail when it updates itself on return. It has to offer a retry, as its
    // former content still shows the application as rejected.
    demo.once('app/auth/myApplies', offline)
    await back()
    await tap('更新失败，点此重试')
    await expect.element(button('撤回申请')).toBeVisible()
    await back()
    await expectText('待审核')
    await expect.element(button('撤回申请 ›')).toBeVisible()
  })
})

it('opens a rejected change of identities in the form for such changes', async () => {
  signIn(demo, '02')
  await relaunch(`${DETAIL}?applyId=1242`)
  await tap('修改并重新提交')
  // The pattern ends with "&" because further parameters follow the company's code.
  expect(currentPagePath()).toMatch(/^\/pages-user\/enterprise\/identity-change\?tenantCode=100201&/)
  await expect.element(button('取消商户（卖方）')).toBeVisible()
})

it('replaces the page when the user opens another application of the company', async () => {
  signIn(demo, '06')
  await relaunch(`${DETAIL}?applyId=1241`)
  await tap(/首次入驻/)
  await expect.poll(currentPagePath).toBe(`${DETAIL}?applyId=1204`)
  await tap(/身份变更/)
  // Two applications were opened one after the other, yet a single page is open: each replaced the
  // one before, so the way back does not lead through all of them.
  await expect.poll(openPagePaths).toEqual([`${DETAIL}?applyId=1241`])
})

describe('the company profile', () => {
  const phone = page.getByPlaceholder('联系电话（选填）')

  it('cannot be saved before it has loaded', async () => {
    demo.once('app/tenant/profile', offline)
    await relaunch(PROFILE)
    await expect.element(button('重试')).toBeVisible()
    // Saving an empty form would overwrite the stored profile, so the button must not exist until
    // the profile has arrived.
    await expect.element(button('保 存')).not.toBeInTheDocument()
    demo.once('app/tenant/profile', answering({ data: { tenantCode: '100101', contactPhone: '13800000009' } }))
    await tap('重试')
    await expect.element(phone).toHaveValue('13800000009')
  })

  it('restores typed values only for the company that they belong to', async () => {
    await relaunch(PROFILE)
    // Typed but not saved: the page is left with this value, which belongs to company 100101.
    await phone.fill('13900000009')
    await relaunch('/pages/index/index')
    await useOrgStore().switchTo({ id: '100102', tenantCode: '100102' })
    await relaunch(PROFILE)
    // Waits for the name of the company first, so that the phone number is compared after the
    // profile has loaded.
    await expectText('保定青垄禾农产品有限公司')
    await expect.element(phone).toHaveValue('13800000001')

    await useOrgStore().switchTo({ id: '100101', tenantCode: '100101' })
    await relaunch(PROFILE)
    await expectText('丰屿湾秦记蔬菜商行')
    await expect.element(phone).toHaveValue('13900000009')
  })
})
