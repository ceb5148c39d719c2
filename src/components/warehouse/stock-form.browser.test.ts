/*
 * Runs the place field and the stock sheet together in one small form, as a page would use them.
 * The chosen place decides which batches the sheet offers, the chosen batches become lines, and
 * another place empties them. Each test signs in to the demo back end with an account whose rooms
 * suit the case.
 */
import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { defineComponent, h, reactive, ref } from 'vue'
import type { StockBatch } from '@/api/stock'
import { leases } from '../../../demo-backend/warehouse/leases'
import { connectDemo } from '../../../tests/demo'
import { button, tap } from '../../../tests/screen'
import PlaceField from './place-field.vue'
import { type Place, useOwnSites } from './places'
import StockSheet from './stock-sheet.vue'
import '@/app/styles/variables.css'
import '@/app/styles/base.css'
import '@/app/styles/elements.css'
import '@/app/styles/page-elements.css'

/**
 * Without a set result it returns undefined, which the place field takes as a refusal.
 */
const mayChange = vi.fn()

function show(account: string) {
  const { market } = connectDemo(account)
  const form = reactive({ place: null as Place | null, lines: [] as StockBatch[] })
  const picks = ref(false)
  render(
    defineComponent(() => {
      // Called only if the account has a single room. With several, the place stays null until the
      // user picks one.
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
          // The new line also changes `added`, which is how the sheet knows to mark the batch as
          // 已添加.
          onChoose: (batch: StockBatch) => form.lines.push(batch),
        }),
      ]
    }),
  )
  return { form, market }
}

const dialog = (name: string) => page.getByRole('dialog', { name })

it('offers each batch at the chosen place once, and clears the lines only for another place', async () => {
  const { form } = show('06')
  await tap('请选择仓')
  await expect.element(button(/A02仓 一级承租 · 已出租/)).toBeVisible()
  await tap(/A01仓 一级承租/)
  await tap('选择货物')
  await expect.element(button(/洛川红富士/)).toHaveTextContent('货位 A01-1 · 可移动 22000斤')
  expect(dialog('选择要移动的货').getByText('+添加').elements()).toHaveLength(3)
  await tap(/洛川红富士/)
  await tap('选择货物')
  // Tapping a batch that is already added must not push a second line.
  await tap(/洛川红富士.*已添加/)
  expect(form.lines).toHaveLength(1)

  await tap('1号冷藏库 · A01仓')
  // Choosing the same room again is no change, so the line stays and `mayChange` isn't asked.
  await tap(dialog('选择源仓库').getByRole('button', { name: /A01仓 一级承租/ }))
  expect(form.lines).toHaveLength(1)
  await tap('1号冷藏库 · A01仓')
  await tap('货位 A01-2')
  // The one call comes from the slot, not from the room chosen again. It was refused, so place and
  // line are both kept.
  expect(mayChange).toHaveBeenCalledOnce()
  expect([form.place?.label, form.lines.length]).toEqual(['1号冷藏库 · A01仓', 1])
  mayChange.mockResolvedValue(true)
  // The picker is still open after the refusal, so the slot can be tapped again directly.
  await tap('货位 A01-2')
  await tap('选择货物')
  await expect.element(button(/皇冠梨/)).toBeVisible()
  expect(dialog('选择要移动的货').getByText('+添加').elements()).toHaveLength(1)
  expect([form.place?.label, form.lines.length]).toEqual(['1号冷藏库 · A01仓 · A01-2', 0])
})

it('refreshes which rooms are sublet when the user changes the place', async () => {
  const { market } = show('06')
  await tap('请选择仓')
  await tap(/A02仓 一级承租 · 已出租/)
  // Changed in the back end after the rooms have loaded, so the label below can lose 已出租 only if
  // opening the picker loads them again.
  leases(market)[0]!.status = 3
  await tap('1号冷藏库 · A02仓')
  await expect.element(button(/A02仓 一级承租$/)).toBeVisible()
})

it('chooses a single room by itself, and says so if there is none', async () => {
  const { form } = show('25')
  // Polls because the place is filled in only once the rooms have loaded, after rendering.
  await expect.poll(() => form.place?.label).toBe('3号常温库 · C01仓')
  show('02')
  await expect.element(button('还没有可用的仓')).toBeVisible()
})
