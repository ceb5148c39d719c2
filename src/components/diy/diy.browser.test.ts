import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import type { DiyItem } from '@/api/diy'
import { createFrame, pageFrameKey } from '@/platform/pages/frame'
import { openPage } from '@/utils/router'
import { connectDemo } from '../../../tests/demo'
import Diy from './diy.vue'
import { diyWidgetOf } from './registry'
import '@/app/styles/variables.css'
import '@/app/styles/base.css'
import '@/app/styles/elements.css'

vi.mock('@/utils/router', () => ({ openPage: vi.fn() }))

beforeEach(() => {
  connectDemo()
  setActivePinia(createPinia())
})

const global = { provide: { [pageFrameKey as symbol]: createFrame('/pages/index/index') } }
const draw = (items: DiyItem[], props = {}) => render(Diy, { props: { items, ...props }, global }).container

const title = (text: string): DiyItem => ({ type: 'title', params: { title: text } })
const shop: DiyItem = { type: 'shop', data: [] }

it.each([
  { items: [title('甲'), { type: 'constructor' }, title('乙')], texts: ['甲', '乙'] },
  { items: [{ ...title('甲'), roles: 'seller' }, title('乙')], texts: ['乙'] },
  { items: [title('甲'), shop], texts: ['甲'] },
  { items: [shop], props: { skipEmpty: false }, texts: ['暂无店铺'] },
  { items: [{ type: 'shop' }], texts: ['暂无店铺'] },
  { items: [{ ...shop, __pending: true }, title('甲')], texts: ['', '甲'] },
  {
    items: [title('甲'), { type: 'navBar', params: { items: [] } }, { type: 'linkList', params: { title: '乙' } }],
    texts: ['甲'],
  },
  { items: [], texts: [] },
  { items: [shop], props: { showEmpty: true }, texts: ['暂无内容'] },
])('draws $items with $props as $texts', async ({ items, props, texts }) => {
  const container = draw(items, props)
  await expect.poll(() => [...container.children].map((item) => item.textContent)).toEqual(texts)
})

it('leaves alone what stands below a block that drops out', async () => {
  const items: (DiyItem | null)[] = [title('甲'), title('乙')]
  const { container, rerender } = await render(Diy, { props: { items }, global })
  await expect.poll(() => container.children.length).toBe(2)
  const below = container.children[1]
  await rerender({ items: [null, items[1]!] })
  expect([...container.children]).toEqual([below])
})

it('makes one card of widgets that join', async () => {
  const upper = diyWidgetOf({ type: 'title' })!
  upper.joins = 'promise'
  onTestFinished(() => void delete upper.joins)
  const container = draw([{ type: 'title', style: { marginBottom: 9 } }, { type: 'promise' }, { type: 'title' }])
  await expect.poll(() => container.querySelectorAll('.bone').length).toBe(0)
  const [first, second, third] = [...container.children].map((card) => card.getBoundingClientRect())
  expect(second!.top).toBe(first!.bottom)
  expect([...container.children].map((card) => getComputedStyle(card).borderEndEndRadius)).toEqual([
    '0px',
    '12px',
    '8px',
  ])
  expect(third!.top).toBe(second!.bottom)
})

const entries = (count: number) => Array.from({ length: count }, (_, place) => ({ text: `${place + 1}号` }))

it('sets icons in rows, each on its colour', async () => {
  const [first, ...others] = entries(6)
  const items = [{ ...first, roles: 'seller' }, ...others]
  const container = draw([{ type: 'navBar', params: { items }, style: { rowsNum: 8, iconBgPalette: true } }])
  const cells = [...container.querySelectorAll('button')]
  expect(cells.map((cell) => cell.textContent)).toEqual(['22号', '33号', '44号', '55号', '66号'])
  expect(new Set(cells.map((cell) => cell.offsetTop)).size).toBe(1)
  const grounds = cells.map((cell) => getComputedStyle(cell.querySelector('.thumb')!).backgroundColor)
  expect(new Set(grounds).size).toBe(4)
  expect(grounds[4]).toBe(grounds[0])
})

it('opens what an entry leads to', async () => {
  draw([{ type: 'notice', data: [], params: { text: '看行情', linkUrl: 'pages-trade/market/index' } }])
  await page.getByRole('button', { name: '看行情' }).click()
  expect(openPage).toHaveBeenCalledExactlyOnceWith('/pages-trade/market/index')
})

it('gives a carousel the largest of its corners', async () => {
  const banner: DiyItem = {
    type: 'banner',
    params: { items: [] },
    data: entries(2),
    style: { radius: 4, cardRadio: 10 },
  }
  const container = draw([banner])
  await expect.poll(() => container.querySelector('section')?.style.borderRadius).toBe('0.2rem')
})
