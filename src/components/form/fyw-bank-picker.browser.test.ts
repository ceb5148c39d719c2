import { beforeEach, expect, it } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import { h, ref } from 'vue'
import { connectDemo, offline } from '../../../tests/demo'
import { button, expectText, tap } from '../../../tests/screen'
import FywBankPicker from './fyw-bank-picker.vue'
import '@/app/styles/variables.css'
import '@/app/styles/base.css'
import '@/app/styles/elements.css'
import '@/app/styles/page-elements.css'

const bank = ref('')

const show = (variant: '' | 'pill' = '') =>
  render(() =>
    h(FywBankPicker, {
      variant,
      placeholder: '银行名称',
      modelValue: bank.value,
      'onUpdate:modelValue': (name) => (bank.value = name),
    }),
  )

const field = page.getByPlaceholder('银行名称', { exact: true })
const opener = button('选择开户银行')

beforeEach(() => {
  bank.value = ''
})

it('takes a name that is typed or one from the list', async () => {
  connectDemo('01')
  show()
  await field.fill('某某银行')
  expect(bank.value).toBe('某某银行')

  await tap(opener)
  await page.getByPlaceholder('搜索银行名称').fill(' 商业 ')
  await expect.element(button('丰屿湾农商银行')).not.toBeInTheDocument()
  await tap('燕南商业银行')
  expect(bank.value).toBe('燕南商业银行')

  await tap(opener)
  await expect.element(button('燕南商业银行')).toHaveAttribute('aria-pressed', 'true')
  await page.getByPlaceholder('搜索银行名称').fill('没有')
  await expectText('没有匹配的银行，可直接手动输入')
})

it('opens the list at a tap anywhere on the pill, and lets the user type only after a tap on its last row', async () => {
  connectDemo('01')
  bank.value = '冀中惠民银行'
  show('pill')
  await tap(field)
  await tap('其他银行（手动输入）')
  await expect.element(field).toHaveFocus()
  await userEvent.keyboard('某某银行')
  expect(bank.value).toBe('某某银行')
  await tap(field)
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
})

it('loads the list again at the next opening after a failure', async () => {
  const { once } = connectDemo('01')
  once('app/dict/public/bank_name', offline)
  show()
  await tap(opener)
  await expect.element(button('银行列表加载失败，点此重试')).toBeVisible()
  await tap('取消')
  await tap(opener)
  await expect.element(button('丰屿湾农商银行')).toBeVisible()
})
