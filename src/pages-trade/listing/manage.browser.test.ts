import { beforeEach, expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { relaunch } from '@/platform/pages'
import { stashPageParams } from '@/utils/router'
import { startApp } from '../../../tests/app'
import { answering, connectDemo, lateAnswer } from '../../../tests/demo'
import { expectText, tap, textsOnPage } from '../../../tests/screen'
import ManagePage from './manage.page.vue'

const { signIn } = startApp({ 'pages-trade/listing/manage': ManagePage })

const MANAGE = '/pages-trade/listing/manage'
let demo: ReturnType<typeof connectDemo>

beforeEach(() => {
  demo = connectDemo()
  signIn(demo, '01')
})

const names = () => textsOnPage('article b.cut')

it('puts goods back on sale', async () => {
  await relaunch(MANAGE)
  await tap('已下架')
  await expect.poll(names).toEqual(['寿光西芹 净棵 单棵1.5斤上下'])
  await tap('更多')
  await tap('重新上架')
  await tap('确定')
  await expect.poll(names).toEqual([])
  expect(demo.market.listings.find(({ id }) => id === 2007)!.status).toBe('online')
})

it('says which company sells the goods, though the companies load late', async () => {
  const late = lateAnswer()
  demo.once('app/auth/tenants', late.answer)
  await relaunch(MANAGE)
  await expect.poll(names).toContain('翠绿西葫芦 单条6~8两')
  late.arrive()
  await expect.element(page.getByText('发布企业：保定青垄禾农产品有限公司', { exact: true }).first()).toBeVisible()
})

it('finds listings with a status on all pages', async () => {
  const rowsOf = (status: string, from: number) =>
    Array.from({ length: 50 }, (_, index) => ({ id: from + index, variety: `${status} ${from + index}`, status }))
  const [last] = rowsOf('soldout', 101)
  demo.once('app/trade/product/mine', answering({ list: rowsOf('online', 1), total: 101 }))
  demo.once('app/trade/product/mine', answering({ list: rowsOf('online', 51), total: 101 }))
  demo.once('app/trade/product/mine', answering({ list: [last], total: 101 }))
  await relaunch(MANAGE)
  await tap('已售罄')
  await expect.poll(names).toEqual(['soldout 101'])
})

it('highlights a listing that was just published', async () => {
  stashPageParams(MANAGE, { newId: 2001, hint: '发布成功' })
  await relaunch(MANAGE)
  await expectText('发布成功')
  const { variety } = demo.market.listings.find(({ id }) => id === 2001)!
  await expect.poll(() => document.querySelector('.card.new b.cut')?.textContent).toBe(variety)
})
