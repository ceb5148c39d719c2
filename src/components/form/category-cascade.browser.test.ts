import { beforeEach, expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import { h, ref } from 'vue'
import { connectDemo, offline } from '../../../tests/demo'
import { button, tap } from '../../../tests/screen'
import CategoryCascade from './category-cascade.vue'
import '@/app/styles/variables.css'
import '@/app/styles/base.css'
import '@/app/styles/elements.css'
import '@/app/styles/page-elements.css'

const value = ref<string | number | null>(null)
const grade = ref('')
const changed = vi.fn()

const show = () =>
  render(() =>
    h(CategoryCascade, {
      modelValue: value.value,
      'onUpdate:modelValue': (id) => (value.value = id),
      grade: grade.value,
      'onUpdate:grade': (name) => (grade.value = name ?? ''),
      onChange: changed,
    }),
  )

const sheet = page.getByRole('dialog')

beforeEach(() => {
  value.value = null
  changed.mockClear()
})

// must be the first test, since the categories are fetched only once
it('offers a retry after a failure, and then shows the value', async () => {
  const { once } = connectDemo('01')
  once('app/trade/category/tree', offline)
  value.value = 10010101
  show()
  await tap('类目加载失败，点此重试')
  await expect.element(button('蔬菜 / 叶菜类 / 大白菜')).toBeVisible()
  await expect.element(button('类目加载失败，点此重试')).not.toBeInTheDocument()
})

it('accepts only a category of the last level', async () => {
  connectDemo('01')
  show()
  await tap('请选择类目')
  await tap('蔬菜')
  await tap('根茎类')
  await expect.element(sheet.getByRole('button', { name: '请选择类目' })).toBeDisabled()
  await tap('土豆')
  expect(changed).not.toHaveBeenCalled()

  await tap('确认')
  await expect.element(button('蔬菜 / 根茎类 / 土豆')).toBeVisible()
  expect(value.value).toBe(10010203)
  expect(changed.mock.calls).toEqual([[{ categoryId: 10010203, categoryName: '土豆', path: '蔬菜 / 根茎类 / 土豆' }]])
})

it('clears the grade only when the user chooses another category', async () => {
  connectDemo('01')
  value.value = 10010203
  grade.value = '一级'
  show()
  await tap('蔬菜 / 根茎类 / 土豆')
  await tap('确认')
  value.value = 10010101
  await tap('蔬菜 / 叶菜类 / 大白菜')
  expect(grade.value).toBe('一级')

  await tap('叶菜类')
  await tap('根茎类')
  await tap('土豆')
  await tap('确认')
  expect(grade.value).toBe('')
})

it('keeps the tapped categories when the sheet is closed, but still shows the value of the form', async () => {
  connectDemo('01')
  value.value = '10010101'
  show()
  await tap('蔬菜 / 叶菜类 / 大白菜')
  await tap('蔬菜')
  await tap('水果')
  await tap('柑橘类')
  await userEvent.keyboard('{Escape}')
  await expect.element(sheet).not.toBeInTheDocument()
  await expect.element(button('蔬菜 / 叶菜类 / 大白菜')).toHaveFocus()

  await tap('蔬菜 / 叶菜类 / 大白菜')
  await tap('沃柑')
  await tap('确认')
  expect(value.value).toBe(10020202)
})

it.each([
  { id: 100102, text: '蔬菜 / 根茎类', hint: true },
  { id: 999, text: '请选择类目', hint: false },
  { id: null, text: '请选择类目', hint: false },
])('shows "$text" for $id, whatever was chosen before', async ({ id, text, hint }) => {
  connectDemo('01')
  value.value = 10010101
  show()
  await expect.element(button('蔬菜 / 叶菜类 / 大白菜')).toBeVisible()
  value.value = id
  await expect.element(button(text)).toBeVisible()
  expect(page.getByText('请继续选到最末一级（品种）').elements()).toHaveLength(hint ? 1 : 0)
})
