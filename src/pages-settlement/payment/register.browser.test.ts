/*
 * Checks the payment registration form from the first missing entry to two stored registrations. A
 * charge and either a receipt number or a picture are required. A failed request has to keep what
 * was entered, while a successful one clears the picture but keeps the charge.
 */
import { expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { listPaymentRegistrations } from '@/api/settlement'
import { keepFile } from '@/platform/files'
import { relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { connectDemo, offline } from '../../../tests/demo'
import { button, expectText, expectToast, tap } from '../../../tests/screen'
import RegisterPage from './register.page.vue'

const phone = vi.hoisted(() => ({ chooseImage: vi.fn() }))
vi.mock('@/platform/media', async (original) => ({ ...(await original<object>()), ...phone }))
const { signIn } = startApp({ 'pages-settlement/payment/register': RegisterPage })

const evidenceNo = page.getByPlaceholder('银行回单号，选填')

it('requires a number or a picture of the receipt, and keeps the charge for the next entry', async () => {
  const receipt = new Blob(['pixels'], { type: 'image/jpeg' })
  // Runs at each tap, so the file is only kept once a picture is chosen.
  phone.chooseImage.mockImplementation(async () => ({ tempFilePath: keepFile(receipt, '回单.jpg'), size: 6 }))
  const demo = connectDemo()
  signIn(demo, '02')
  await relaunch('/pages-settlement/payment/register')
  await tap('确认登记')
  await expectToast('请选择结算单')
  await tap('请选择结算单')
  await tap(/· 920\.00 · 秦记蔬菜/)
  await expectText('920.00')
  // Blanks alone don't count as a receipt number.
  await evidenceNo.fill('  ')
  await tap('确认登记')
  await expectToast('请填写回单编号或上传回单')

  await tap('上传回单')
  await expect.element(button('回单.jpg')).toBeVisible()
  demo.once('app/settlement/payment/register', offline)
  await tap('确认登记')
  await expectText('网络连接失败，请检查网络后重试')
  await expect.element(button('回单.jpg')).toBeVisible()
  await tap('确认登记')
  await expectText('已上传')
  await expect.element(button('回单.jpg')).not.toBeInTheDocument()

  // No charge is chosen again here: the one from the previous entry is still selected.
  await evidenceNo.fill(' YH88 ')
  await tap('确认登记')
  await expectText('YH88')
  // The latest registration comes first, with its number trimmed.
  expect(await listPaymentRegistrations()).toMatchObject([
    { evidenceNo: 'YH88', payMode: 'OFFLINE' },
    { evidenceNo: '', evidenceUrl: expect.stringContaining('http') },
  ])
})
