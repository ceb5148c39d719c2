import { expect, it } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { h, ref } from 'vue'
import { button, tap } from '../../../tests/screen'
import OptionPicker from './option-picker.vue'
import '@/app/styles/variables.css'
import '@/app/styles/base.css'
import '@/app/styles/elements.css'

const OPTIONS = Array.from({ length: 40 }, (_, index) => ({ value: index, label: `${index} 号门` }))

it('opens at the chosen option, and can be cleared', async () => {
  const chosen = ref<number | null>(30)
  render(() =>
    h(OptionPicker<number>, {
      options: OPTIONS,
      clearable: true,
      modelValue: chosen.value,
      'onUpdate:modelValue': (value) => (chosen.value = value),
    }),
  )
  await tap('30 号门')
  const sheet = page.getByRole('dialog')
  const row = sheet.getByRole('button', { name: '30 号门' })
  await expect.element(row).toBeInViewport({ ratio: 1 })
  await expect.element(row).toHaveFocus()
  await tap(sheet.getByRole('button', { name: '31 号门' }))
  expect(chosen.value).toBe(31)

  await tap('清空')
  expect(chosen.value).toBeNull()
  await tap('请选择')
  await tap(sheet.getByRole('button', { name: '0 号门', exact: true }))
  await expect.element(button('0 号门')).toBeVisible()
})
