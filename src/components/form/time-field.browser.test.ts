/*
 * Checks the day picker, and the range field with two days and presets. The values live in `day`,
 * `begin` and `end`, which the components change through their update events. In the sheet, a
 * choice on the wheels reaches the form only with 确定, while the buttons for today and tomorrow set
 * it at once.
 */
import { beforeEach, expect, it } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import { h, ref } from 'vue'
import { dayAfter, dayText } from '@/core/format/days'
import { button, tap } from '../../../tests/screen'
import DayRangeField from './day-range-field.vue'
import TimeField from './time-field.vue'
import '@/app/styles/variables.css'
import '@/app/styles/base.css'
import '@/app/styles/elements.css'

const day = ref('')
const begin = ref('')
const end = ref('')

beforeEach(() => {
  for (const value of [day, begin, end]) value.value = ''
})

const showField = (limits: { first?: string; last?: string } = {}) =>
  render(() =>
    h(TimeField, {
      kind: 'day',
      ...limits,
      modelValue: day.value,
      'onUpdate:modelValue': (text) => (day.value = text),
    }),
  )

/**
 * Each wheel can also be reached as a combobox named after its unit, which lets the tests read and
 * set it without gestures.
 */
const wheel = (unit: string) => page.getByRole('combobox', { name: unit })

it('offers only days within the limits, and moves the 31st to the last day of a shorter month', async () => {
  day.value = '2026-12-31'
  showField({ first: '2026-12-30', last: '2027-02-28' })
  await tap('2026-12-31')
  // The text of the options runs together: 3031 means that just 30 and 31 are offered, as the
  // limit starts on December 30. For 2027 only months 01 and 02 remain.
  await expect.element(wheel('日')).toHaveTextContent(/^3031$/)
  await wheel('年').selectOptions('2027')
  await expect.element(wheel('月')).toHaveTextContent(/^0102$/)
  await wheel('月').selectOptions('02')
  await expect.element(wheel('日')).toHaveValue('28')
  // The wheels already stand at 2027-02-28, but the form keeps its old day until 确定.
  expect(day.value).toBe('2026-12-31')
  await tap('确定')
  expect(day.value).toBe('2027-02-28')
})

it('chooses a tapped row', async () => {
  day.value = '2026-12-15'
  showField()
  await tap('2026-12-15')
  await tap(page.getByText('17日'))
  await tap('确定')
  expect(day.value).toBe('2026-12-17')
})

it('chooses the row at which a turning wheel will stop', async () => {
  day.value = '2026-12-15'
  showField({ last: '2026-12-17' })
  await tap('2026-12-15')
  // `querySelectorAll` doesn't wait, so the sheet must be visible first. Column 2 is the day,
  // after year and month.
  await expect.element(wheel('日')).toBeVisible()
  const column = document.querySelectorAll('.van-picker-column')[2]!
  // A swipe of 100 pixels upwards moves to later days. From the 15th it ends at the 17th, the last
  // day within the limit.
  for (const [type, clientY] of [
    ['touchstart', 300],
    ['touchmove', 200],
    ['touchend', 200],
  ] as const) {
    const touches = [new Touch({ identifier: 1, target: column, clientX: 0, clientY })]
    column.dispatchEvent(new TouchEvent(type, { touches, bubbles: true, cancelable: true }))
  }
  // Dispatched directly, without waiting, so that the click arrives while the wheel is still
  // turning.
  button('确定').element().dispatchEvent(new MouseEvent('click'))
  expect(day.value).toBe('2026-12-17')
})

it('offers buttons for today and tomorrow, unless they are past the limit', async () => {
  // With today as the last day, 明天 must be missing.
  showField({ last: dayText() })
  await tap('请选择日期')
  await expect.element(button('明天')).not.toBeInTheDocument()
  await tap('今天')
  expect(day.value).toBe(dayText())
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
})

it('can be used by the keyboard', async () => {
  day.value = '2026-12-15'
  showField()
  await tap('2026-12-15')
  await expect.element(wheel('年')).toBeVisible()
  const names: (string | null)[] = []
  for (let stop = 0; stop < 7; stop++) {
    await userEvent.keyboard('{Tab}')
    // The wheels have a label, whereas the buttons are known by their text. The list also fixes
    // the order of the stops.
    names.push(document.activeElement!.ariaLabel || document.activeElement!.textContent!.trim())
  }
  expect(names).toEqual(['今天', '明天', '年', '月', '日', '取消', '确定'])
})

it('changes the ends of a range one by one, or both with a preset', async () => {
  const presets = [{ label: '近7天', days: () => [dayAfter(-6), dayText()] as const }]
  render(() =>
    h(DayRangeField, {
      presets,
      begin: begin.value,
      end: end.value,
      'onUpdate:begin': (text) => (begin.value = text),
      'onUpdate:end': (text) => (end.value = text),
    }),
  )
  // Sets both ends in one tap. The preset counts as pressed only while both ends match its days.
  await tap('近7天')
  expect([begin.value, end.value]).toEqual([dayAfter(-6), dayText()])
  await expect.element(button('近7天')).toHaveAttribute('aria-pressed', 'true')

  await tap(/^开始日期/)
  await tap('明天')
  // The beginning is now after the end, yet the other end is left as it was.
  expect([begin.value, end.value]).toEqual([dayAfter(1), dayText()])
  await expect.element(button('近7天')).toHaveAttribute('aria-pressed', 'false')

  await tap(/^结束日期/)
  await tap('明天')
  expect([begin.value, end.value]).toEqual([dayAfter(1), dayAfter(1)])
})
