/*
 * Drives the inbound, move and stocktake pages in a browser against a demo backend. While a form
 * is open, tests change the ledger directly, as other users would, or use `demo.once` to make a
 * request fail, come late or lose its answer. They then check the texts on the page and, through
 * `latest`, the documents that really reached the ledger. Each test gets a newly connected demo
 * and starts on the index page.
 */
import { beforeEach, expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { currentPagePath } from '@/core/page/top-page'
import { push, relaunch } from '@/platform/pages'
import { bringIn, changeStock, ledger } from '../../../../demo-backend/warehouse/ledger'
import { startApp } from '../../../../tests/app'
import { answering, connectDemo, lostAnswer, lateAnswer, offline } from '../../../../tests/demo'
import { button, choose, dialogButton, expectText, expectToast, field, row, tap, wait } from '../../../../tests/screen'
import InboundPage from './inbound.page.vue'
import MovePage from './move.page.vue'
import StocktakePage from './stocktake.page.vue'

const PAGES = {
  'pages-logistics/warehouse/self/inbound': InboundPage,
  'pages-logistics/warehouse/self/move': MovePage,
  'pages-logistics/warehouse/self/stocktake': StocktakePage,
}

const { signIn } = startApp(PAGES)

/**
 * Replaced before each test, so helpers have to read it when they are called and must not keep its
 * market.
 */
let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  demo = connectDemo()
  signIn(demo, '06')
  await relaunch('/pages/index/index')
})

/**
 * Leaves out documents with ids up to 100,000, so a test can expect exactly the ones it has
 * registered.
 */
const latest = () => ledger(demo.market).docs.filter(({ id }) => id > 100_000)

it('offers rooms for incoming goods even if their slots could not be loaded', async () => {
  demo.once('app/warehouse/location/mine', offline)
  await push('/pages-logistics/warehouse/self/inbound')
  await choose('入库位置', /A01仓 一级承租/)
  await expect.element(row('入库位置')).toHaveTextContent('A01')
})

it('registers goods by the box, and remembers the weight of a box', async () => {
  await push('/pages-logistics/warehouse/self/inbound')
  await choose('入库位置', '货位 A01-4')
  await choose('品类', '水果', '苹果和梨', '红富士苹果', '确认')
  await choose('规格', '其他（手动填写）')
  await field('规格').fill('85毫米')
  await choose('数量', '箱')
  await field('数量').first().fill('100')
  await page.getByLabelText('1箱折合').fill('20')
  // The second group stays empty, so the whole form is refused until that group is deleted.
  await tap('增加一组货物')
  await tap('提交登记')
  await expectToast('请选择品类')
  await tap(button('删除本项').last())
  await tap('删除')
  await tap('提交登记')
  await expect
    .poll(latest)
    .toMatchObject([
      { type: 'inbound', lines: [{ cargoName: '红富士苹果', specText: '85毫米', quantity: 100, ratio: 20 }] },
    ])
  await expect.poll(currentPagePath).toContain('doc/index?type=inbound')

  // A new form offers the spec that was typed before, and fills in 20 as soon as the unit is 箱.
  await push('/pages-logistics/warehouse/self/inbound')
  await choose('规格', '85毫米')
  await choose('数量', '箱')
  await expect.element(page.getByLabelText('1箱折合')).toHaveValue('20')
  // Deleting the only group leaves a fresh one, with the unit 斤 again.
  await tap(button('删除本项').last())
  await expect.element(button('斤')).toBeVisible()
})

