import { beforeEach, expect, it, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import { h, ref } from 'vue'
import { openPage } from '@/utils/router'
import { answering, connectDemo, lateAnswer, offline } from '../../../tests/demo'
import SignSheet from './sign-sheet.vue'
import '@/app/styles/variables.css'
import '@/app/styles/base.css'
import '@/app/styles/elements.css'

vi.mock('@/utils/router', () => ({ openPage: vi.fn() }))

const SEALS = 'app/trade/signature/list'
const GESTURE = 'app/trade/sign/pattern/mine'

const sheet = ref<InstanceType<typeof SignSheet>>()
const submitting = ref(false)
const submit = vi.fn()
const close = vi.fn()

function show() {
  render(() =>
    h(SignSheet, { ref: sheet, visible: true, submitting: submitting.value, onSubmit: submit, onClose: close }),
  )
}

const button = (name: string) => page.getByRole('button', { name })
const pad = page.getByRole('application')
const password = page.getByLabelText('登录密码')
const said = (text: string) => expect.element(page.getByText(text)).toBeVisible()

async function draw(dots: string) {
  await expect.element(pad).toBeVisible()
  ;(pad.element() as HTMLElement).focus()
  await userEvent.keyboard(`${dots}{Enter}`)
}

beforeEach(() => {
  vi.clearAllMocks()
  submitting.value = false
})

it('submits a gesture of four dots at once, and a shorter one never', async () => {
  connectDemo('01')
  show()
  await draw('123')
  await said('手势至少连 4 个点')
  await button('确认签署').click()
  await said('请绘制手势')
  expect(submit).not.toHaveBeenCalled()

  await button('丰屿湾秦记').click()
  await draw('1236')
  expect(submit.mock.calls).toEqual([[{ password: '', pattern: '0,1,2,5', signatureId: 4702 }]])
})

it('goes on with the password when a wrong gesture has locked the gesture', async () => {
  const { once } = connectDemo('01')
  show()
  await draw('1236')
  once(GESTURE, answering({ configured: true, locked: true }))
  await sheet.value!.resetAfterFail()
  await said('手势已锁定，请改用登录密码签署')
  await button('使用手势签署').click()
  await said('手势已锁定，请稍后再试')

  await password.fill(' fyw123456 ')
  await button('确认签署').click()
  expect(submit).toHaveBeenLastCalledWith({ password: 'fyw123456', pattern: '', signatureId: 4701 })
})

it('stays as it is while the contract is being signed', async () => {
  connectDemo('02')
  show()
  await password.fill('fyw123456')
  submitting.value = true
  await expect.element(button('处理中…')).toBeDisabled()
  await userEvent.keyboard('{Enter}{Escape}')
  await button('取消').click()
  expect(submit).not.toHaveBeenCalled()
  expect(close).not.toHaveBeenCalled()
})

it('does not take the password field from under the fingers when a gesture turns out to be set', async () => {
  const { once } = connectDemo('02')
  show()
  await said('忘记密码')
  const late = lateAnswer()
  once(GESTURE, (send) => late.answer(send).then(answering({ configured: true })))
  const refreshed = sheet.value!.refresh()
  await password.fill('fyw')
  late.arrive()
  await refreshed
  await expect.element(password).toHaveValue('fyw')
  await button('使用手势签署').click()
  await expect.element(pad).toBeVisible()
})

it('keeps the chosen seal while it may be used, else takes the usual one', async () => {
  const { once } = connectDemo('01')
  show()
  const chosen = page.getByRole('button', { pressed: true })
  await button('丰屿湾秦记').click()
  await sheet.value!.refresh()
  await expect.element(chosen).toHaveTextContent('丰屿湾秦记')

  once(SEALS, answering([{ signatureId: 8 }, { signatureId: 4702, status: '2' }, { signatureId: 9, isDefault: '1' }]))
  await sheet.value!.refresh()
  await expect.element(chosen).toHaveTextContent('未命名签章常用')
})

it('tells seals that did not load from none at all', async () => {
  const { once } = connectDemo('12')
  once(SEALS, offline)
  show()
  await button('重试').click()
  await button('去签章管理添加').click()
  expect(openPage).toHaveBeenCalledWith('/pages-user/signature/index')
  await expect.element(button('确认签署')).toBeDisabled()
})
