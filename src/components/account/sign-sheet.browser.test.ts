import { beforeEach, expect, it, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { defineComponent, h, ref } from 'vue'
import type { SignatureRecord } from '@/api/signing'
import { back, push, relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { answering, connectDemo, lateAnswer, offline } from '../../../tests/demo'
import { button, expectHeading, expectText, tap } from '../../../tests/screen'
import SignSheet from './sign-sheet.vue'

const SEALS = 'app/trade/signature/list'
const GESTURE = 'app/trade/sign/pattern/mine'

const isOpen = ref(false)
const signer = ref<string>()
const send = vi.fn()
const outdated = vi.fn()

const ContractPage = defineComponent(
  () => () =>
    h(SignSheet, {
      title: '签署交易合同',
      signer: signer.value,
      show: isOpen.value,
      'onUpdate:show': (value: boolean) => (isOpen.value = value),
      send,
      onOutdated: outdated,
    }),
)

const { signIn } = startApp({ 'pages-trade/order/contract': ContractPage })

function connect(account: string) {
  const demo = connectDemo(account)
  signIn(demo, account)
  return demo
}

async function show() {
  await relaunch('/pages-trade/order/contract')
  isOpen.value = true
}

/** Visits another page and comes back, as users do to change their seals or gesture. */
async function comeBack() {
  await push('/pages-user/signature/index')
  await back()
}

const pad = page.getByRole('application')
const password = page.getByLabelText('登录密码')

async function draw(dots: string) {
  await expect.element(pad).toBeVisible()
  ;(pad.element() as HTMLElement).focus()
  await userEvent.keyboard(`${dots}{Enter}`)
}

beforeEach(() => {
  vi.clearAllMocks()
  isOpen.value = false
  signer.value = undefined
  send.mockReset().mockResolvedValue(null)
})

it('signs right after a gesture of four dots, never after a shorter one', async () => {
  connect('01')
  await show()
  await draw('123')
  await expectText('手势至少连 4 个点')
  await tap('确认签署')
  await expectText(/请绘制手势/)
  expect(send).not.toHaveBeenCalled()

  await tap(/丰屿湾秦记/)
  await draw('1236')
  await expectText('签署成功')
  expect(send.mock.calls.map(([signature]) => signature)).toEqual([
    { password: '', pattern: '0,1,2,5', signatureId: 4702 },
  ])
  expect(outdated).toHaveBeenCalledOnce()
  expect(isOpen.value).toBe(false)
})

it('asks for the password once wrong gestures have locked the gesture', async () => {
  const { once } = connect('01')
  await show()
  await expect.element(pad).toBeVisible()
  once(GESTURE, answering({ configured: true, locked: true }))
  send.mockRejectedValueOnce({ code: 500, msg: '手势不正确' })
  await draw('1236')
  await expectText('手势已锁定，请改用登录密码签署')
  await tap('使用手势签署')
  await expectText('手势已锁定，请稍后再试')

  await password.fill(' fyw123456 ')
  await tap('确认签署')
  await expect.poll(() => outdated.mock.calls.length).toBe(1)
  expect(send.mock.lastCall?.[0]).toEqual({ password: 'fyw123456', pattern: '', signatureId: 4701 })
})

it('can be neither closed nor sent again while the contract is being signed', async () => {
  connect('02')
  let answer!: () => void
  send.mockReturnValue(new Promise<void>((resolve) => (answer = resolve)))
  await show()
  await password.fill('fyw123456')
  await userEvent.keyboard('{Enter}')
  await expect.element(button('处理中…')).toBeDisabled()
  await expect.element(button('取消')).toBeDisabled()
  await userEvent.keyboard('{Enter}{Escape}')
  expect(isOpen.value).toBe(true)
  answer()
  await expect.poll(() => isOpen.value).toBe(false)
  expect(send).toHaveBeenCalledOnce()
})

it('keeps the password field while the user types, even when their gesture has loaded', async () => {
  const { once } = connect('02')
  await show()
  await expectText('忘记密码')
  const late = lateAnswer()
  once(GESTURE, (send) => late.answer(send).then(answering({ configured: true })))
  await comeBack()
  await password.fill('fyw')
  late.arrive()
  await expect.element(button('使用手势签署')).toBeVisible()
  await expect.element(password).toHaveValue('fyw')
  await tap('使用手势签署')
  await expect.element(pad).toBeVisible()
})

it('offers the seals that are left when one was deleted on another phone', async () => {
  const { once } = connect('02')
  await show()
  await password.fill('fyw123456')
  once(SEALS, answering([{ signatureId: 9, signName: '新章' }]))
  send.mockRejectedValueOnce({ code: 500, msg: '签章不存在' })
  await tap('确认签署')
  await expect.element(button('新章')).toHaveAttribute('aria-pressed', 'true')
  await tap('确认签署')
  await expect.poll(() => send.mock.lastCall?.[0]).toMatchObject({ password: 'fyw123456', signatureId: 9 })
})

it('keeps the chosen seal while it can be used, else chooses the default one', async () => {
  const { once } = connect('01')
  await show()
  const chosen = page.getByRole('button', { pressed: true })
  await tap(/丰屿湾秦记/)
  await comeBack()
  await expect.element(chosen).toHaveTextContent('丰屿湾秦记')

  once(SEALS, answering([{ signatureId: 8 }, { signatureId: 4702, status: '2' }, { signatureId: 9, isDefault: '1' }]))
  await comeBack()
  await expect.element(chosen).toHaveTextContent('未命名签章常用')
})

it('chooses a seal of the signing company, and asks before it uses one of another company', async () => {
  const { once } = connect('01')
  once(SEALS, async (send) => {
    const { data } = await (await send()).json()
    return answering(data.map((seal: SignatureRecord) => ({ ...seal, isDefault: seal.signatureId === 4702 ? 1 : 0 })))()
  })
  signer.value = '保定青垄禾农产品有限公司'
  await show()
  await expectText('我方：保定青垄禾农产品有限公司')
  const chosen = page.getByRole('button', { pressed: true })
  await expect.element(chosen).toHaveTextContent('保定青垄禾农产品有限公司公章')

  await tap(/丰屿湾秦记/)
  await expectText('这是「丰屿湾秦记蔬菜商行」的签章，而签署的是「保定青垄禾农产品有限公司」。签署后不能撤回。')
  await tap(page.getByRole('dialog').last().getByRole('button', { name: '取消' }))
  await expect.element(chosen).toHaveTextContent('保定青垄禾农产品有限公司公章')
  await tap(/丰屿湾秦记/)
  await tap(page.getByRole('dialog').last().getByRole('button', { name: '确定' }))
  await expect.element(chosen).toHaveTextContent('丰屿湾秦记')
})

it('says whether the seals have failed to load or there are none', async () => {
  const { once } = connect('12')
  once(SEALS, offline)
  await show()
  await tap('重试')
  await tap('去签章管理添加')
  await expectHeading('pages-user/signature/index')
  await back()
  await expect.element(button('确认签署')).toBeDisabled()
})