it('removes the lines if the user confirms another source room, and keeps the target', async () => {
  await push('/pages-logistics/warehouse/self/move')
  // Without a source, the target can't be chosen; the page asks for the source first.
  await tap(row('到（目标位置）').getByRole('button'))
  await expectText('请先选择源仓库')
  await choose('从（源仓库）', /A01仓 一级承租/)
  await choose('到（目标位置）', '货位 A01-4')
  await choose('移动货物', /皇冠梨/)
  await field('本次移动').fill('0.3')
  await field('其中损耗（选填）').fill('0.1')
  // 0.3 - 0.1 is 0.19999999999999998 in plain floating point, so this also checks the rounding.
  await expectText('0.2 斤')
  await choose('从（源仓库）', /A02仓 一级承租/)
  await tap('更换')
  await expectText('先选源仓库，再点「＋ 选择货物」')
  await expect.element(row('到（目标位置）')).toHaveTextContent('A01-4')
})

it('keeps a long stocktake when requests fail, and when the phone closes the app', async () => {
  const pears = () => field('皇冠梨实盘')
  await push('/pages-logistics/warehouse/self/stocktake')
  await choose('盘点位置', /A01仓 一级承租/)
  await tap('带入账面库存')
  await pears().fill('16980')
  await choose('差异原因', '自然损耗')

  // Neither choosing the same room again nor cancelling the change to a slot may clear the count:
  // 16980 is still expected at the end.
  await choose('盘点位置', /A01仓 一级承租/)
  await choose('盘点位置', '货位 A01-1')
  await tap(button('取消').last())
  await tap(dialogButton('取消'))
  // Loading the books again fails here, and the count must survive that as well.
  demo.once('app/warehouse/stock/mine', offline)
  await tap('重新带入账面库存')
  // The backend registers the document, but the page gets an empty answer. It reports a failure
  // although the stocktake exists.
  demo.once('app/warehouse/doc/create', async (send) => {
    await send()
    return answering(null)()
  })
  await tap('提交盘点单')
  await expectText('提交失败')
  await expect.poll(currentPagePath).toContain('doc/index?type=stocktake')

  // The phone closes the app. When it is opened again, the rooms load late: the form waits for them, because it needs
  // their slots to find the goods.
  await relaunch('/pages/index/index')
  const rooms = lateAnswer()
  demo.once('app/warehouse/location/mine', rooms.answer)
  await push('/pages-logistics/warehouse/self/stocktake')
  await tap('还是那份')
  await tap('重新带入账面库存')
  // The count is back before the rooms have arrived.
  await expect.element(pears()).toHaveValue('16980')
  rooms.arrive()
  await expect.element(button('重新带入账面库存')).toBeEnabled()
  await tap('提交盘点单')
  // Still a single document: submitting the restored form has not registered the stocktake a
  // second time.
  await expect.poll(latest).toMatchObject([{ type: 'stocktake', lines: [{ cargoName: '皇冠梨', quantity: 16_980 }] }])
  await expect.poll(currentPagePath).toContain('doc/index?type=stocktake')
})

/**
 * Looks the batch up on each call, so it gives the current quantity and location.
 */
const pears = () =>
  demo.market.batches.find(({ cargoName, tenantCode }) => cargoName === '皇冠梨' && tenantCode === '100103')!
/** A colleague sends off some of the pears. */
const truckLeaves = (quantity: number) => changeStock(demo.market, pears(), -quantity, { bizType: 2 })

it('compares a count with the books at the moment of counting, even if they load late', async () => {
  await push('/pages-logistics/warehouse/self/stocktake')
  await choose('盘点位置', /A01仓 一级承租/)
  await tap('带入账面库存')
  await expect.element(field('皇冠梨实盘')).toBeVisible()
  truckLeaves(300)
  // Read after the truck has left, so the count agrees with the ledger but not with the quantity
  // the page has loaded.
  const left = pears().availQuantity
  const book = lateAnswer()
  demo.once('app/warehouse/stock/mine', book.answer)
  await field('皇冠梨实盘').fill(String(left))
  // Until the late answer arrives, the count is compared with the old book quantity, hence one
  // shortage.
  await expectText('盘盈 0 项 / 盘亏 1 项\n差异合计')
  await tap('提交盘点单')
  // Submitting waits for the books. Otherwise the old quantity would be sent, with a difference
  // that doesn't exist.
  await expectText('正在核对账面')
  book.arrive()
  await expect.poll(latest).toMatchObject([{ lines: [{ bookQuantity: left, quantity: left }] }])
  await expect.poll(currentPagePath).toContain('doc/index?type=stocktake')
})

