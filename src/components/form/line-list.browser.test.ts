import { expect, it } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { h, reactive } from 'vue'
import { button, tap } from '../../../tests/screen'
import LineList from './line-list.vue'

interface Line {
  name: string
}

it('deletes the chosen line, and keeps what was typed in the others', async () => {
  const form = reactive({ lines: [{ name: '黄瓜' }, { name: '茄子' }, { name: '' }] })
  render(() =>
    h(
      LineList<Line>,
      {
        label: '品类',
        addText: '增加一组',
        max: 3,
        modelValue: form.lines,
        onAdd: () => form.lines.push({ name: '' }),
      },
      { default: ({ line }: { line: Line }) => h('input', { 'aria-label': line.name }) },
    ),
  )
  const deletes = button('删除')
  await page.getByRole('textbox', { name: '茄子' }).fill('typed')
  await expect.element(page.getByText('增加一组')).not.toBeInTheDocument()

  await tap(deletes.first())
  expect(form.lines).toEqual([{ name: '茄子' }, { name: '' }])
  await expect.element(page.getByRole('textbox', { name: '茄子' })).toHaveValue('typed')

  await tap(deletes.nth(1))
  await expect.element(deletes).not.toBeInTheDocument()
  await tap(page.getByText('增加一组'))
  expect(form.lines).toHaveLength(2)
})
