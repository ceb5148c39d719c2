import { beforeEach, expect, it } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { h, ref } from 'vue'
import { answering, connectDemo, lateAnswer, offline } from '../../../tests/demo'
import { button, expectText, tap } from '../../../tests/screen'
import GradePicker from './grade-picker.vue'
import '@/app/styles/variables.css'
import '@/app/styles/base.css'
import '@/app/styles/elements.css'

const GRADES = 'app/trade/category/grade/list'
const CABBAGE = 10010101
const APPLE = 10020101

const category = ref<number | null>(null)
const grade = ref('')

const show = () =>
  render(() =>
    h(GradePicker, {
      categoryId: category.value,
      modelValue: grade.value,
      'onUpdate:modelValue': (name) => (grade.value = name),
    }),
  )

const sheet = page.getByRole('dialog')

function offered() {
  return sheet
    .getByRole('button')
    .elements()
    .map(({ textContent }) => textContent.trim())
}

beforeEach(() => {
  category.value = null
  grade.value = ''
})

it('offers the grade of a saved form first, and then those of the category', async () => {
  const { once } = connectDemo('01')
  once(GRADES, answering([{ gradeName: '精品', gradeDesc: '单个六斤以上' }, { gradeName: '通货' }]))
  show()
  await expect.element(button('请选择品级')).toBeDisabled()

  category.value = CABBAGE
  grade.value = '老一级'
  await tap('老一级')
  await expect.element(sheet.getByText('精品')).toBeVisible()
  expect(offered()).toEqual(['老一级', '精品', '通货', '取消'])

  await tap(sheet.getByText('精品'))
  expect(grade.value).toBe('精品')
  await expectText('单个六斤以上')
  await tap('清空')
  expect(grade.value).toBe('')
})

it('ignores grades of another category that arrive late', async () => {
  const late = lateAnswer()
  connectDemo('01').once(GRADES, late.answer)
  category.value = CABBAGE
  grade.value = '老一级'
  show()
  category.value = APPLE
  grade.value = ''
  await expect.element(button('请选择品级')).toBeEnabled()

  late.arrive()
  await tap('请选择品级')
  await expect.element(sheet.getByText('特级')).toBeVisible()
  expect(offered()).toEqual(['特级', '一级', '二级', '通货', '取消'])
})

it.each(['特级', '二级'])('shows the new grade if category and grade change together: %s', async (name) => {
  connectDemo('01')
  category.value = CABBAGE
  grade.value = '二级'
  show()
  category.value = APPLE
  grade.value = name
  await expect.element(button(name)).toBeVisible()
})

it('says whether the grades have failed to load or the category has none', async () => {
  const { once } = connectDemo('01')
  once(GRADES, offline)
  once(GRADES, answering([]))
  category.value = CABBAGE
  show()
  await tap('品级加载失败，点此重试')
  await expectText('该品类未配置品级，可留空')
  await expect.element(button('请选择品级')).toBeDisabled()
})
