/*
 * Draws whole lists of widgets in a browser and checks what the user gets: which items appear, how
 * neighbouring cards join, what names and focus the entries have, and which page a tap opens. Page
 * opening is replaced by a spy, and all drawings share one page frame, through which a test can
 * send page events. Many checks poll, because widgets may first show a placeholder.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import { nextTick } from 'vue'
import type { DiyItem } from '@/api/diy'
import { createFrame, pageFrameKey, emitPageEvent } from '@/platform/pages/frame'
import { routeOf } from '@/routes'
import { openPage } from '@/utils/router'
import { connectDemo } from '../../../tests/demo'
import { button, tap } from '../../../tests/screen'
import Diy from './diy.vue'
import { diyWidgetOf } from './registry'
import '@/app/styles/variables.css'
import '@/app/styles/base.css'
import '@/app/styles/elements.css'

vi.mock('@/utils/router', () => ({ openPage: vi.fn() }))

// A new demo back end and store for each test keep state from leaking into the next one.
beforeEach(() => {
  connectDemo()
  setActivePinia(createPinia())
})

const frame = createFrame('/pages/index/index')
const global = { provide: { [pageFrameKey as symbol]: frame } }
const draw = (items: DiyItem[], props = {}) => render(Diy, { props: { items, ...props }, global }).container

const title = (text: string): DiyItem => ({ type: 'title', params: { title: text } })
const shop: DiyItem = { type: 'shop', data: [] }

// Items drop out if their type is unknown, even when it is a name that every object inherits, like
// `constructor`, if their role doesn't fit, or if they have nothing to show. A shop without `data`
// still shows its empty text, unlike one with an empty array, and a pending item keeps its place
// as a placeholder without text. `showEmpty` applies once no item is left.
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

it('does not re-render the item below one that is removed', async () => {
  const items: (DiyItem | null)[] = [title('甲'), title('乙')]
  const { container, rerender } = await render(Diy, { props: { items }, global })
  await expect.poll(() => container.children.length).toBe(2)
  const below = container.children[1]
  // The removed item is replaced by null rather than cut out, so the item below keeps its index 1.
  await rerender({ items: [null, items[1]!] })
  expect([...container.children]).toEqual([below])
})

it('draws widgets that join as one card', async () => {
  // This is the registry's own entry, shared by all tests in the file. Without the cleanup below,
  // later titles would join too.
  const upper = diyWidgetOf({ type: 'title' })!
  upper.joins = 'promise'
  onTestFinished(() => void delete upper.joins)
  const container = draw([{ type: 'title', style: { marginBottom: 9 } }, { type: 'promise' }, { type: 'title' }])
  // Placeholders have to be gone before the cards are measured, or the positions would be theirs.
  await expect.poll(() => container.querySelectorAll('.bone').length).toBe(0)
  const [first, second, third] = [...container.children].map((card) => card.getBoundingClientRect())
  // The upper card's bottom margin of 9 has to vanish for the two cards to touch.
  expect(second!.top).toBe(first!.bottom)
  // The bottom corner is square only where a card continues below. The last title has no `promise`
  // after it and keeps its own 8px.
  expect([...container.children].map((card) => getComputedStyle(card).borderEndEndRadius)).toEqual([
    '0px',
    '12px',
    '8px',
  ])
  expect(third!.top).toBe(second!.bottom)
})

const entries = (count: number) => Array.from({ length: count }, (_, index) => ({ text: `${index + 1}号` }))

it('draws icons in rows, with the colours of the palette', async () => {
  const [first, ...others] = entries(6)
  const items = [{ ...first, roles: 'seller' }, ...others]
  const container = draw([{ type: 'navBar', params: { items }, style: { rowsNum: 8, iconBgPalette: true } }])
  const cells = [...container.querySelectorAll('button')]
  // Without a picture, a cell shows the first character of its text as well, so `2号` reads `22号`.
  // The first entry is missing because it is meant for sellers.
  expect(cells.map((cell) => cell.textContent)).toEqual(['22号', '33号', '44号', '55号', '66号'])
  // A single distinct offset means that all five cells stand in one row.
  expect(new Set(cells.map((cell) => cell.offsetTop)).size).toBe(1)
  const grounds = cells.map((cell) => getComputedStyle(cell.querySelector('.thumb')!).backgroundColor)
  // The palette has four colours, so the fifth cell starts again with the first one.
  expect(new Set(grounds).size).toBe(4)
  expect(grounds[4]).toBe(grounds[0])
})

it('opens the page that an entry links to', async () => {
  // With no rows in `data`, the notice shows the text from `params`. The link is written without a
  // leading slash, and the page is opened with one.
  draw([{ type: 'notice', data: [], params: { text: '看行情', linkUrl: 'pages-trade/market/index' } }])
  await tap('看行情')
  expect(openPage).toHaveBeenCalledExactlyOnceWith('/pages-trade/market/index')
})

it('opens the tapped notice even while it slides out, and does not replace a notice with the focus', async () => {
  // Only intervals are faked, so the test decides when the notice changes while transitions and
  // polling go on in real time.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  onTestFinished(() => void vi.useRealTimers())
  const data = ['降雪', '早市', '停电'].map((text, index) => ({
    text,
    linkUrl: `pages-trade/market/index?id=${index}`,
  }))
  draw([{ type: 'notice', data }])
  emitPageEvent(frame, 'show')
  await expect.element(button('降雪')).toBeVisible()
  // Kept as an element, because it must still be clicked after the next notice has come in.
  const leaving = button('降雪').element() as HTMLElement

  vi.advanceTimersByTime(3000)
  await expect.element(button('早市')).toBeVisible()
  // A direct `click()` fires at once, while the notice is still moving. It must open its own page,
  // `id=0`, not that of the notice replacing it.
  leaving.click()
  expect(openPage).toHaveBeenLastCalledWith('/pages-trade/market/index?id=0')

  // Once the old notice has left, the Tab key can only land on the current one.
  await expect.element(button('降雪')).not.toBeInTheDocument()
  await userEvent.keyboard('{Tab}')
  vi.advanceTimersByTime(3000)
  // Gives Vue the chance to draw a change of notice, so that the checks below would notice it.
  await nextTick()
  await expect.element(button('早市')).toHaveFocus()
  await expect.element(button('停电')).not.toBeInTheDocument()
})

it.each(['banner', 'imageSingle', 'window'])(
  'gives the pictures of %s accessible names, and opens them with the keyboard',
  async (type) => {
    const [search, prices] = ['pages-trade/search/index', 'pages-trade/market/index'].map((linkUrl) => ({ linkUrl }))
    // The first picture is named by its text, the second, without text, by the title of the page
    // it opens. The third has no link and must not become a button, hence the two buttons at the
    // end.
    draw([{ type, data: [{ ...search, text: '找货' }, prices, {}] }])
    await expect.element(button('找货')).toBeVisible()
    await userEvent.keyboard('{Tab}{Tab}')
    await expect.element(button(routeOf(prices!.linkUrl)!.title)).toHaveFocus()
    await userEvent.keyboard('{Enter}')
    expect(openPage).toHaveBeenLastCalledWith('/pages-trade/market/index')
    expect(page.getByRole('button').elements()).toHaveLength(2)
  },
)

// Title and description are joined into one name. If both are missing, the title of the linked
// page takes their place.
it.each([
  {
    params: { title: '冬储菜开市', desc: '当天到场' },
    linkUrl: 'pages-trade/hall/supply',
    name: '冬储菜开市，当天到场',
  },
  { params: {}, linkUrl: 'pages-trade/search/index', name: routeOf('/pages-trade/search/index')!.title },
])('gives a picture with $params an accessible name', async ({ params, linkUrl, name }) => {
  draw([{ type: 'textImage', params: { ...params, image: '/places/truck.svg', linkUrl } }])
  await tap(name)
  expect(openPage).toHaveBeenLastCalledWith(`/${linkUrl}`)
})

it('rounds the corners of a carousel by the largest radius in its style', async () => {
  const banner: DiyItem = {
    type: 'banner',
    params: { items: [] },
    data: entries(2),
    style: { radius: 4, cardRadio: 10 },
  }
  const container = draw([banner])
  // The larger value, 10, counts: 10 px of the designer are 20rpx, which arrive in the browser as
  // 0.2rem.
  await expect.poll(() => container.querySelector('section')?.style.borderRadius).toBe('0.2rem')
})
