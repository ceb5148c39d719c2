import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { h, ref } from 'vue'
import FormRow from './form-row.vue'

it('brings the first of the rows into view that go wrong at once, and later each one', async () => {
  const errors = ref<{ [label: string]: string }>({})
  render(() => ['标价', '库存', '备注'].map((label) => h(FormRow, { label, error: errors.value[label] })))
  const scroll = vi.spyOn(Element.prototype, 'scrollIntoView')
  const shown = () => scroll.mock.contexts.map((row) => (row as Element).ariaLabel)

  errors.value = { 库存: '刚被改过', 备注: '刚被改过' }
  await expect.poll(shown).toEqual(['库存'])
  errors.value = { ...errors.value, 标价: '请填写标价' }
  await expect.poll(shown).toEqual(['库存', '标价'])
})
