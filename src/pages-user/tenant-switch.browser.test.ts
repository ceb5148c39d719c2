/*
 * Runs the pages that switch the user's company against a demo back end. Each test starts from a
 * new demo, signed in as account 01 with the mine page open, and then pushes the page that it
 * needs. A switch is judged from outside: by the tenant code and token in the user store, by the
 * choice that is marked on the page, and by the headers of the next request. Answers set with
 * demo.once have to be in place before the request that they are meant for.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { fetchMyTenants } from '@/api/tenants'
import { get } from '@/core/request/request'
import { push, relaunch } from '@/platform/pages'
import { openPagePaths, startApp } from '../../tests/app'
import { answering, connectDemo, lateAnswer, offline, serverError } from '../../tests/demo'
import { button, expectText, tap, textsOnPage } from '../../tests/screen'
import PurchaseForm from '../pages-inventory/purchase/form.page.vue'
import OrgPage from './org-switch.page.vue'
import TenantPage from './tenant-switch.page.vue'

const TENANTS = '/pages-user/tenant-switch/index'
const ORGS = '/pages-user/org-switch/index'
const FORM = '/pages-inventory/purchase/form'
const PROFILE = 'app/auth/profile'

const { user, signIn } = startApp({
  'pages-user/tenant-switch/index': TenantPage,
  'pages-user/org-switch/index': OrgPage,
  'pages-inventory/purchase/form': PurchaseForm,
})

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  demo = connectDemo()
  signIn(demo, '01')
  await relaunch('/pages/mine/index')
})

/**
 * An array rather than one text, so that a check also fails if two choices are marked at once or
 * none is.
 */
const marked = () => textsOnPage('.choice.on b')

it('opens the home tab for the new company, and ignores late answers for the former one', async () => {
  const late = lateAnswer()
  // This has to be set before fetchProfile is called, so that the request for the former company
  // takes the held answer.
  demo.once(PROFILE, late.answer)
  const formerProfile = user.fetchProfile()
  const { token } = user

  await push(TENANTS)
  await tap(/青垄禾/)
  await expectText('已切到保定青垄禾农产品有限公司')
  await expect.poll(openPagePaths).toEqual(['/pages/index/index'])
  // The old profile arrives after the switch has finished. Awaiting its request makes sure that
  // the store has had its chance to take the stale data before the checks below.
  late.arrive()
  await formerProfile

  // The spy still lets the request through. It is there to read the headers that were really sent,
  // which must carry the new token and 100102 as the organisation.
  const request = vi.spyOn(globalThis, 'fetch')
  await get(PROFILE)
  const headers = new Headers(request.mock.calls[0]![1]!.headers)
  request.mockRestore()
  expect(user.token).not.toBe(token)
  expect(headers.get('Authorization')).toBe(`Bearer ${user.token}`)
  expect(headers.get('X-Org-Id')).toBe('100102')
  expect(user.userInfo?.tenantCode).toBe('100102')
})

it.each([TENANTS, ORGS] as const)(
  'asks on %s before it leaves a form that is half filled in, and keeps its values',
  async (address) => {
    const supplier = page.getByPlaceholder('产地代办 / 一级批发商')
    await push(FORM)
    await supplier.fill('老王')
    await push(address)
    await tap(/青垄禾/)
    await tap('先不切换')
    // Declining the question must leave the user in 100101. The next two taps then accept it and
    // lead to 100102.
    expect(user.userInfo?.tenantCode).toBe('100101')
    await tap(/青垄禾/)
    await tap('切换')
    await expect.poll(() => user.userInfo?.tenantCode).toBe('100102')

    // What was typed belongs to one company. The form is empty in 100102, and 老王 is back once the
    // user returns to 100101.
    await relaunch(FORM)
    await expect.element(supplier).toHaveValue('')
    await push(TENANTS)
    await tap(/秦记/)
    await expect.poll(() => user.userInfo?.tenantCode).toBe('100101')
    await relaunch(FORM)
    await expect.element(supplier).toHaveValue('老王')
  },
)

it.each([TENANTS, ORGS] as const)('on %s, removes a company that the user has left', async (address) => {
  await push(address)
  await expect.element(button(/青垄禾/)).toBeVisible()
  const person = demo.market.people.find(({ userId }) => userId === 101)!
  // The list is already on screen, so the page still offers the company and learns from the failed
  // switch that it has to go.
  person.tenants = ['100101']
  await tap(/青垄禾/)
  await expectText('你不在这家企业')
  await expect.element(button(/青垄禾/)).not.toBeInTheDocument()
})

it('keeps the company if the switch fails, or if the user taps the current one', async () => {
  const { token } = user
  await push(TENANTS)
  await tap(/秦记/)
  // The failure is set after the tap on the current company, so it meets the switch to the other
  // one.
  demo.once('app/auth/org-switch', serverError)
  await tap(/青垄禾/)
  await expectText('服务器繁忙，请稍后重试')
  expect([openPagePaths().at(-1), user.token, marked()]).toEqual([TENANTS, token, ['丰屿湾秦记蔬菜商行']])
})

it('switches again if only the back end has switched to the company', async () => {
  const [first, other] = await fetchMyTenants()
  // The list flags the second company as current, while the user store still belongs to the first.
  // The tap must not be ignored on the strength of that flag alone.
  demo.once(
    'app/auth/tenants',
    answering([
      { ...first, current: false },
      { ...other, current: true },
    ]),
  )
  await push(TENANTS)
  await tap(/青垄禾/)
  await expect.poll(() => user.userInfo?.tenantCode).toBe('100102')
})

it('finds a company by a part of its credit code', async () => {
  demo.once('app/auth/tenants', offline)
  await push(TENANTS)
  await tap('企业列表加载失败，点此重试')
  // The spaces around the keyword and its lower case must not matter: one of the two companies
  // still matches.
  await page.getByPlaceholder('搜索企业名称 / 企业编号 / 信用代码').fill(' ma0000102x ')
  await expectText(/共 1 家（已筛选，全部 2 家）/)
  await page.getByPlaceholder('搜索企业名称 / 企业编号 / 信用代码').fill('没有')
  await expectText('没有匹配的企业，换个关键词试试')
})

it('switches to one organisation, or to the view of all', async () => {
  await push(ORGS)
  await expect.poll(marked).toEqual(['跨法人汇总视图'])
  await tap(/青垄禾/)
  await expect.poll(marked).toEqual(['保定青垄禾农产品有限公司'])
  await tap(/跨法人汇总视图/)
  await expectText('已切换到汇总视图')
  await expect.poll(marked).toEqual(['跨法人汇总视图'])
})

it("never shows the next user the former one's companies", async () => {
  await push(ORGS)
  await expectText(/青垄禾/)
  signIn(demo, '02')
  // With the list request failing, the page has no new data for account 02, so anything left over
  // from account 01 would show.
  demo.once('app/auth/orgs', offline)
  await relaunch(ORGS)
  await expectText(/组织列表加载失败，/)
  expect(page.getByText(/青垄禾/).elements()).toEqual([])
  expect(marked()).toEqual([])
})
