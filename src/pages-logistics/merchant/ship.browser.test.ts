/*
 * Fills in and publishes transport demands in a browser, and checks which values the form supplies
 * itself, which typed ones it keeps, and what is stored in the end. Tests start at the home page
 * and push the form with a query that stands for the link the user followed. Answers are delayed
 * or lost on purpose, to see that late data overwrites nothing and that a repeated tap publishes
 * no second waybill.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { currentPagePath } from '@/core/page/top-page'
import BookPage from '@/pages-user/address.page.vue'
import { push, relaunch } from '@/platform/pages'
import { getStored, setStored } from '@/platform/storage'
import { startApp } from '../../../tests/app'
import { connectDemo, lostAnswer, lateAnswer } from '../../../tests/demo'
import { button, choose, expectText, field, row, tap, wait } from '../../../tests/screen'
import ShipPage from './ship.page.vue'

const SHIP = '/pages-logistics/merchant/ship/index'
const IDENTITY = 'app/logistics/identity'
const PUBLISH = 'app/logistics/order/publish'

const { signIn } = startApp({
  'pages-logistics/merchant/ship/index': ShipPage,
  'pages-user/address/index': BookPage,
})

let demo: ReturnType<typeof connectDemo>

// Signs in account 01, whose stall is A12档口. Tests about other users sign in again before they
// push the form.
beforeEach(async () => {
  demo = connectDemo()
  signIn(demo, '01')
  await relaunch('/pages/index/index')
})
// Restores the clock even if the test that fakes it fails halfway, so that later tests don't run
// with a shifted date.
afterEach(() => void vi.useRealTimers())

/**
 * Tells the waybills published in a test from those that the demo starts with, by their higher
 * ids.
 */
const demands = () => demo.market.waybills.filter(({ id }) => id > 100_000)

/**
 * Fills the fields one after another, in the order of the object's keys. That order matters, see
 * `KITCHEN`.
 */
async function fillIn(fields: Record<string, string>) {
  for (const [name, text] of Object.entries(fields)) await field(name).fill(text)
}

const GOODS = { 货物品名: '大白菜', '重量 (吨)': '0.8', '意向运价 (元)': '30' }
/**
 * The address has to come before the contact and phone number: changing an address can clear the
 * contact that was filled in with it, and would then remove the typed ones.
 */
const KITCHEN = { 卸货详细地址: '北京市丰台区 中央厨房', 收货联系人: '值班', 收货联系电话: '13800000027' }

it('fills in the stall, keeps typed values, and adds no default contact to the address of an order', async () => {
  signIn(demo, '22')
  const identity = lateAnswer()
  demo.once(IDENTITY, identity.answer)
  await push(`${SHIP}?orderId=4010&destAddr=北京市丰台区槐序中央厨房`)
  // Typed while the identity is still on its way, so its arrival could overwrite the name. The
  // empty stall address is filled in, but the typed name stays.
  await field('发货联系人').fill('装车的老周')
  identity.arrive()
  await expect.element(field('发货详细地址')).toHaveValue('A21档口')
  await expect.element(field('发货联系人')).toHaveValue('装车的老周')
  await expect.element(field('收货联系人')).toHaveValue('')
  await expect.element(field('收货联系电话')).toHaveValue('')
})

it('leaves the address empty if the order may belong to another company of the user', async () => {
  // Without `selfCompany`, the list of companies has to show whose order this is. The contact
  // appears before that list has arrived, but the address must stay empty even afterwards.
  const companies = lateAnswer()
  demo.once('app/auth/tenants', companies.answer)
  await push(`${SHIP}?orderId=4005&destAddr=北京市丰台区槐序中央厨房`)
  await expect.element(field('发货联系人')).toHaveValue('秦家旺')
  companies.arrive()
  // An address filled in by mistake would come with a delay, so the check for an empty field has
  // to wait for it.
  await wait(300)
  await expect.element(field('发货详细地址')).toHaveValue('')

  await push(`${SHIP}?orderId=4005&destAddr=北京市丰台区槐序中央厨房&selfCompany=青垄禾农产品`)
  await expectText('我方：青垄禾农产品')
  await expect.element(field('发货联系人')).toHaveValue('秦家旺')
  await expect.element(field('发货详细地址')).toHaveValue('')
  await fillIn({ ...GOODS, ...KITCHEN, 发货详细地址: 'A16' })
  await choose('需求车型', '农用三轮平板')
  await tap('确认发布 呼叫运力')
  // The app doesn't offer to save the addresses, since they belong to another company than the current one.
  await expect.poll(currentPagePath).toBe('/pages-logistics/merchant/order/index')

  // The counterpart: this link names the company whose stall the form knows, so the address is
  // filled in.
  await push(`${SHIP}?orderId=4007&destAddr=河北省石家庄市藁城区&selfCompany=秦记蔬菜`)
  await expect.element(field('发货详细地址')).toHaveValue('A12档口')
})

// The link names the seller but gives no address for them, so the sender's address stays empty and
// doesn't fall back to the user's own stall.
it('fills in the seller as the contact for bought goods, and leaves their address empty', async () => {
  signIn(demo, '02')
  await push(`${SHIP}?orderId=4010&originContact=苏明珂&originPhone=13800000006`)
  await expect.element(field('收货联系人')).toHaveValue('林晓禾（夜班找赵师傅）')
  await expect.element(field('发货联系人')).toHaveValue('苏明珂')
  await expect.element(field('发货详细地址')).toHaveValue('')
})

