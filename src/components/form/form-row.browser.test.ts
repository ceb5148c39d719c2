import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { cdp, page, userEvent } from 'vitest/browser'
import { h, ref } from 'vue'
import FormRow from './form-row.vue'

it('scrolls to the first of several new errors, and to each later one', async () => {
  const errors = ref<{ [label: string]: string }>({})
  render(() => ['标价', '库存', '备注'].map((label) => h(FormRow, { label, error: errors.value[label] })))
  const scroll = vi.spyOn(Element.prototype, 'scrollIntoView')
  const shown = () => scroll.mock.contexts.map((row) => (row as Element).ariaLabel)

  errors.value = { 库存: '刚被改过', 备注: '刚被改过' }
  await expect.poll(shown).toEqual(['库存'])
  errors.value = { ...errors.value, 标价: '请填写标价' }
  await expect.poll(shown).toEqual(['库存', '标价'])
})

it('closes the keyboard with the enter key without submitting the form of a page', async () => {
  const submit = vi.fn((event: Event) => event.preventDefault())
  render(() => h('form', { onSubmit: submit }, [h(FormRow, { label: '标价' }, () => h('input')), h('button', '提交')]))
  await page.getByRole('textbox').click()
  // Phone keyboards compose the last word until enter is pressed.
  await cdp().send('Input.imeSetComposition', { text: 'B12', selectionStart: 3, selectionEnd: 3 })
  await userEvent.keyboard('{Enter}')
  await expect.element(page.getByRole('textbox')).not.toHaveFocus()
  expect(submit).not.toHaveBeenCalled()
  await userEvent.keyboard('{Tab}{Enter}')
  expect(submit).toHaveBeenCalledOnce()
})
