/*
 * Drives the lease pages in a browser against a demo back end, and checks both what the user sees
 * and what the demo market has stored. `beforeEach` connects `demo` anew, then each test signs in
 * a demo user, opens a page with `relaunch` and works through visible texts. `demo.once` replaces
 * a single answer of one endpoint, so the call after it reaches the normal demo again. Tests also
 * read or change `demo.market` directly, which the open page does not notice until it next asks
 * the back end.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { currentPagePath } from '@/core/page/top-page'
import { relaunch } from '@/platform/pages'
import { demands, leases } from '../../../../demo-backend/warehouse/leases'
import { startApp } from '../../../../tests/app'
import { answering, connectDemo, lostAnswer, offline, refusing } from '../../../../tests/demo'
import { button, expectText, tab, tap, waitAfterRefresh } from '../../../../tests/screen'
import ApplyPage from './apply.page.vue'
import HallPage from './hall.page.vue'
import InfoPage from './info.page.vue'
import MinePage from './mine.page.vue'

/**
 * The contract page is not registered here, so tests that end there check just the address.
 */
const { signIn } = startApp({
  'pages-logistics/warehouse/lease/apply': ApplyPage,
  'pages-logistics/warehouse/lease/hall': HallPage,
  'pages-logistics/warehouse/lease/mine': MinePage,
  'pages-logistics/warehouse/lease/info': InfoPage,
})

let demo: ReturnType<typeof connectDemo>

/** User 01 has two companies. This makes the one with an empty room the current one. */
beforeEach(() => {
  demo = connectDemo()
  // `reverse` works in place, so the market itself keeps the new order of the companies.
  demo.market.people.find(({ phonenumber }) => phonenumber === '13800000001')!.tenants.reverse()
})

it('accepts a request once, even if the answer is lost, and opens the contract', async () => {
  signIn(demo, '01')
  await relaunch('/pages-logistics/warehouse/lease/hall')
  await tap(button('我能租').first())
  await tap('确认接单')
  await expectText('请选择用于出租的库位')
  // Confirming without a room has created nothing. The two leases were there before, so the new
  // one will be at index 2.
  expect(leases(demo.market)).toHaveLength(2)

  await tap(/^2号保鲜库 · B02/)
  // The back end carries out the request, but the page never learns of it. That is why the number
  // of leases rises to 3 while the sheet stays open.
  demo.once('app/warehouse/lease/demand/accept', lostAnswer)
  await tap('确认接单')
  await vi.waitFor(() => expect(leases(demo.market)).toHaveLength(3))
  await expect.element(page.getByRole('dialog', { name: '选择出租库位' })).toBeVisible()
  await waitAfterRefresh()
  await tap('取消')
  await expectText(/可能已经成功，可在「租赁信息」核对/)
  // Both the sheet and this question have a button 取消, so it is looked up within the dialog. It
  // keeps the sheet open for the second attempt.
  await tap(page.getByRole('dialog', { name: '先离开？' }).getByRole('button', { name: '取消' }))
  // The second attempt gets a normal answer. It has to lead to the lease from the first attempt,
  // not create a fourth.
  await tap('确认接单')
  const { leaseId } = leases(demo.market)[2]!
  await expect.poll(currentPagePath).toContain(`/lease/sign?leaseId=${leaseId}`)
  expect(leases(demo.market)).toHaveLength(3)
})

it('closes the sheet if someone else was faster, but not after other refusals', async () => {
  signIn(demo, '01')
  await relaunch('/pages-logistics/warehouse/lease/hall')
  await tap(button('我能租').first())
  await tap(/^2号保鲜库 · B02/)
  const sheet = page.getByRole('dialog', { name: '选择出租库位' })
  demo.once('app/warehouse/lease/demand/accept', refusing('这间仓里还有货'))
  await tap('确认接单')
  await expectText('这间仓里还有货')
  // The sheet was already visible, so a check without this wait would also pass if the sheet
  // closed a moment later.
  await waitAfterRefresh()
  await expect.element(sheet).toBeVisible()

  // Takes all requests behind the page's back. The sheet still offers one of them, and the back
  // end refuses it when the user confirms. The hall then has to load its list again, which is now
  // empty.
  for (const demand of demands(demo.market)) demand.status = 2
  await tap('确认接单')
  await expectText('这条需求已经被别人接了')
  await expectText('大厅里还没有求租需求')
  await expect.element(sheet).not.toBeInTheDocument()
})

