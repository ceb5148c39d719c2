/*
 * Compares each widget's placeholder with the finished widget, so that a page doesn't jump when
 * its data arrives. The widgets are those that the demo page leaves pending, followed by a fixed
 * list with styles that affect height, and both go through the same loop.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, it } from 'vitest'
import { render } from 'vitest-browser-vue'
import { type DiyItem, fetchDiyPageBlock, fetchDiyPageSkeleton } from '@/api/diy'
import { createFrame, pageFrameKey } from '@/platform/pages/frame'
import { connectDemo } from '../../../tests/demo'
import Diy from './diy.vue'
import '@/app/styles/variables.css'
import '@/app/styles/base.css'
import '@/app/styles/elements.css'

const CHOSEN: DiyItem[] = [
  { type: 'banner', data: [{ text: '新货到场' }], style: { height: 150, marginTop: 12 } },
  { type: 'search' },
  { type: 'title', style: { padding: 10, paddingTop: 20 } },
  { type: 'guide' },
  { type: 'blank', style: { height: 20 } },
  { type: 'myOrder' },
  { type: 'inquiryStat', style: { marginTop: 0 } },
  { type: 'merchantStat' },
  { type: 'statFilter' },
  { type: 'statKpi' },
  { type: 'statMetrics' },
  { type: 'statSettle' },
]

it('shows a placeholder as high as the widget that replaces it', async () => {
  connectDemo('02')
  setActivePinia(createPinia())
  const items = await fetchDiyPageSkeleton(1)
  // The index is taken before filtering, because `fetchDiyPageBlock` asks for an item by its place
  // in the whole page.
  const found = [...items.entries()].filter(([, item]) => item.__pending)
  // Ensures that the loop really meets these three types.
  expect(found.map(([, { type }]) => type)).toEqual(expect.arrayContaining(['priceBoard', 'shop', 'listing']))

  for (const [index, item] of [...found, ...CHOSEN.entries()]) {
    const { container, rerender } = await render(Diy, {
      props: { items: [{ ...item, __pending: true }] },
      global: { provide: { [pageFrameKey as symbol]: createFrame('/pages/index/index') } },
    })
    const measure = () => container.firstElementChild!.getBoundingClientRect()
    const placeholder = measure()
    // Items from `CHOSEN` aren't pending, so they bring their own data and their index goes
    // unused.
    const data = item.__pending ? await fetchDiyPageBlock(1, index) : item.data
    await rerender({ items: [{ ...item, data, __pending: false }] })
    await expect.poll(() => container.querySelector('.bone')).toBeNull()
    expect.soft(measure().top, item.type).toBe(placeholder.top)
    // Up to 2 px of difference in height pass, while the top edge must match exactly. Soft checks
    // let the loop go on and report every type that fails.
    expect.soft(Math.abs(measure().height - placeholder.height), item.type).toBeLessThanOrEqual(2)
  }
})
