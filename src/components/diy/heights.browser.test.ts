import { createPinia, setActivePinia } from 'pinia'
import { expect, it } from 'vitest'
import { render } from 'vitest-browser-vue'
import { fetchDiyPageBlock, fetchDiyPageSkeleton } from '@/api/diy'
import { createFrame, pageFrameKey } from '@/platform/pages/frame'
import { connectDemo } from '../../../tests/demo'
import Diy from './diy.vue'
import '@/app/styles/variables.css'
import '@/app/styles/base.css'
import '@/app/styles/elements.css'

it('keeps as much room for a block as it will fill', async () => {
  connectDemo('02')
  setActivePinia(createPinia())
  const { items = [] } = (await fetchDiyPageSkeleton(1)) ?? {}
  const global = { provide: { [pageFrameKey as symbol]: createFrame('/pages/index/index') } }
  const waiting = [...items.entries()].filter(([, item]) => item.__pending)
  expect(waiting.map(([, { type }]) => type)).toEqual(expect.arrayContaining(['priceBoard', 'shop', 'listing']))

  for (const [index, item] of waiting) {
    const { container, rerender } = await render(Diy, { props: { items: [item] }, global })
    const room = container.firstElementChild!.clientHeight
    const data = (await fetchDiyPageBlock(1, index))?.data
    await rerender({ items: [{ ...item, data, __pending: false }] })
    await expect.poll(() => container.querySelector('.bone')).toBeNull()
    expect.soft(Math.abs(container.firstElementChild!.clientHeight - room), item.type).toBeLessThanOrEqual(2)
  }
})
