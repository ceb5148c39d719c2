import { beforeEach, expect, it } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import { h, ref } from 'vue'
import { answering, connectDemo, offline } from '../../../tests/demo'
import { button, tap } from '../../../tests/screen'
import FywStallPicker from './fyw-stall-picker.vue'
import '@/app/styles/variables.css'
import '@/app/styles/base.css'
import '@/app/styles/elements.css'
import '@/app/styles/page-elements.css'

const STALLS = 'app/market/stalls'

const stall = ref('')

const show = () =>
  render(() => h(FywStallPicker, { modelValue: stall.value, 'onUpdate:modelValue': (name) => (stall.value = name) }))

const field = button(/档口$|^请选择市场货位$/)

beforeEach(() => {
  stall.value = ''
})

it('lists stalls by their number, and returns the name of the chosen one', async () => {
  const { market } = connectDemo('01')
  market.stalls[0]?.stalls.push({ resourceId: 1, resourceCode: 'A9', resourceName: '蔬菜区A9档口' })
  show()
  await tap(field)
  await tap('无公害蔬菜交易区')
  await expect.element(button('请选择货位')).toBeDisabled()
  await expect.element(button('A9')).toHaveFocus() // the first stall of the area
  await tap('A30')
  expect(stall.value).toBe('')
  await tap('确认')
  expect(stall.value).toBe('蔬菜区A30档口')
})

it('opens at the chosen stall, and in the same area after it was cleared', async () => {
  const { market } = connectDemo('01')
  const [first, second] = market.stalls
  const twin = { ...first!.stalls[0]!, resourceCode: 'B99' }
  second!.stalls.push(twin)
  stall.value = twin.resourceName
  show()
  await tap(field)
  await expect.element(page.getByRole('button', { pressed: true })).toHaveTextContent('A12')

  await userEvent.keyboard('{Escape}')
  await tap('清空')
  expect(stall.value).toBe('')
  await tap(field)
  await expect.element(button('A12')).toHaveAttribute('aria-pressed', 'false')
})

it.each([
  { reason: '货位加载失败', answer: offline },
  { reason: '暂无可选货位，请联系市场管理员维护区域与货位档案', answer: answering([]) },
])('says "$reason" and loads again at a tap or the next opening', async ({ reason, answer }) => {
  const { once } = connectDemo('01')
  once(STALLS, answer)
  once(STALLS, answer)
  show()
  await tap(field)
  await tap(`${reason}，点此重试`)
  await expect.element(button(`${reason}，点此重试`)).toBeVisible()
  await tap('取消')
  await tap(field)
  await expect.element(button('精品果品交易区')).toBeVisible()
})
