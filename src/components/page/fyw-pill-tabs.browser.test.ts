/*
 * Renders tabs whose items are described by different fields, and checks the shown texts and the
 * emitted values.
 */
import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { button, tap } from '../../../tests/screen'
import FywPillTabs from './fyw-pill-tabs.vue'

it('emits a choice once, by its value or else its key', async () => {
  const onChange = vi.fn()
  const items = [
    { key: 'all', text: '全部' },
    { key: 'none', value: '', label: '未分类', text: '其他' },
    { value: 'pay', label: '待支付' },
  ]
  render(FywPillTabs, { props: { items, modelValue: 'pay', counts: { all: 0, pay: 3 }, onChange } })

  await expect.element(page.getByRole('button', { pressed: true })).toHaveTextContent('待支付 3')
  for (const name of [/待支付/, '全部', '未分类']) await tap(name)
  // Three taps give two calls, as 待支付 was already chosen. The empty `value` wins over the key
  // 'none'.
  expect(onChange.mock.calls).toEqual([['all'], ['']])
  // A count of 0 is not shown.
  await expect.element(button('全部')).toHaveTextContent(/^全部$/)
})
