/*
 * Drives the form that publishes, changes and restarts auctions and tenders by tapping and typing
 * as a user would, then checks both the screen and what the demo back end holds. In the address,
 * `mode` picks the kind, `id` opens a stored auction and `fromId` copies one. The tests share
 * `demo`, which is connected anew before each of them. A relaunch within a test drops the open
 * form, so whatever shows up afterwards was restored or loaded again.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { fetchDrafts } from '@/api/drafts'
import { currentPagePath } from '@/core/page/top-page'
import { back, pageStack, push, relaunch } from '@/platform/pages'
import { returnPageResult } from '@/utils/page-result'
import { timeText } from '../../../demo-backend/dates'
import { startApp } from '../../../tests/app'
import { connectDemo, lostAnswer, offline } from '../../../tests/demo'
import { button, choose, dialogButton, expectText, field, row, tap } from '../../../tests/screen'
import PublishPage from './publish.page.vue'
import StartedPage from './started.page.vue'

const PUBLISH = '/pages-trade/auction/publish'

const { signIn } = startApp({
  'pages-trade/auction/publish': PublishPage,
  'pages-trade/auction/started': StartedPage,
})

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  demo = connectDemo()
  signIn(demo, '01')
  // Puts the index page at the bottom of the stack; the test that compares the whole stack relies
  // on it.
  await relaunch('/pages/index/index')
})
// Done here and not at the end of the test that fakes the clock, so that a failure there cannot
// leave later tests with a fixed date.
afterEach(() => void vi.useRealTimers())

/**
 * Returns the back end's own object, not a copy, so `Object.assign` on it changes the stored
 * auction behind the page's back.
 */
const auction = (id: number) => demo.market.auctions.find((one) => one.id === id)

it('asks for the weight of a box, publishes the auction and opens the list', async () => {
  signIn(demo, '21')
  await relaunch(`${PUBLISH}?mode=auction&fromId=3204`)
  await expectText(/已按上一条的内容填好/)
  await tap(row('计量单位与换算').getByRole('button', { name: '斤' }).first())
  await tap(dialogButton('箱'))
  await tap('发布竞拍')
  await expect.element(row('计量单位与换算').getByRole('alert')).toHaveTextContent('请填写「1 箱 = 多少公斤/斤」')

  // The field counts in 斤 but `unitRatio` is in kilograms: 20 × 0.5 gives the 10 expected below.
  await field('计量单位与换算').fill('20')
  await tap('更多设置')
  await field('保证金金额').fill('')
  // Publishing from the first step must still check the deposit, and bring its field into view
  // with the error.
  await tap('上一步')
  await tap('发布竞拍')
  await expect.element(row('保证金金额').getByRole('alert')).toBeVisible()

  // Without a deposit the rule for its amount no longer applies, so the empty field stops
  // blocking.
  await tap(page.getByRole('switch', { name: '需要保证金' }))
  await tap('发布竞拍')
  await expectText(/已发布，到点自动开拍。/)
  await expect.element(page.getByText('发布中')).not.toBeInTheDocument()
  await tap('确定')
  await expect.poll(currentPagePath).toBe('/pages-trade/auction/started')
  // Nobody typed 3.3: it comes from the copied auction. A new unit clears only amounts taken from
  // a chosen listing.
  expect(demo.market.auctions.at(-1)).toMatchObject({
    unit: '箱',
    unitRatio: 10,
    depositRequired: 0,
    statusKey: 'pending',
    startPrice: 3.3,
  })
})

it('starts an ended auction again, and shows the new one in the list', async () => {
  signIn(demo, '22')
  await push('/pages-trade/auction/started')
  await tap('已结束')
  await tap('再发一次')
  await tap('发布竞拍')
  await tap('确定')
  await expectText(new RegExp(demo.market.auctions.at(-1)!.bidNo))
  // Publishing must return to the list that was already open, not stack a second one on top.
  expect(pageStack().map(({ route }) => route)).toEqual(['pages/index/index', 'pages-trade/auction/started'])
})

