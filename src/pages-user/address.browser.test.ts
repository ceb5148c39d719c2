/*
 * Drives the address book and its edit form in a browser against a demo back end: saving, leaving,
 * deleting, picking an address for another form, and moving old contacts out of local storage.
 * `demo.once` replaces the answer to one request of a path, so a test can lose, delay or fail it
 * and then go on with normal answers. The tests share `demo`, which is connected anew before each
 * of them. The expected lists of names rely on account 01, which starts with 秦家旺 and 秦家兴 under the
 * first tab and with 秦家旺 alone under the other.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { defineComponent, h, ref } from 'vue'
import { addressRemove, formatAddressLine } from '@/api/addresses'
import { currentPagePath } from '@/core/page/top-page'
import { createErrand } from '@/core/request/errand'
import { back, push, relaunch } from '@/platform/pages'
import { getStored, setStored } from '@/platform/storage'
import { onAddressPicked, pickAddress } from '@/utils/address-pick'
import { returnPageResult } from '@/utils/page-result'
import { startApp } from '../../tests/app'
import { answering, connectDemo, lostAnswer, lateAnswer, offline, serverError } from '../../tests/demo'
import { button, dialogButton, expectText, expectToast, field, tab, tap, textsOnPage, wait } from '../../tests/screen'
import BookPage from './address.page.vue'
import EditPage from './address/edit.page.vue'

const ADDRESS = 'app/shop/address'
const LIST = 'app/shop/address/list'
const BOOK = '/pages-user/address/index'
const EDIT = '/pages-user/address/edit'

/**
 * A form in which the user picks an address. It asks for an unknown kind (`usage: 3`), for which `pickAddress` shows the
 * addresses for receiving goods.
 */
const OrderForm = defineComponent(() => {
  // Doubles as the button's label, so a test finds the form by `哪里？` and sees from the text
  // whether an address has arrived.
  const place = ref('哪里？')
  onAddressPicked('order_buy', (address) => (place.value = formatAddressLine(address)))
  return () => h('button', { onClick: () => pickAddress({ usage: 3, chan: 'order_buy' }) }, place.value)
})

const { user, signIn } = startApp({
  'pages-user/address/index': BookPage,
  'pages-user/address/edit': EditPage,
  'pages-trade/order/buy': OrderForm,
})

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  demo = connectDemo()
  signIn(demo, '01')
  await relaunch('/pages/index/index')
})

/**
 * For checks that something does not happen. Polling would pass at once there, before a late
 * effect could show.
 */
const pause = () => wait(50)
const names = () => textsOnPage('article b')

