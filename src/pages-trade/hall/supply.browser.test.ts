import { beforeEach, expect, it } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { push, relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { connectDemo, serverError } from '../../../tests/demo'
import { button, expectText, tap, textsOnPage } from '../../../tests/screen'
import HallPage from './supply.page.vue'

const HALL = '/pages-trade/hall/supply'

startApp({ 'pages-trade/hall/supply': HallPage })

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  demo = connectDemo()
  await relaunch('/pages/index/index')
})

const goods = () => textsOnPage('article .tag')

it('filters by a category only once the choice is confirmed', async () => {
  demo.once('app/trade/category/tree', serverError)
  await push(`${HALL}?categoryId=10010402`)
  await expect.poll(goods).toEqual(['茄子'])
  await expect.element(button('所选类目，移除')).toBeVisible()

  await tap('筛选')
  await expectText('已选「茄子」，点「全部品种」= 整个茄果类')
  await tap('西红柿')
  await userEvent.keyboard('{Escape}')
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  expect(goods()).toEqual(['茄子'])

  await tap('筛选')
  await tap('全部品种')
  await tap('完成')
  await expect.poll(() => new Set(goods())).toEqual(new Set(['西红柿', '茄子', '青尖椒']))
  await tap('茄果类，移除')
  await expect.poll(() => goods().length).toBe(20)
})
