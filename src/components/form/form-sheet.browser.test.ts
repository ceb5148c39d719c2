import { expect, it, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import { h } from 'vue'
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

  await page.getByPlaceholder('查找').click()
  await userEvent.keyboard('{Enter}')
  expect([search.mock.calls.length, onSubmit.mock.calls.length]).toEqual([1, 0])

  await page.getByPlaceholder('姓名').click()
  await userEvent.keyboard('{Enter}')
  await page.getByRole('button', { name: '确定' }).click()
  expect([search.mock.calls.length, onSubmit.mock.calls.length]).toEqual([1, 2])
})
