/*
 * Drives the publish form in a browser against a demo back end. The address sets the mode: no
 * query for new goods, `fromId` to publish a listing again, `id` to edit one. demo.once prepares
 * the answer to a single request, such as a failure or a delay, while writes to a listing act as
 * changes by a colleague. The labels differ by a space: 保存 stores a draft, 保 存 saves an edited
 * listing and 发 布 publishes.
 */
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { page } from 'vitest/browser'
import { currentPagePath } from '@/core/page/top-page'
import { back, relaunch } from '@/platform/pages'
import type { PageUrl } from '@/routes'
import { useOrgStore } from '@/store/org'
import { returnPageResult } from '@/utils/page-result'
import { startApp } from '../../../tests/app'
import { answering, connectDemo, lostAnswer, lateAnswer, offline, refusing } from '../../../tests/demo'
import { button, choose, dialogButton, expectText, field, row, tap, wait } from '../../../tests/screen'
import PublishPage from './publish.page.vue'

const PUBLISH = '/pages-trade/product/publish'

const { signIn } = startApp({ 'pages-trade/product/publish': PublishPage })

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  demo = connectDemo()
  signIn(demo, '01')
  await relaunch('/pages/index/index')
  localStorage.removeItem('formDrafts') // from the previous test
})

/**
 * Returns the demo's own object, so writing to it changes what the back end holds.
 */
const listing = (id: number) => demo.market.listings.find((one) => one.id === id)

async function sellByBox() {
  await tap(button('斤').first())
  await tap(dialogButton('箱'))
}

async function takeOver(productId: number) {
  await tap('选我的商品')
  // The result is handed over directly, because this app registers no page for choosing a product.
  // back() then returns to the form, which takes it.
  returnPageResult('product', { productId, tenantCode: '100101' } as Parameters<typeof returnPageResult<'product'>>[1])
  await back()
  await expectText('已带入商品信息')
}

it('finds the category in the name, and asks for the weight of a box', async () => {
  await relaunch(PUBLISH)
  await field('商品名称').fill('徐水大白菜')
  // Going on to another field ends the entry of the name before the category is checked.
  await field('库存（斤）').fill('100')
  await expect.element(row('所属类目')).toHaveTextContent('蔬菜 / 叶菜类 / 大白菜')
  // A new name must replace the category that was found for the old one.
  await field('商品名称').fill('荷兰十五土豆')
  await field('库存（斤）').fill('200')
  await expect.element(row('所属类目')).toHaveTextContent('蔬菜 / 根茎类 / 土豆')
  await sellByBox()
  await tap('发 布')
  await expect.element(row('销售单位与标价').getByRole('alert')).toHaveTextContent('折算（必须大于 0）')

  await page.getByPlaceholder('如 20').fill('20')
  await tap('发 布')
  await expect.poll(currentPagePath).toBe('/pages-trade/listing/manage')
  // The 20 is entered in 斤 of 0.5 kg, so a box is stored with a ratio of 10, in kilograms.
  expect(demo.market.listings.at(-1)).toMatchObject({ categoryId: 10010203, unit: '箱', baseUnitRatio: 10 })
})

it('opens for new goods even if the user may not see their shops', async () => {
  demo.once('app/shop/mine', refusing('你没有权限查看'))
  await relaunch(PUBLISH)
  await expect.element(field('商品名称')).toBeVisible()
})

it('publishes for the company that the user has switched to, in its shop', async () => {
  // The switch comes before the form opens, which must then show the shop and the company of
  // 100102.
  await useOrgStore().switchTo({ id: '100102', tenantCode: '100102' })
  await relaunch(PUBLISH)
  await expect.element(row('归属店铺')).toHaveTextContent('青垄禾')
  await expectText('发布企业：保定青垄禾农产品有限公司')
})

it('saves no draft of goods that are being published', async () => {
  await relaunch(`${PUBLISH}?fromId=2001`)
  // The answer is held back so that the form can be checked while publishing is still under way.
  const late = lateAnswer()
  demo.once('app/trade/product/create', late.answer)
  await tap('发 布')
  await expect.element(button('保存')).toBeDisabled()
  late.arrive()
  await expect.poll(currentPagePath).toBe('/pages-trade/listing/manage')
})

