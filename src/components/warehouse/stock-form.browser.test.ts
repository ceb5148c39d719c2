import { expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import { defineComponent, h, reactive, ref } from 'vue'
import type { StockBatch } from '@/api/stock'
import { leases } from '../../../demo-backend/warehouse/leases'
import { connectDemo } from '../../../tests/demo'
import PlaceField from './place-field.vue'
import { type Place, useOwnSites } from './places'
import StockSheet from './stock-sheet.vue'
import '@/app/styles/variables.css'
import '@/app/styles/base.css'
import '@/app/styles/elements.css'
import '@/app/styles/page-elements.css'

const mayChange = vi.fn()

function show(account: string) {
  const { market } = connectDemo(account)
  const form = reactive({ place: null as Place | null, lines: [] as StockBatch[] })
  const picks = ref(false)
  render(
    defineComponent(() => {
      const sites = useOwnSites((place) => (form.place = place))
      return () => [
        h(PlaceField, {
          sites,
          title: '选择源仓库',
          withSlots: true,
          mayChange,
          modelValue: form.place,
          'onUpdate:modelValue': (place: Place | null) => Object.assign(form, { place, lines: [] }),
        }),
        h('button', { onClick: () => (picks.value = true) }, '选择货物'),
        h(StockSheet, {
          place: form.place,
          sites,
          added: form.lines.map(({ stockId }) => stockId),
          title: '选择要移动的货',
          freeWord: '可移动',
          emptyText: '',
          show: picks.value,
          'onUpdate:show': (open: boolean) => (picks.value = open),
          onChoose: (batch: StockBatch) => form.lines.push(batch),
        }),
      ]
    }),
  )
  return { form, market }
}

const button = (name: string | RegExp) => page.getByRole('button', { name })
const dialog = (name: string) => page.getByRole('dialog', { name })

it('offers each batch at the chosen place once, and clears the lines only for another place', async () => {
  const { form } = show('06')
  await button('请选择仓').click()
  await expect.element(button(/A02仓 一级承租 · 已出租/)).toBeVisible()
  await button(/A01仓 一级承租/).click()
  await button('选择货物').click()
  await expect.element(button(/洛川红富士/)).toHaveTextContent('货位 A01-1 · 可移动 22000斤')
  expect(dialog('选择要移动的货').getByText('+添加').elements()).toHaveLength(3)
  await button(/洛川红富士/).click()
  await button('选择货物').click()
  await button(/洛川红富士.*已添加/).click()
  expect(form.lines).toHaveLength(1)

  await button('1号冷藏库 · A01仓').click()
  await dialog('选择源仓库')
    .getByRole('button', { name: /A01仓 一级承租/ })
    .click()
  expect(form.lines).toHaveLength(1)
  await button('1号冷藏库 · A01仓').click()
  await button('货位 A01-2').click()
  expect(mayChange).toHaveBeenCalledOnce()
  expect([form.place?.label, form.lines.length]).toEqual(['1号冷藏库 · A01仓', 1])
  mayChange.mockResolvedValue(true)
  await button('货位 A01-2').click()
  await button('选择货物').click()
  await expect.element(button(/皇冠梨/)).toBeVisible()
  expect(dialog('选择要移动的货').getByText('+添加').elements()).toHaveLength(1)
  expect([form.place?.label, form.lines.length]).toEqual(['1号冷藏库 · A01仓 · A01-2', 0])
})

it('refreshes which rooms are sublet when the user changes the place', async () => {
  const { market } = show('06')
  await button('请选择仓').click()
  await button(/A02仓 一级承租 · 已出租/).click()
  leases(market)[0]!.status = 3
  await button('1号冷藏库 · A02仓').click()
  await expect.element(button(/A02仓 一级承租$/)).toBeVisible()
})

it('chooses a single room by itself, and says so if there is none', async () => {
  const { form } = show('25')
  await expect.poll(() => form.place?.label).toBe('3号常温库 · C01仓')
  show('02')
  await expect.element(button('还没有可用的仓')).toBeVisible()
})