it('starts an auction again with the restored unit and amounts, though the old auction has changed', async () => {
  signIn(demo, '21')
  await relaunch(`${PUBLISH}?mode=auction&fromId=3204`)
  await field('商品名称').fill('夜市草莓')
  await relaunch('/pages/index/index')
  // Read before the next line overwrites them, because `auction` hands out the live object.
  const { quantity, startPrice } = auction(3204)!
  Object.assign(auction(3204)!, { unitId: 2, unit: '公斤', unitRatio: 1, quantity: 150, startPrice: 6.6 })
  await relaunch(`${PUBLISH}?mode=auction&fromId=3204`)
  await expect.element(field('商品名称')).toHaveValue('夜市草莓')
  await tap('发布竞拍')
  await expectText(/已发布，到点自动开拍。/)
  // If the unit were restored but the amounts loaded again, 150 公斤 would be published as 150 斤,
  // half the goods.
  expect(demo.market.auctions.at(-1)).toMatchObject({ unit: '斤', unitRatio: 0.5, quantity, startPrice })
})

it('starts empty if the old auction has failed to load, and fills in a chosen listing', async () => {
  // Only the next request for the details fails; later ones are answered normally.
  demo.once('app/trade/auction/starter/detail', offline)
  await relaunch(`${PUBLISH}?mode=auction&fromId=3204`)
  await expectText('原竞价单读不到，已按空白单填写')
  await expect.element(page.getByText('已按上一条的内容填好')).not.toBeInTheDocument()
  await field('最小加价幅度').fill('0.1')
  await tap('选我的商品')
  await expect.poll(currentPagePath).toBe('/pages-trade/product/select')
  // Hands over the result that the selection page would return. It has to be there before `back()`
  // uncovers the form.
  returnPageResult('product', {
    productId: 2001,
    tenantCode: '100101',
    categoryId: 10010101,
    categoryName: '大白菜',
    productName: '徐水大白菜',
    grade: '',
    packageSpec: '',
    specText: '',
    originText: '河北徐水',
    remark: '',
    unitName: '袋',
    baseUnitRatio: 20,
    quantity: 300,
    startPrice: 22,
    cover: '',
    status: 'online',
  })
  await back()
  await expect.element(field('商品名称')).toHaveValue('徐水大白菜')
  await expect.element(field('计量单位与换算')).toHaveValue('40')
  await expect.element(field('挂牌总量')).toHaveValue('300')
  await expect.element(field('最小加价幅度')).toHaveValue('') // the old value was per 斤

  // 23 differs from the listed 22, which marks the price as edited, while the quantity is still
  // the listed 300. The relaunch shows that this distinction is restored with the form.
  await field('起拍价').fill('23')
  await relaunch(`${PUBLISH}?mode=auction&fromId=3204`)
  await tap(row('计量单位与换算').getByRole('button', { name: '袋' }))
  await tap(dialogButton('吨'))
  await expect.element(field('挂牌总量')).toHaveValue('') // the old quantity was in bags
  await expect.element(field('起拍价')).toHaveValue('23') // kept, because the user has typed it
  await field('挂牌总量').fill('6')

  // With another name and category these are no longer the goods of listing 2001, so the auction
  // must not refer to it.
  await field('商品名称').fill('带泥油麦菜')
  await choose('所属类目', '油麦菜', '确认')
  await field('最小加价幅度').fill('0.5')
  await tap('发布竞拍')
  await expectText(/已发布，到点自动开拍。/)
  expect(demo.market.auctions.at(-1)).toMatchObject({ productName: '带泥油麦菜', productId: undefined })
})