it('keeps the book quantity of a counted batch when goods leave later, and adds a new pallet', async () => {
  await push('/pages-logistics/warehouse/self/stocktake')
  await choose('盘点位置', /A01仓 一级承租/)
  await tap('带入账面库存')
  const found = String(pears().availQuantity)
  await field('皇冠梨实盘').fill(found)

  // The goods leave after the count, so the loaded books now differ from it. That must not turn
  // into a surplus.
  truckLeaves(300)
  const { tenantCode, whId, locationId } = pears()
  bringIn(demo.market, { tenantCode, whId, locationId, cargoName: '贡梨' }, 3980, { bizType: 1 })
  await tap('重新带入账面库存')
  await field('贡梨实盘').fill('3980')
  await expectText('盘盈 0 项 / 盘亏 0 项\n差异合计')
  await tap('提交盘点单')
  // The counted line keeps its book quantity from the moment of counting; the new pallet gets the
  // one just loaded.
  await expect
    .poll(latest)
    .toMatchObject([{ lines: [{ bookQuantity: Number(found) }, { cargoName: '贡梨', bookQuantity: 3980 }] }])
  await expect.poll(currentPagePath).toContain('doc/index?type=stocktake')
})

it('registers a move once after a lost answer, even if some of the goods have left meanwhile', async () => {
  await push('/pages-logistics/warehouse/self/move')
  await choose('从（源仓库）', /A01仓 一级承租/)
  await choose('到（目标位置）', '货位 A01-4')
  await choose('移动货物', /皇冠梨/)
  await field('本次移动').fill('500')
  demo.once('app/warehouse/doc/create', lostAnswer)
  await tap('提交登记')
  // The document is in the ledger, yet the form is open for another try, because the page has had
  // no answer.
  await expect.poll(latest).toHaveLength(1)
  await expect.element(button('提交登记')).toBeEnabled()

  truckLeaves(300)
  document.dispatchEvent(new Event('visibilitychange')) // back from another app
  // Gives whatever the event has set off time to finish before the second attempt.
  await wait(800)
  await tap('提交登记')
  await expect.poll(currentPagePath).toContain('doc/index?type=move')
  // The second attempt ends in the list like a success, but adds no document.
  expect(latest()).toHaveLength(1)
})

it('updates the available quantity and the slot after a refusal, and in a restored form', async () => {
  // Keeps digits only, so it works for whole quantities; a decimal point would be lost.
  const avail = () => row('可移动').element().textContent!.replace(/\D/g, '')
  await push('/pages-logistics/warehouse/self/move')
  await choose('从（源仓库）', /A01仓 一级承租/)
  await choose('到（目标位置）', '货位 A01-4')
  await choose('移动货物', /皇冠梨/)
  // Asks for the whole batch, so that any goods leaving afterwards make the move impossible.
  await field('本次移动').fill(String(pears().availQuantity))
  truckLeaves(300)
  await tap('提交登记')
  await expect.poll(avail).toBe(String(pears().availQuantity))

  await relaunch('/pages/index/index')
  truckLeaves(200)
  // Moves the batch in the demo data while the form is closed. The restored form must show the new
  // slot and quantity without the goods being chosen again.
  pears().locationId = 6104
  await push('/pages-logistics/warehouse/self/move')
  await expect.poll(avail).toBe(String(pears().availQuantity))
  await expect.element(row('移动货物')).toHaveTextContent('货位 A01-3')
})

it('shows for which company the user registers goods', async () => {
  // Replaces the user from beforeEach, and has to come before the page opens.
  signIn(demo, '01')
  await push('/pages-logistics/warehouse/self/inbound')
  await expectText(/^当前企业：.*秦记/)
})
