import { beforeEach, describe, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { defineComponent, h, ref } from 'vue'
import { addressRemove, formatAddressLine } from '@/api/addresses'
import { createErrand } from '@/core/request/errand'
import { back, pageStack, push, relaunch } from '@/platform/pages'
import { getStored, setStored } from '@/platform/storage'
import { returnPageResult } from '@/utils/page-result'
import { onAddressPicked, pickAddress } from '@/utils/address-pick'
import { startApp } from '../../tests/app'
import { answering, connectDemo, cut, lateAnswer, offline, serverError } from '../../tests/demo'
import EditPage from './address/edit.page.vue'
import BookPage from './address.page.vue'

const ADDRESS = 'app/shop/address'
const LIST = 'app/shop/address/list'
const BOOK = '/pages-user/address/index'
const EDIT = '/pages-user/address/edit'

/**
 * A form in which the user picks an address. The usage 3 doesn't exist, so the address book shows delivery addresses.
 */
const OrderForm = defineComponent(() => {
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

const here = () => pageStack().at(-1)!.fullPath
const button = (name: string) => page.getByRole('button', { name, exact: true })
const field = (placeholder: string) => page.getByPlaceholder(placeholder)
const sees = (text: string) => expect.element(page.getByText(text, { exact: true }).last()).toBeVisible()
const pause = () => new Promise((resolve) => setTimeout(resolve, 50))
const names = () => [...document.querySelectorAll('.frame.shown article b')].map((name) => name.textContent)

describe('the form', () => {
  it('keeps what was typed when the answer is lost, and saves the address once', async () => {
    await push(`${BOOK}?usage=2`)
    await button('新增地址').click()
    await button('请选择地址类型').click()
    await button('门店').click()
    await button('请选择省 / 市 / 区县').click()
    for (const name of ['河北省', '保定市', '徐水区', '确认']) await button(name).click()
    await field('如：丰屿湾市场 B12 档口').fill('东关菜店')
    await field('如：张三').fill('高师傅')
    await field('如：13800138000').fill('138 0000 1106')

    demo.once(ADDRESS, cut)
    await button('保 存').click()
    await sees('网络连接失败，请检查网络后重试')
    await expect.element(field('如：张三')).toHaveValue('高师傅')
    await button('保 存').click()
    await sees('提交已收到，请在「常用地址」看当前状态')
    await expect.element(button('保存中…')).toBeDisabled()

    await expect.poll(here).toBe(`${BOOK}?usage=2`)
    await expect.poll(names).toEqual(['秦家旺', '高师傅'])
  })

  it('shows an error at its field until the user changes the value', async () => {
    await push(`${EDIT}?addressId=1102`)
    await field('如：13800138000').fill('1380000')
    await button('保 存').click()
    const error = page.getByRole('alert')
    await expect.element(error).toHaveTextContent('联系电话格式不正确（11 位手机号）')
    await field('如：13800138000').fill('13800001102')
    await expect.element(error).not.toBeInTheDocument()
  })

  it.each([
    { first: true, as: '12' },
    { first: false, as: '01' },
    { first: false, as: '12', answer: offline },
  ])('proposes a new address as the default: $first for the account $as', async ({ first, as, answer }) => {
    signIn(demo, as)
    if (answer) demo.once('app/shop/address/default', answer)
    await push(EDIT)
    await pause()
    expect((page.getByRole('switch').element() as HTMLInputElement).checked).toBe(first)
  })

  it('accepts a city without districts', async () => {
    await push(`${EDIT}?addressId=1102`)
    await button('河北省 / 保定市 / 徐水区').click()
    await page.getByRole('dialog').getByRole('button', { name: '保定市' }).click()
    demo.once('app/region/children', answering([]))
    await button('石家庄市').click()
    await button('确认').click()
    await button('保 存').click()
    await sees('已保存')
  })

  it('closes without a question if nothing has changed', async () => {
    await push(BOOK)
    await button('编辑').first().click()
    await expect.element(field('如：张三')).toHaveValue('秦家旺')
    history.back()
    await expect.poll(here).toBe(BOOK)
  })

  it('asks before changes are lost', async () => {
    await push(BOOK)
    await button('编辑').first().click()
    await field('如：张三').fill('秦家兴')
    history.back()
    await button('继续编辑').click()
    await expect.element(field('如：张三')).toHaveValue('秦家兴')
    await button('返回').click()
    await button('放弃').click()
    await expect.poll(here).toBe(BOOK)
    await expect.poll(names).toEqual(['秦家旺', '秦家兴'])
  })

  it('stays open while it is being saved', async () => {
    await push(BOOK)
    await button('编辑').first().click()
    await field('如：张三').fill('秦大旺')
    const late = lateAnswer()
    demo.once(ADDRESS, late.answer)
    await button('保 存').click()
    history.back()
    await pause()
    await expect.element(button('保存中…')).toBeVisible()
    expect(page.getByText('放弃修改？').elements()).toEqual([])
    late.arrive()
    await expect.poll(names).toEqual(['秦大旺', '秦家兴'])
  })

  it('offers a retry after a failure, and says if the address is gone', async () => {
    demo.once(LIST, serverError)
    await push(`${EDIT}?addressId=1`)
    await button('重试').click()
    await sees('地址不存在或已删除')
    await expect.poll(here).toBe(BOOK)
  })
})

describe('the address book', () => {
  it('changes the default address, and asks before it deletes one', async () => {
    await push(BOOK)
    await button('设为默认').click()
    await sees('已设为默认')
    await expect.poll(() => page.getByText('默认', { exact: true }).elements()).toHaveLength(1)
    await button('删除').first().click()
    await sees('确认删除「秦家旺 13800000001」这条地址？')
    await page.getByRole('dialog').getByRole('button', { name: '删除' }).click()
    await expect.poll(names).toEqual(['秦家兴'])
  })

  it('removes a deleted address when an action on it is refused', async () => {
    await push(BOOK)
    await expect.poll(names).toHaveLength(2)
    await addressRemove(1102, createErrand()) // on another phone
    await button('设为默认').click()
    await sees('地址不存在或已删除')
    await expect.poll(names).toEqual(['秦家旺'])
  })

  it('never shows a late answer under the other tab', async () => {
    const late = lateAnswer()
    demo.once(LIST, late.answer)
    await push(BOOK)
    await page.getByRole('tab', { name: '常用送货地址' }).click()
    await expect.poll(names).toEqual(['秦家旺'])
    late.arrive()
    await pause()
    expect(names()).toEqual(['秦家旺'])
  })

  it('offers a retry after a failure, and does not look empty', async () => {
    demo.once(LIST, offline)
    await push(BOOK)
    await button('重试').click()
    await expect.poll(names).toHaveLength(2)
  })

  it('asks guests to sign in, without sending a request', async () => {
    user.clear()
    const request = vi.spyOn(globalThis, 'fetch')
    await push(BOOK)
    await sees('常用地址需要登录后使用')
    expect(request).not.toHaveBeenCalled()
    request.mockRestore()
  })
})

describe('picking an address', () => {
  it('fills only the form that has opened the address book, from either tab', async () => {
    await push('/pages-trade/order/buy?productId=1')
    await push('/pages-trade/order/buy?productId=2')
    await button('哪里？').click()
    await expect.poll(here).toBe(`${BOOK}?pick=1&usage=2&chan=order_buy`)
    await page.getByRole('tab', { name: '常用发货地址' }).click()
    await page.getByRole('button', { name: '秦家兴' }).click()
    await expect.element(button('河北省保定市徐水区 北屿村东口冷库 2 号门')).toBeVisible()

    await back()
    await expect.element(button('哪里？')).toBeVisible()
  })

  it('changes no form that is not waiting for an address, or that waits for another one', async () => {
    await push('/pages-trade/order/buy')
    const address = { addressId: 1, addrUsage: 2, detailAddr: '北屿村' }
    returnPageResult('address', { chan: 'order_buy', usage: 2, address })
    await push(`${BOOK}?pick=1&chan=purchase_publish`)
    await page.getByRole('button', { name: '秦家旺' }).click()
    await expect.element(button('哪里？')).toBeVisible()
  })

  it('does nothing when a card is tapped, unless the user picks an address for a form', async () => {
    await push(BOOK)
    await page.getByText('秦家兴').click()
    expect(here()).toBe(BOOK)
  })
})

describe('old contacts of the transport pages', () => {
  const QUESTION = '搬迁旧的常用信息'
  const origin = { zone: 'A14 ', detail: '', contact: '周小棠', phone: '13800000012' }
  const dest = { zone: '', detail: '东关菜店', contact: '周小棠', phone: '13800000012' }

  beforeEach(() => {
    signIn(demo, '12')
    setStored('logistics_common_addr', { origin, dest })
  })

  it('move into an empty address book', async () => {
    await push(BOOK)
    await button('搬迁').click()
    await sees('已把旧的常用信息搬迁到地址簿')
    await sees('市场内档口/货位 · A14')
    await page.getByRole('tab', { name: '常用送货地址' }).click()
    await sees('东关菜店')
  })

  it('are offered again if their address could not be created', async () => {
    demo.once(ADDRESS, (send) => {
      demo.once(ADDRESS, serverError)
      return send()
    })
    await push(BOOK)
    await button('搬迁').click()
    await sees('服务器繁忙，请稍后重试')
    await expect.poll(names).toEqual(['周小棠'])
    expect(getStored('logistics_common_addr')).toEqual({ origin: null, dest })

    await relaunch(`${BOOK}?usage=2`)
    await button('搬迁').click()
    await sees('东关菜店')
  })

  it('can be declined, and are never offered to the next user', async () => {
    await push(BOOK)
    await button('暂不').click()
    signIn(demo, '05')
    await relaunch(BOOK)
    await sees('还没有常用发货地址')
    await pause()
    expect(page.getByText(QUESTION).elements()).toEqual([])
  })
})