it('saves a half-filled form as a draft, and offers it next time', async () => {
  await relaunch(PUBLISH)
  await field('商品名称').fill('沙地货')
  await sellByBox()
  // The first attempt to save fails. The form must then stay open, or the entries would be lost.
  demo.once('app/trade/draft/save', offline)
  await tap('返回')
  await tap('保存草稿并退出')
  await expectText('草稿保存失败，请重试')
  expect(currentPagePath()).toBe(PUBLISH)
  await tap('返回')
  await tap('保存草稿并退出')
  await expect.poll(currentPagePath).toBe('/pages/index/index')

  await relaunch(PUBLISH)
  await tap('继续填写')
  await expect.element(field('商品名称')).toHaveValue('沙地货')
  // The label proves that the unit came back with the draft, not just the name.
  await expect.element(row('库存（箱）')).toBeVisible()
})

it('recognises a draft that may have been published, though the user has left the form', async () => {
  await relaunch(`${PUBLISH}?fromId=2003`)
  await tap('保存')
  await expectText('已存草稿箱')
  // The goods are created but the answer gets lost, so the form cannot tell whether publishing has
  // worked.
  demo.once('app/trade/product/create', lostAnswer)
  await tap('发 布')
  await expectText('网络连接失败，请检查网络后重试')
  // Counted after the lost answer, so the goods created by it are included. Publishing the draft
  // again must not add a second listing.
  const published = demo.market.listings.length
  await tap('返回')
  await tap('直接退出')
  await expect.poll(currentPagePath).toBe('/pages/index/index')

  await relaunch(PUBLISH)
  await tap('继续填写')
  await tap('发 布')
  await expectText(/提交已收到/)
  expect(demo.market.listings).toHaveLength(published)
})

it('fills in another listing of the user, and publishes a new one', async () => {
  await relaunch(PUBLISH)
  await field('商品名称').fill('旧名')
  await takeOver(2003)
  await expect.element(field('商品名称')).toHaveValue(listing(2003)!.variety)
  // Taking over 2003 only copies its values, so publishing must add one listing.
  const before = demo.market.listings.length
  await tap('发 布')
  await expect.poll(() => demo.market.listings.length).toBe(before + 1)
})

it('tells the back end which listing is published again, even with the goods of another one', async () => {
  await relaunch(`${PUBLISH}?fromId=2002`)
  await takeOver(2003)
  // The spy passes requests on, so the demo still answers them while their addresses are recorded.
  // It is removed even if an expectation fails.
  const sent = vi.spyOn(globalThis, 'fetch')
  onTestFinished(() => sent.mockRestore())
  await tap('发 布')
  const addresses = () => sent.mock.calls.map(([input]) => String(input))
  // 2002 from the address remains the listing that is published again, though the fields now hold
  // the goods of 2003.
  await expect.poll(addresses).toContainEqual(expect.stringContaining('/create?resendFromId=2002'))
})

it('shows who can see a copy if nobody knows who could see the original', async () => {
  // An unknown visibility falls back to all merchants, and the form has to say so.
  demo.once('app/trade/product/mine/detail', answering({ productName: '土豆', visibility: null }))
  await relaunch(`${PUBLISH}?fromId=2003`)
  await expectText('所有商户都能看到')
})

it('keeps the region that was chosen while that of an address was loading', async () => {
  await relaunch(PUBLISH)
  await tap('更多设置')
  await tap('产地与规格')
  // The lookup for the chosen address is held back until the user has picked another region by
  // hand. Its late answer must not overwrite that choice.
  const late = lateAnswer()
  demo.once('app/region/by-ids', late.answer)
  await tap(row('发货地').getByRole('button').last())
  await tap(dialogButton(/徐水区/).first())
  const region = row('发货地行政区划')
  await choose('发货地行政区划', '河北省', '保定市', '莲池区', '确认')
  late.arrive()
  // An ignored answer changes nothing that could be awaited, so a short pause gives it time to
  // arrive before the check.
  await wait(100)
  await expect.element(region).toHaveTextContent('河北省 / 保定市 / 莲池区')
})