describe('the form', () => {
  it('keeps what was typed when the answer is lost, and saves the address once', async () => {
    await push(`${BOOK}?usage=2`)
    await tap('新增地址')
    await tap('请选择地址类型')
    await tap('门店')
    await tap('请选择省 / 市 / 区县')
    for (const name of ['河北省', '保定市', '徐水区', '确认']) await tap(name)
    await field('详细地址').fill('东关菜店')
    await field('联系人').fill('高师傅')
    await field('联系电话').fill('138 0000 1106')

    // The lost answer is used up by the first tap on save. The second tap gets a normal one, and
    // the exact list at the end would reveal an address that was saved twice.
    demo.once(ADDRESS, lostAnswer)
    await tap('保 存')
    await expectText('网络连接失败，请检查网络后重试')
    await expect.element(field('联系人')).toHaveValue('高师傅')
    await tap('保 存')
    await expectText('提交已收到，请在「常用地址」看当前状态')
    // The button stays disabled after the success message until the page closes, so a further tap
    // cannot submit again.
    await expect.element(button('保存中…')).toBeDisabled()

    await expect.poll(currentPagePath).toBe(`${BOOK}?usage=2`)
    await expect.poll(names).toEqual(['秦家旺', '高师傅'])
  })

  it('shows an error at its field until the user changes the value', async () => {
    await push(`${EDIT}?addressId=1102`)
    await field('联系电话').fill('1380000')
    await tap('保 存')
    const error = page.getByRole('alert')
    await expect.element(error).toHaveTextContent('联系电话格式不正确（11 位手机号）')
    // Typing alone has to remove the error; the form is not saved again here.
    await field('联系电话').fill('13800001102')
    await expect.element(error).not.toBeInTheDocument()
  })

  // Account 12 has no addresses yet, so its first one is proposed as the default. If the request
  // for the current default fails, the switch stays off even for this account.
  it.each([
    { first: true, as: '12' },
    { first: false, as: '01' },
    { first: false, as: '12', answer: offline },
  ])('proposes a new address as the default: $first for the account $as', async ({ first, as, answer }) => {
    signIn(demo, as)
    if (answer) demo.once('app/shop/address/default', answer)
    await push(EDIT)
    // The switch is read once, without polling, so the answer about the default address must be in
    // by then.
    await pause()
    expect((page.getByRole('switch').element() as HTMLInputElement).checked).toBe(first)
  })

  it('accepts a city without districts', async () => {
    await push(`${EDIT}?addressId=1102`)
    await tap('河北省 / 保定市 / 徐水区')
    await tap(dialogButton('保定市'))
    // Set just before the tap that asks for the districts of 石家庄市, so that this request gets the
    // empty list. The form then has to be saved with a province and a city alone.
    demo.once('app/region/children', answering([]))
    await tap('石家庄市')
    await tap('确认')
    await tap('保 存')
    await expectText('已保存')
  })

  it('closes without a question if nothing has changed', async () => {
    await push(BOOK)
    await tap(button('编辑').first())
    // Waits until the address has been filled in; going back earlier would not test a loaded form.
    await expect.element(field('联系人')).toHaveValue('秦家旺')
    history.back()
    await expect.poll(currentPagePath).toBe(BOOK)
  })

  it('asks before changes are lost', async () => {
    await push(BOOK)
    await tap(button('编辑').first())
    await field('联系人').fill('秦家兴')
    // Leaves by the browser's history first and by the page's own button later, since both ways
    // have to ask.
    history.back()
    await tap('继续编辑')
    await expect.element(field('联系人')).toHaveValue('秦家兴')
    await tap('返回')
    await tap('放弃')
    await expect.poll(currentPagePath).toBe(BOOK)
    await expect.poll(names).toEqual(['秦家旺', '秦家兴'])
  })

  it('stays open while it is being saved', async () => {
    await push(BOOK)
    await tap(button('编辑').first())
    await field('联系人').fill('秦大旺')
    const late = lateAnswer()
    demo.once(ADDRESS, late.answer)
    await tap('保 存')
    history.back()
    await pause()
    await expect.element(button('保存中…')).toBeVisible()
    // Going back during a save neither closes the page nor asks about discarding, because the
    // changes are already on their way.
    expect(page.getByText('放弃修改？').elements()).toEqual([])
    late.arrive()
    await expect.poll(names).toEqual(['秦大旺', '秦家兴'])
  })

  it('offers a retry after a failure, and says if the address is gone', async () => {
    // The form finds its address in the list, so the failure is set on that path. The retry gets a
    // list without address 1, and the page gives way to the address book.
    demo.once(LIST, serverError)
    await push(`${EDIT}?addressId=1`)
    await tap('重试')
    await expectToast('地址不存在或已删除')
    await expect.poll(currentPagePath).toBe(BOOK)
  })
})

describe('the address book', () => {
  it('changes the default address, and asks before it deletes one', async () => {
    await push(BOOK)
    await tap('设为默认')
    await expectText('已设为默认')
    // `exact` keeps the button 设为默认 from matching. A single match shows that the former default
    // has lost its mark.
    await expect.poll(() => page.getByText('默认', { exact: true }).elements()).toHaveLength(1)
    await tap(button('删除').first())
    await expectText('确认删除「秦家旺 13800000001」这条地址？')
    await tap(dialogButton('删除'))
    await expect.poll(names).toEqual(['秦家兴'])
  })

  it('removes a deleted address when an action on it is refused', async () => {
    await push(BOOK)
    // The list must be on screen before the address is removed behind its back; otherwise the page
    // would load without it and there would be no outdated card to tap.
    await expect.poll(names).toHaveLength(2)
    await addressRemove(1102, createErrand()) // on another phone
    await tap('设为默认')
    await expectToast('地址不存在或已删除')
    await expect.poll(names).toEqual(['秦家旺'])
  })

  it('never shows a late answer under the other tab', async () => {
    // Holds back the first tab's answer, which has two names. If it were shown after the switch,
    // 秦家兴 would appear beside 秦家旺.
    const late = lateAnswer()
    demo.once(LIST, late.answer)
    await push(BOOK)
    await tap(tab('常用送货地址'))
    await expect.poll(names).toEqual(['秦家旺'])
    late.arrive()
    await pause()
    expect(names()).toEqual(['秦家旺'])
  })

  it('offers a retry after a failure, and does not look empty', async () => {
    demo.once(LIST, offline)
    await push(BOOK)
    await tap('重试')
    await expect.poll(names).toHaveLength(2)
  })

  it('asks guests to sign in, without sending a request', async () => {
    user.clear()
    // Watches from before the page opens, so that requests made while it loads count too.
    const request = vi.spyOn(globalThis, 'fetch')
    await push(BOOK)
    await expectText('常用地址需要登录后使用')
    expect(request).not.toHaveBeenCalled()
    request.mockRestore()
  })
})