it('changes a tender that has not begun, and asks before unsaved changes are lost', async () => {
  signIn(demo, '02')
  await relaunch(`${PUBLISH}?mode=tender&id=3202`)
  await expectText('当前：待开拍')
  await field('最高限价').fill('0.6')
  await tap('返回')
  await tap('继续编辑')
  await tap('保存并重新提交')
  await expectText('已重新提交')
  // The address was not touched. It is read as `deliveryAddr` but sent as `deliveryAddrText`, so a
  // gap between the two would erase it on saving.
  expect(auction(3202)).toMatchObject({ startPrice: 0.6, deliveryAddr: '河北省石家庄市藁城区禾汀分拣中心' })
})

it('says why a tender can no longer be changed once it has begun', async () => {
  signIn(demo, '02')
  await relaunch(`${PUBLISH}?mode=tender&id=3202`)
  await field('最高限价').fill('0.6')
  // The auction begins two minutes ago on the back end only. The open form still believes it is
  // pending, so the refusal has to come from the answer.
  Object.assign(auction(3202)!, { startTime: timeText(new Date(Date.now() - 120_000)), statusKey: 'running' })
  await tap('保存并重新提交')
  await expectText('竞拍已经开始了，内容不能改')
  await expectText('当前：竞价中')
  await expect.element(button('保存并重新提交')).not.toBeInTheDocument()
})

it('updates the default times when the user comes back later', async () => {
  // Fakes `Date` alone: timers keep running, as the waiting in `expect.element` needs them. Month
  // 0 is January.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2027, 0, 4, 8) })
  await relaunch(`${PUBLISH}?mode=tender`)
  await expect.element(row('竞价开始')).toHaveTextContent('08:30')
  await push('/pages-trade/auction/started')
  vi.setSystemTime(new Date(2027, 0, 4, 9))
  await back()
  // The user has not touched the times, so they move with the clock: 9:00 plus 30 minutes, and two
  // hours more for the end.
  await expect.element(row('竞价开始')).toHaveTextContent('09:30')
  await expect.element(row('竞价截止')).toHaveTextContent('11:30')
})

it('shows an ended auction, and offers to start it again', async () => {
  signIn(demo, '22')
  await relaunch(`${PUBLISH}?mode=auction&id=3205`)
  await expectText('这场竞拍已流拍')
  await expect.element(button('保存并重新提交')).not.toBeInTheDocument()
  await tap('再发一次')
  await expect.poll(currentPagePath).toBe(`${PUBLISH}?mode=auction&fromId=3205`)
  await expect.element(button('发布竞拍')).toBeVisible()
})

it('publishes an auction once and deletes its draft, though the app was closed before the answer', async () => {
  signIn(demo, '21')
  await relaunch(`${PUBLISH}?mode=auction&fromId=3204`)
  await tap('保存')
  await expectText('已存草稿箱')
  // The request arrives and creates the auction, but the page sees a network error.
  demo.once('app/trade/auction/starter/create', lostAnswer)
  await tap('发布竞拍')
  await expectText('网络连接失败，请检查网络后重试')
  // Counted after the lost answer, so the auction is already included and the second attempt must
  // not add another.
  const published = demo.market.auctions.length

  await relaunch(`${PUBLISH}?mode=auction&fromId=3204`)
  await tap('发布竞拍')
  await expectText(/已发布，到点自动开拍。/)
  expect(demo.market.auctions).toHaveLength(published)
  await expect.poll(() => fetchDrafts('auction')).toEqual([])
})

it('offers a draft only in a form of the same kind', async () => {
  await relaunch(`${PUBLISH}?mode=tender`)
  // A product name alone is enough content for a draft.
  await field('商品名称').fill('节后大白菜')
  await tap('返回')
  await tap('保存草稿并退出')
  await expect.poll(currentPagePath).toBe('/pages/index/index')

  await relaunch(`${PUBLISH}?mode=auction`)
  await expect.element(field('商品名称')).toHaveValue('')
  await expect.element(button('继续填写')).not.toBeInTheDocument()
  await relaunch(`${PUBLISH}?mode=tender`)
  await tap('继续填写')
  await expect.element(field('商品名称')).toHaveValue('节后大白菜')
})
