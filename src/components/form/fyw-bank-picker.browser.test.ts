import { beforeEach, expect, it } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import { h, ref } from 'vue'
import { connectDemo, offline } from '../../../tests/demo'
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
const opener = page.getByRole('button', { name: '选择开户银行' })
const button = (name: string) => page.getByRole('button', { name })

beforeEach(() => {
  bank.value = ''
})

it('takes a name that is typed or one from the list', async () => {
  connectDemo('01')
  show()
  await field.fill('某某银行')
  expect(bank.value).toBe('某某银行')

  await opener.click()
  await page.getByPlaceholder('搜索银行名称').fill(' 商业 ')
  await expect.element(button('丰屿湾农商银行')).not.toBeInTheDocument()
  await button('燕南商业银行').click()
  expect(bank.value).toBe('燕南商业银行')

  await opener.click()
  await expect.element(button('燕南商业银行')).toHaveAttribute('aria-pressed', 'true')
  await page.getByPlaceholder('搜索银行名称').fill('没有')
  await expect.element(page.getByText('没有匹配的银行，可直接手动输入')).toBeVisible()
})

it('opens the list at a tap anywhere on the pill, and allows typing only after its last row', async () => {
  connectDemo('01')
  bank.value = '冀中惠民银行'
  show('pill')
  await field.click()
  await button('其他银行（手动输入）').click()
  await expect.element(field).toHaveFocus()
  await userEvent.keyboard('某某银行')
  expect(bank.value).toBe('某某银行')
  await field.click()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
})

it('loads the list again at the next opening after a failure', async () => {
  const { once } = connectDemo('01')
  once('app/dict/public/bank_name', offline)
  show()
  await opener.click()
  await expect.element(button('银行列表加载失败，点此重试')).toBeVisible()
  await button('取消').click()
  await opener.click()
  await expect.element(button('丰屿湾农商银行')).toBeVisible()
})