describe('picking an address', () => {
  it('fills only the form that has opened the address book, from either tab', async () => {
    // Two forms on the same channel are open, one above the other. The address must reach the
    // upper one, which asked for it, and leave the lower one at `哪里？`.
    await push('/pages-trade/order/buy?productId=1')
    await push('/pages-trade/order/buy?productId=2')
    await tap('哪里？')
    await expect.poll(currentPagePath).toBe(`${BOOK}?pick=1&usage=2&chan=order_buy`)
    await tap(tab('常用发货地址'))
    await tap(/秦家兴/)
    await expect.element(button('河北省保定市徐水区 北屿村东口冷库 2 号门')).toBeVisible()

    await back()
    await expect.element(button('哪里？')).toBeVisible()
  })

  it('changes no form that is not waiting for an address, or that waits for another one', async () => {
    await push('/pages-trade/order/buy')
    const address = { addressId: 1, addrUsage: 2, detailAddr: '北屿村' }
    // Channel and usage fit the form, but it has not called `pickAddress`, so it must ignore the
    // result. The pick that follows is for another channel.
    returnPageResult('address', { chan: 'order_buy', usage: 2, address })
    await push(`${BOOK}?pick=1&chan=purchase_publish`)
    await tap(/秦家旺/)
    await expect.element(button('哪里？')).toBeVisible()
  })

  it('does nothing when a card is tapped, unless the user picks an address for a form', async () => {
    await push(BOOK)
    await tap(page.getByText('秦家兴'))
    expect(currentPagePath()).toBe(BOOK)
  })
})

describe('old contacts of the transport pages', () => {
  const QUESTION = '搬迁旧的常用信息'
  // Has a place in the market but no address text, while `dest` is the reverse. They end up under
  // different tabs, and the space after `A14` is trimmed.
  const origin = { zone: 'A14 ', detail: '', contact: '周小棠', phone: '13800000012' }
  const dest = { zone: '', detail: '东关菜店', contact: '周小棠', phone: '13800000012' }

  // Runs after the outer `beforeEach`, so account 12 with its empty address book replaces account
  // 01.
  beforeEach(() => {
    signIn(demo, '12')
    setStored('logistics_common_addr', { origin, dest })
  })

  it('move into an empty address book', async () => {
    await push(BOOK)
    await tap('搬迁')
    await expectText('已把旧的常用信息搬迁到地址簿')
    await expectText('市场内档口/货位 · A14')
    await tap(tab('常用送货地址'))
    await expectText('东关菜店')
  })

  it('are offered again if their address could not be created', async () => {
    // Lets the first address through and, while doing so, sets up the failure for the second. Thus
    // `origin` is created and `dest` is not.
    demo.once(ADDRESS, (send) => {
      demo.once(ADDRESS, serverError)
      return send()
    })
    await push(BOOK)
    await tap('搬迁')
    await expectText('服务器繁忙，请稍后重试')
    await expect.poll(names).toEqual(['周小棠'])
    // The part that was moved is cleared from storage, so a second attempt creates just the
    // missing address and no duplicate.
    expect(getStored('logistics_common_addr')).toEqual({ origin: null, dest })

    await relaunch(`${BOOK}?usage=2`)
    await tap('搬迁')
    await expectText('东关菜店')
  })

  it('can be declined, and are never offered to the next user', async () => {
    await push(BOOK)
    await tap('暂不')
    signIn(demo, '05')
    await relaunch(BOOK)
    await expectText('还没有常用发货地址')
    // The empty list may appear before the question would, so its absence is checked a little
    // later.
    await pause()
    expect(page.getByText(QUESTION).elements()).toEqual([])
  })
})