it('says that the other side has to sign if there is no contract yet', async () => {
  signIn(demo, '01')
  await relaunch('/pages-logistics/warehouse/lease/hall')
  await tap(button('我能租').first())
  await tap(/^2号保鲜库 · B02/)
  // An answer without a contract leaves nothing to open, so the user stays in the hall.
  demo.once('app/warehouse/lease/demand/accept', answering(null))
  await tap('确认接单')
  await expectText('已接单，等待对方签约')
  expect(currentPagePath()).toContain('/lease/hall')
})

it('lets only companies with a room accept requests, and gives no reason until that is known', async () => {
  signIn(demo, '02')
  // Fails just the first check of whether the company may accept. The page then shows a neutral
  // text, and the second `relaunch` gets the real answer with the reason.
  demo.once('app/warehouse/lease/demand/lessor/flag', offline)
  await relaunch('/pages-logistics/warehouse/lease/hall')
  await expect.element(page.getByText('接单后需双方在线签约', { exact: true }).first()).toBeVisible()
  await relaunch('/pages-logistics/warehouse/lease/hall')
  await expect.element(page.getByText('你名下没有租入的冷库，不能接单', { exact: true }).first()).toBeVisible()
  // Checked after the reason has appeared. Before that, the button could be missing simply because
  // the page was still loading.
  await expect.element(button('我能租').first()).not.toBeInTheDocument()
  await tap('常温')
  await expect.element(page.getByText(/^冷藏仓/)).not.toBeInTheDocument()
  // Shows that the filter has left some requests, since an empty list would pass the check above,
  // too.
  await expectText(/^常温仓/)
})

it('clears the chosen warehouse when the channel changes, and lists the new request', async () => {
  signIn(demo, '24')
  await relaunch('/pages-logistics/warehouse/lease/apply')
  await tap('不限定，由市场方安排')
  await tap('2号保鲜库')
  // Makes sure that the choice was taken, or else the check after the two changes of channel would
  // prove nothing.
  await expect.element(button('2号保鲜库')).toBeVisible()
  await tap(tab('发布到租赁大厅'))
  await tap(tab('向市场方申请'))
  await expect.element(button('不限定，由市场方安排')).toBeVisible()

  await tap('请选择开始日期')
  await tap('今天')
  await tap('请选择结束日期')
  await tap('明天')
  await page.getByPlaceholder('请输入联系人姓名').fill('韦春兰')
  await page.getByPlaceholder('请输入手机号').fill('13800000024')
  await tap('提交申请')
  await expectText('待市场方处理')
  expect(currentPagePath()).toContain('/lease/mine')
  // New requests are added at the end. This one was sent from the tab 向市场方申请, to which the test
  // had returned, hence channel 1.
  expect(demands(demo.market).at(-1)).toMatchObject({ channel: 1, contactName: '韦春兰' })
})

it('opens the contract of a room that has been let', async () => {
  signIn(demo, '06')
  await relaunch('/pages-logistics/warehouse/lease/info')
  await expectText(/^已租给 .*13800000024/)
  await tap('看合同')
  await expect.poll(currentPagePath).toContain('/lease/sign?leaseId=6705')
})

it('loads the applications once, even if the user switches between the tabs', async () => {
  signIn(demo, '24')
  await relaunch('/pages-logistics/warehouse/lease/info?tab=apply')
  const application = page.getByText(/· QZ\d+/).first()
  await expect.element(application).toBeVisible()
  // A promise that never settles. If going back to the tab loaded the applications again and
  // waited for them, they would not reappear. It is set after the first load, which needs a real
  // answer.
  demo.once('app/warehouse/lease/demand/mine', () => new Promise(() => {}))
  await tap(tab('我的租赁'))
  await expect.element(application).not.toBeInTheDocument()
  await tap(tab('我的申请'))
  await expect.element(application).toBeVisible()
})
