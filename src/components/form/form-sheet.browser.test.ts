import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import { h } from 'vue'
import { tap } from '../../../tests/screen'
import FormRow from './form-row.vue'
import FormSheet from './form-sheet.vue'

it('submits the sheet with the enter key in each of its fields, but not in a search field', async () => {
  const onSubmit = vi.fn()
  const search = vi.fn((event: Event) => event.preventDefault())
  const field = (placeholder: string) => h('input', { placeholder })
  render(FormSheet, {
    props: { show: true, title: '添加司机', sending: false, onSubmit },
    slots: {
      default: () => [
        h('form', { onSubmit: search }, field('查找')),
        h(FormRow, { label: '姓名' }, () => field('姓名')),
        field('电话'),
      ],
    },
  })

  await tap(page.getByPlaceholder('查找'))
  await userEvent.keyboard('{Enter}')
  expect([search.mock.calls.length, onSubmit.mock.calls.length]).toEqual([1, 0])

  await tap(page.getByPlaceholder('姓名'))
  await userEvent.keyboard('{Enter}')
  await tap('确定')
  expect([search.mock.calls.length, onSubmit.mock.calls.length]).toEqual([1, 2])
})
