/*
 * Opens the sheet with a filter whose days are in the wrong order, and leaves it once with 取消 and
 * once with 确定. Only the second may change `chosen`.
 */
import { expect, it } from 'vitest'
import { render } from 'vitest-browser-vue'
import { h, ref } from 'vue'
import { button, tap } from '../../../tests/screen'
import FilterSheet from './filter-sheet.vue'
import { ANY_DAY, type DayFilter } from './filter-sheet/day-filter'
import '@/app/styles/variables.css'
import '@/app/styles/base.css'

it('applies filters only with 确定, and swaps days that were chosen in the wrong order', async () => {
  const TURNED = { beginDate: '2026-12-10', endDate: '2026-12-01' }
  const [show, chosen] = [ref(false), ref<DayFilter>(TURNED)]
  render(() =>
    h(FilterSheet<DayFilter>, {
      dayLabel: '单据日期',
      presets: [],
      defaults: ANY_DAY,
      show: show.value,
      'onUpdate:show': (open: boolean) => (show.value = open),
      modelValue: chosen.value,
      'onUpdate:modelValue': (filter: DayFilter) => (chosen.value = filter),
    }),
  )
  show.value = true
  await tap('重置')
  // The button shows its label instead of a day, so the reset has reached the sheet, though not
  // yet `chosen`.
  await expect.element(button('开始日期')).toBeVisible()
  await tap('取消')
  expect(chosen.value).toEqual(TURNED)

  // The sheet must start again from `chosen`, not from the days that were reset before 取消;
  // otherwise 确定 would apply an empty filter.
  show.value = true
  await tap('确定')
  expect(chosen.value).toEqual({ beginDate: '2026-12-01', endDate: '2026-12-10' })
})
