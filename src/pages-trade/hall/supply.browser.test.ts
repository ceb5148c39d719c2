import { beforeEach, expect, it } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { push, relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { connectDemo, serverError } from '../../../tests/demo'
import HallPage from './supply.page.vue'

const HALL = '/pages-trade/hall/supply'

startApp({ 'pages-trade/hall/supply': HallPage })

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  demo = connectDemo()
  await relaunch('/pages/index/index')
})

const button = (name: string) => page.getByRole('button', { name, exact: true })
const goods = () => [...document.querySelectorAll('.frame.shown article .tag')].map((tag) => tag.textContent)

it('filters by a category only once the choice is confirmed', async () => {
  demo.once('app/trade/category/tree', serverError)
  await push(`${HALL}?categoryId=10010402`)
  await expect.poll(goods).toEqual(['茄子'])
  await expect.element(button('所选类目，移除')).toBeVisible()

  await button('筛选').click()
  await expect.element(page.getByText('已选「茄子」，点「全部品种」= 整个茄果类')).toBeVisible()
  await button('西红柿').click()
  await userEvent.keyboard('{Escape}')
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  expect(goods()).toEqual(['茄子'])

  await button('筛选').click()
  await button('全部品种').click()
  await button('完成').click()
  await expect.poll(() => new Set(goods())).toEqual(new Set(['西红柿', '茄子', '青尖椒']))
  await button('茄果类，移除').click()
  await expect.poll(() => goods().length).toBe(20)
})
