/*
 * Runs the agreement pages in a browser against the demo back end, mainly for cases where the data
 * has changed since the page loaded. Tests bring this about by editing the demo market or by
 * replacing an answer with demo.once. The page then has to show the difference and do nothing
 * until the user has seen it. User 01 is signed in before each test, and tests that need another
 * user sign in again.
 */
import { beforeEach, expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { fetchAgreementTerms } from '@/api/agreements'
import { relaunch } from '@/platform/pages'
import { useOrgStore } from '@/store/org'
import { addTerm, termsOf } from '../../../demo-backend/trade/agreements'
import { startApp } from '../../../tests/app'
import { answering, connectDemo, offline, refusing } from '../../../tests/demo'
import { button, expectText, expectToast, tap, textsOnPage } from '../../../tests/screen'
import ContractPage from './contract.page.vue'
import DetailPage from './detail.page.vue'
import ListPage from './list.page.vue'
import PlanPage from './plan.page.vue'
import StartPage from './start.page.vue'

const { signIn } = startApp({
  'pages-trade/agreement/list': ListPage,
  'pages-trade/agreement/detail': DetailPage,
  'pages-trade/agreement/start': StartPage,
  'pages-trade/agreement/plan': PlanPage,
  'pages-trade/agreement/contract': ContractPage,
})

let demo: ReturnType<typeof connectDemo>

beforeEach(() => {
  demo = connectDemo()
  signIn(demo, '01')
})

const switchCompany = () => useOrgStore().switchTo({ id: '100102', tenantCode: '100102' })

const names = () => textsOnPage('article .name')

it('shows each company only its own agreements', async () => {
  await relaunch('/pages-trade/agreement/list')
  await expect.poll(names).toEqual(['徐水大白菜', '清苑大叶菠菜'])
  await switchCompany()
  // The list is not opened again after the switch, so it has to reload by itself.
  await expect.poll(names).toEqual(['硬粉西红柿', '大白菜'])

  // User 01 can open this agreement in the company that is active at first, as a later test does.
  // For the other company it must look as if it didn't exist.
  await relaunch('/pages-trade/agreement/detail?id=4507')
  await expectText('没找到这份合约')
  await expectText('当前企业：保定青垄禾农产品有限公司')
})

it("starts no agreement for a deal of the user's other company, and says so instead of showing the form", async () => {
  await relaunch('/pages-trade/agreement/start?source=product&id=2012&orderId=4005&selfCompany=青垄禾农产品')
  await expectText('这笔成交属于「保定青垄禾农产品有限公司」')
  await expect.element(button('签长约')).not.toBeInTheDocument()
  await switchCompany()
  await relaunch('/pages-trade/agreement/start?source=order&id=4005&orderId=4005')
  await expect.element(button('签长约')).toBeVisible()
})

it('shows no form if the source has failed to load, and offers a retry', async () => {
  // Only one request fails, so the retry gets the real answer. The variety in the address must not
  // be enough to show the form.
  demo.once('app/trade/order/detail', offline)
  await relaunch('/pages-trade/agreement/start?source=order&id=4011&orderId=4011&variety=菠菜')
  await tap('重试')
  await expect.element(button('签长约')).toBeEnabled()
  await expect.element(page.getByText('清苑大叶菠菜 扎把 根红叶厚', { exact: true }).first()).toBeVisible()
})

it('offers a retry for an agreement that has failed to load', async () => {
  demo.once('app/trade/agreement/detail', offline)
  await relaunch('/pages-trade/agreement/detail?id=4507')
  await tap('重试')
  await expectText('合约生效中')
})

it('says that a cancelled agreement is gone, and leads back to the list', async () => {
  await relaunch('/pages-trade/agreement/detail?id=4504')
  await tap('取消合约')
  // Set up only after the page has loaded, so that the refusal meets the reload that follows the
  // cancellation.
  demo.once('app/trade/agreement/detail', refusing('合约不存在或无权查看'))
  await tap('确认取消')
  await expectText('没找到这份合约')
  await expectToast('已取消')
  await expect.element(button('取消合约')).not.toBeInTheDocument()
  await tap('返回长协列表')
  await expect.poll(names).toHaveLength(2)
})

it('proposes no terms before the user has seen those that the other side has just sent', async () => {
  signIn(demo, '02')
  await relaunch('/pages-trade/agreement/detail?id=4502')
  await tap('提出本版条款')
  await page.getByPlaceholder('如 1.20').fill('2.6')
  // The form was opened when there were no terms, which is why the old price appears as a dash.
  const theirs = { termId: 1, versionNo: 1, termStatus: 0, mine: false, execPrice: 2.9, totalQty: 90000 }
  demo.once('app/trade/agreement/terms/4502', answering([theirs]))
  await tap('提交')
  await expectText(/执行价：— → ￥2\.90/)
  // The replaced answer was never stored in the market, so an empty list proves that nothing was
  // proposed.
  expect(await fetchAgreementTerms(4502)).toEqual([])
})

it('makes only those terms final that the user has seen', async () => {
  signIn(demo, '25')
  await relaunch('/pages-trade/agreement/detail?id=4506')
  await expect.element(button('条款定稿，进入待签')).toBeVisible()
  const [agreed, ...older] = await fetchAgreementTerms(4506)
  // Version 3 at 0.70 exists only in the replaced answer. The market keeps the agreed version at
  // 1.05 on top, and the last line checks that it hasn't changed.
  const newer = { ...agreed!, versionNo: 3, mine: false, execPrice: 0.7 }
  demo.once('app/trade/agreement/terms/4506', answering([newer, agreed, ...older]))
  await tap('条款定稿，进入待签')
  await expectText(/执行价：￥1\.05 → ￥0\.70/)
  expect((await fetchAgreementTerms(4506))[0]).toEqual(agreed)
})

it('accepts and rejects only terms that the user has seen', async () => {
  signIn(demo, '27')
  await relaunch('/pages-trade/agreement/detail?id=4505')
  const agreement = demo.market.agreements.find(({ agreementId }) => agreementId === 4505)!
  // Has to be a function: each replacement adds a version in front, and a stored value would
  // remain the old one.
  const current = () => termsOf(demo.market, agreement)[0]!
  const replace = (execPrice: number) => addTerm(demo.market, agreement, { ...current(), execPrice })
  await expect.element(button('同意这版条款')).toBeVisible()
  replace(3.1)
  await tap('同意这版条款')
  await expectText(/执行价：.* → ￥3.10/)
  await tap('知道了')
  expect(current().termStatus).toBe(0)

  await tap('驳回')
  await page.getByRole('textbox').fill('按 3 元')
  // The terms change while the reason is being typed. The first attempt must only show the
  // difference, and the second must still send the typed reason.
  replace(3.05)
  await tap('提交')
  await expectText(/执行价：￥3\.10 → ￥3\.05/)
  await tap('知道了')
  await tap('提交')
  await expect.poll(current).toMatchObject({ execPrice: 3.05, rejectRemark: '按 3 元' })
})

// `goods` is a function because the table is built before beforeEach has assigned `demo`.
it.each([
  { source: 'purchase&id=3001', goods: () => demo.market.demands.find(({ id }) => id === 3001)! },
  { source: 'product&id=2001', goods: () => demo.market.listings.find(({ id }) => id === 2001)! },
])('clears the typed amounts when the unit of $source has changed', async ({ source, goods }) => {
  const price = page.getByPlaceholder('固定价，必填')
  const total = page.getByPlaceholder('整段合约的供货总量')
  const count = demo.market.agreements.length
  await relaunch(`/pages-trade/agreement/start?source=${source}`)
  await price.fill('0.55')
  await total.fill('60000')
  // A 公斤 is two 斤, so 0.55 per 斤 would have to become 1.10. The same digits would mean another
  // price and another total, which is why both fields are emptied.
  Object.assign(goods(), { unitId: 2, unit: '公斤', baseUnitRatio: 1 })
  await tap('签长约')
  await expectText('单位已改，你填的是「0.55」元/斤')
  await expectText('单位已改，你填的是「60000」斤')
  await expect.element(price).toHaveValue('')
  expect(demo.market.agreements).toHaveLength(count)
})

it('opens the agreement that the other side has just started for the same order', async () => {
  await relaunch('/pages-trade/agreement/start?source=order&id=4011&orderId=4011')
  await page.getByPlaceholder('固定价，必填').fill('2.2')
  await page.getByPlaceholder('整段合约的供货总量').fill('12000')
  // The form is already filled in at this point, so the page can find out only when it submits.
  demo.market.orders.find(({ id }) => id === 4011)!.agreementId = 4507
  await tap('签长约')
  await expectToast('这笔订单已经签过长约')
  await expectText('合约生效中')
})
