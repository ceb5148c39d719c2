/*
 * Drives the plate keyboard in a real browser: a case puts a start value into `plate`, opens the
 * sheet and presses keys by tap or keyboard. It then compares the form's value and, for the tapped
 * keys, the messages. `toast` is mocked, so messages are read from its calls instead of the
 * screen.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import { h, ref } from 'vue'
import { toast } from '@/core/ui/feedback'
import { button, tap } from '../../../tests/screen'
import PlateInput from './plate-input.vue'
import '@/app/styles/variables.css'
import '@/app/styles/base.css'
import '@/app/styles/elements.css'
import '@/app/styles/page-elements.css'

vi.mock('@/core/ui/feedback', () => ({ toast: vi.fn() }))

const plate = ref('')

const sheet = page.getByRole('dialog')
const field = button(/号码|如|\d/)

function show(value: string) {
  plate.value = value
  // The render function reads `plate`, so an update from the component comes back to it as a new
  // `modelValue`, as in a form.
  render(() => h(PlateInput, { modelValue: plate.value, 'onUpdate:modelValue': (next) => (plate.value = next) }))
}

beforeEach(() => void vi.clearAllMocks())

const EARLY = '第 2 位只能是字母（发牌机关代号）'
const LAST = '特殊字只能放在末位'
const PROVINCE = '请先选省份简称'

// In the third case, 5 is refused after 冀, then 完成 complains as well, so two messages are expected
// and the plate stays 冀. In the last one, 删除 on the emptied plate gives no message; only F does,
// as no province is chosen.
it.each([
  { given: '', keys: '冀 F 5 D 6 0 1 完成', plate: '冀F5D601' },
  { given: '京ad1234', keys: '5 6 完成', plate: '京AD12345' },
  { given: '冀', keys: '5 完成', plate: '冀', says: [EARLY, '第 2 位请选择字母（发牌机关代号）'] },
  { given: '冀', keys: 'F 完成', plate: '冀F', says: ['车牌号至少 5 位'] },
  { given: '粤Z123', keys: '4 港 5', plate: '粤Z1234港', says: [LAST] },
  { given: '冀F5D601', keys: '改省份 京', plate: '京F5D601' },
  { given: '12F5D6', keys: '冀', plate: '冀F5D6' },
  { given: '冀F5', keys: '清空 删除 F', plate: '', says: [PROVINCE] },
])('changes $given with the keys $keys to $plate', async ({ given, keys, plate: made, says = [] }) => {
  show(given)
  await tap(field)
  // Without `exact`, a key such as 5 would also match longer names that contain it.
  for (const key of keys.split(' ')) await tap(sheet.getByRole('button', { name: key, exact: true }))
  expect(plate.value).toBe(made)
  expect(vi.mocked(toast).mock.calls).toEqual(says.map((text) => [text]))
  if (keys.endsWith('完成') && !says.length) await expect.element(sheet).not.toBeInTheDocument()
})

it('takes letters, digits and Backspace from a keyboard', async () => {
  show('')
  await tap(field)
  sheet.getByRole('button', { name: '冀' }).element().focus()
  await userEvent.keyboard('{Enter}')
  await expect.element(sheet.getByText('待输入')).toBeVisible()
  // The letters i and o are ignored, so Backspace removes the 5: 冀F5, 冀F, 冀F6, 冀F6D.
  await userEvent.keyboard('f5io{Backspace}6d')
  expect(plate.value).toBe('冀F6D')
})

it('stays open after a hasty tap', async () => {
  // The clock is held by hand: the sheet opens at 1000, and a click 400 ms later must not close
  // it, but Escape at 1500 must.
  const clock = vi.spyOn(performance, 'now').mockReturnValue(1000)
  show('')
  await tap(field)
  clock.mockReturnValue(1400)
  await sheet.click({ position: { x: 100, y: 20 } })
  await expect.element(sheet).toBeVisible()
  clock.mockReturnValue(1500)
  await userEvent.keyboard('{Escape}')
  await expect.element(sheet).not.toBeInTheDocument()
  clock.mockRestore()
})