it('restores amounts only with the unit that they were for', async () => {
  await relaunch(`${PUBLISH}?fromId=2001`)
  await page.getByRole('textbox', { name: '标价' }).fill('0.6')
  await relaunch('/pages/index/index')
  // The listing is now sold by the box. 1900 boxes of 10 kg are 38000 斤, the same goods in the
  // unit of the typed price. Read as the price of a box, 0.6 would be a twentieth of what was
  // meant.
  Object.assign(listing(2001)!, { unitId: 4, unit: '箱', baseUnitRatio: 10, listPrice: 11, remainingQuantity: 1900 })
  await relaunch(`${PUBLISH}?fromId=2001`)
  await expect.element(page.getByRole('textbox', { name: '标价' })).toHaveValue('0.6')
  await expect.element(field('库存（斤）')).toHaveValue('38000') // in 斤 like the typed price, not the new 1900 箱
  await expectText('元 / 斤')
  await expect.element(field('库存（斤）')).toHaveValue('38000')
})

it('keeps the typed stock in its unit, and shows beside it what others have changed', async () => {
  await relaunch(`${PUBLISH}?id=2001`)
  await tap(button('斤').first())
  await tap(dialogButton('公斤'))
  await field('库存（公斤）').fill('19000')
  // The stock changes while the form is open. The first save only shows the new amount beside the
  // typed one, and the second save stores the typed 19000 公斤.
  listing(2001)!.remainingQuantity = 32000
  await tap('保 存')
  await expectText('现有 32000斤')
  await expect.element(field('库存（公斤）')).toHaveValue('19000')
  await tap('保 存')
  await expectText('已保存')
  expect(listing(2001)).toMatchObject({ unit: '公斤', remainingQuantity: 19000 })
})

it('shows a price that a colleague has just changed before it saves, also on the second step', async () => {
  await relaunch(`${PUBLISH}?id=2001`)
  await tap('更多设置')
  // The user has not touched the price, so the form takes over 0.65. The first save stops to show
  // it, and the second goes through.
  listing(2001)!.listPrice = 0.65
  await tap('保 存')
  await expectText('刚被改过，请核对')
  await expect.element(page.getByRole('textbox', { name: '标价' })).toHaveValue('0.65')
  await tap('保 存')
  await expectText('已保存')
})

it('asks before it puts goods back on sale that a colleague has taken off', async () => {
  await relaunch(`${PUBLISH}?id=2001`)
  await field('商品名称').fill('高山大白菜')
  // Saving would put the goods back on sale, so the form asks first. Declining leaves them
  // offline, and the next save asks again.
  listing(2001)!.status = 'offline'
  await tap('保 存')
  await expectText(/刚变为「已下架」/)
  await tap('先不保存')
  expect(listing(2001)!.status).toBe('offline')
  await tap('保 存')
  await tap('保存并发布')
  await expectText('已保存')
  expect(listing(2001)!.status).toBe('online')
})

it('shows a notice if somebody else has deleted the listing', async () => {
  await relaunch(`${PUBLISH}?id=2001`)
  await field('商品名称').fill('大白菜')
  // Removes the listing from the demo's own array. The form must give way to the notice, as there
  // is nothing left to save to.
  demo.market.listings.splice(demo.market.listings.indexOf(listing(2001)!), 1)
  await tap('保 存')
  await expectText('商品不存在或已删除')
  await expect.element(button('保 存')).not.toBeInTheDocument()
})

it.each<{ url: PageUrl; title: string }>([
  { url: `${PUBLISH}?id=2001`, title: '编辑商品' },
  { url: `${PUBLISH}?fromId=2001`, title: '发布商品' },
])('shows no form before the listing of $url has loaded', async ({ url, title }) => {
  // Only the first request fails, so 重试 gets the real listing.
  demo.once('app/trade/product/mine/detail', offline)
  await relaunch(url)
  await expectText(title)
  await expect.element(button('重试')).toBeVisible()
  // elements() looks once and does not wait. It is conclusive here because 重试 is already visible.
  expect(page.getByRole('textbox').elements()).toEqual([])
  await tap('重试')
  await expect.element(field('商品名称')).toHaveValue(listing(2001)!.variety)
})
