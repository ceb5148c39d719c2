/*
 * Mounts the switch with a value held by the test, then turns it on through its label and off with
 * the space bar.
 */
import { expect, it } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import { h, ref } from 'vue'
import SwitchRow from './switch-row.vue'
import '@/app/styles/variables.css'
import '@/app/styles/base.css'
import 'vant/es/style/base.css' // Vant's styles come last, as in the app

it('is switched by a tap on its text or by the keyboard, and shows the focus', async () => {
  const isOn = ref(false)
  render(() =>
    h(SwitchRow, {
      label: '设为默认地址',
      modelValue: isOn.value,
      'onUpdate:modelValue': (value) => (isOn.value = value),
    }),
  )
  const control = page.getByRole('switch', { name: '设为默认地址' })
  await page.getByText('设为默认地址').click()
  await expect.element(control).toBeChecked()

  // Leaving the switch and coming back with Tab makes the focus come from the keyboard, for which
  // browsers match `:focus-visible`; after a mouse click they may not.
  await userEvent.keyboard('{Tab}{Shift>}{Tab}{/Shift}')
  await expect.element(control).toHaveFocus()
  expect(getComputedStyle(control.element()).outlineStyle).toBe('solid')
  await userEvent.keyboard(' ')
  expect(isOn.value).toBe(false)
})