it('fills in addresses from the book, and offers to save only the new one', async () => {
  // Stored so that the check at the end can show that publishing resets it.
  setStored('logistics_merchant_tab', 'monthly')
  await push(`${SHIP}?scene=1`)
  await expect.element(field('发货详细地址')).toHaveValue('A12档口')
  await tap(button('常用地址').last())
  await tap(/^选择其他地址/)
  await expect.poll(currentPagePath).toContain('usage=2')
  await tap(page.getByText('秦家旺').last())
  await expect.element(field('卸货详细地址')).toHaveValue('丰屿湾蔬菜批发市场 A12')

  // The contact came with the address from the book. Once that is replaced, the contact no longer
  // fits and is cleared.
  await field('卸货详细地址').fill('北京市丰台区')
  await expect.element(field('收货联系人')).toHaveValue('')
  await expect.element(field('收货联系电话')).toHaveValue('')
  await fillIn({ ...GOODS, ...KITCHEN })
  await choose('需求车型', '4.2米冷藏车')
  await tap(button('常用地址').first())
  await tap(/^使用默认发货地址/)
  await expect.element(field('发货详细地址')).toHaveValue('丰屿湾蔬菜批发市场 A12')

  await tap('确认发布 呼叫运力')
  await expectText('存为常用地址')
  // The sender's address was taken from the book, so it isn't offered again. The delivery address
  // was typed, which makes 保存（1） the expected button.
  await expect.element(button(/^发货地址/)).not.toBeInTheDocument()
  await tap(/^送货地址/)
  await tap('保存（1）')
  await expectText('已存为常用送货地址')
  await expect.poll(currentPagePath).toBe('/pages-logistics/merchant/order/index')
  expect(getStored('logistics_merchant_tab')).toBe('') // removed, because that tab would not show the new waybill
  expect(demands()).toMatchObject([{ destCity: '北京', destZone: '北京', transportType: 'LONG_HAUL' }])
})

it('publishes once after a lost answer, even if the next tap comes much later', async () => {
  await push(SHIP)
  await expect.element(field('发货详细地址')).toHaveValue('A12档口')
  await fillIn({ ...GOODS, ...KITCHEN })
  await choose('需求车型', '农用三轮平板')
  demo.once(PUBLISH, lostAnswer)
  await tap('确认发布 呼叫运力')
  await expectText('网络连接失败，请检查网络后重试')
  // Moves the clock on by 5 × 60,000 ms, or five minutes. Only `Date` is faked: timers stay real,
  // so the waiting in the page and in the test still works.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 5 * 60_000 })
  await tap('确认发布 呼叫运力')
  await expectText('存为常用地址')
  // The first tap had reached the back end although its answer was lost. The second must be
  // recognised as the same demand.
  expect(demands()).toHaveLength(1)
})

it('recognises the same demand after a lost answer, whichever link has opened the form', async () => {
  await push(`${SHIP}?scene=1`)
  await expect.element(field('发货详细地址')).toHaveValue('A12档口')
  await fillIn({ ...GOODS, ...KITCHEN })
  await choose('需求车型', '4.2米冷藏车')
  demo.once(PUBLISH, lostAnswer)
  await tap('确认发布 呼叫运力')
  await expectText('网络连接失败，请检查网络后重试')
  // Opens the form without `scene=1`, unlike the first time. The restored draft has to bring back
  // the long-haul type, or the demand would look like a different one.
  await relaunch(SHIP)
  await tap('还是那份')
  await expectText('装卸方式') // this field is for long hauls only
  await tap('确认发布 呼叫运力')
  await expectText('提交已收到，请在「运单管理」看当前状态')
  expect(demands()).toHaveLength(1)
})

it('adds no default contact to a typed address, and fills in the defaults once the draft is cleared', async () => {
  signIn(demo, '02')
  await push(SHIP)
  await expect.element(field('卸货详细地址')).not.toHaveValue('')
  // Remembers the default address, to compare it after the draft is cleared. The wait above makes
  // sure that it has been filled in.
  const home = (field('卸货详细地址').element() as HTMLInputElement).value
  await field('卸货详细地址').fill('东门')
  await expect.element(field('收货联系人')).toHaveValue('')
  // The draft survives the launch, including the empty contact. The default address loads again
  // and must not add its own contact to 东门.
  await relaunch(SHIP)
  await expect.element(field('卸货详细地址')).toHaveValue('东门')
  await wait(300) // time for the default address to load
  await expect.element(field('收货联系人')).toHaveValue('')
  await tap('清空')
  await expect.element(field('卸货详细地址')).toHaveValue(home)
  await expect.element(field('收货联系人')).not.toHaveValue('')
})

it('suggests goods while the user types', async () => {
  await push(SHIP)
  await field('货物品名').fill('西')
  await tap(/^西兰花/)
  await expect.element(field('货物品名')).toHaveValue('西兰花')
  await expect.element(page.getByText('模糊词候选 / 快速选择')).not.toBeInTheDocument()
})

// A12 后门 still counts as the address of the stall A12, whereas the cold store doesn't, and so the
// zone is emptied. A zone that the user has chosen stays, even with the cold store's address.
it('fills in the zone only for the address of the stall, and keeps a chosen one', async () => {
  const zone = (text: string) => expect.element(row('发货交易区')).toHaveTextContent(text)
  await push(SHIP)
  await zone('无公害蔬菜交易区')
  await field('发货详细地址').fill('1号冷藏库A01仓')
  await zone('请选择交易区')
  await field('发货详细地址').fill('A12 后门')
  await zone('无公害蔬菜交易区')
  await choose('发货交易区', '精品果品交易区')
  await field('发货详细地址').fill('1号冷藏库A01仓')
  await zone('精品果品交易区')
})
