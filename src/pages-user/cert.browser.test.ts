/*
 * Runs the certificate page in a browser against the demo back end, from the tap on a button to
 * what the back end has stored. Before each test the app goes to the start page and gets a newly
 * connected back end with a signed-in user. Failures are queued with `demo.once` right before the
 * step that should meet them, so the order of these lines matters. Picking and previewing pictures
 * are replaced by mocks, as a test can't operate the phone's own dialogs.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { type CertBody, fetchMerchantCerts, updateMerchantCert } from '@/api/certificates'
import { createErrand } from '@/core/request/errand'
import { keepFile } from '@/platform/files'
import { push, relaunch } from '@/platform/pages'
import { startApp } from '../../tests/app'
import { connectDemo, lostAnswer, offline } from '../../tests/demo'
import { button, dialogButton, expectText, tap, textsOnPage } from '../../tests/screen'
import CertPage from './cert.page.vue'

const CERT_PAGE = '/pages-user/cert/index'
const CERT = 'app/trade/merchant-cert'
const TYPES = 'app/trade/merchant-cert/types'

/**
 * Vitest moves `vi.mock` above the imports, so the mocks that its factory uses have to be created
 * in `vi.hoisted`. The rest of the module stays real.
 */
const phone = vi.hoisted(() => ({ chooseImage: vi.fn(), previewImages: vi.fn() }))
vi.mock('@/platform/media', async (original) => ({ ...(await original<object>()), ...phone }))
const { signIn } = startApp({ 'pages-user/cert/index': CertPage })

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  await relaunch('/pages/index/index')
  demo = connectDemo()
  signIn(demo, '01')
  const licence = new Blob(['pixels'], { type: 'image/jpeg' })
  // Keeps the picture anew for each pick, so that every upload has a file of its own to read. The
  // size 6 is the length of "pixels".
  phone.chooseImage.mockImplementation(async () => ({ tempFilePath: keepFile(licence, '执照.jpg'), size: 6 }))
})

const names = () => textsOnPage('article b')
const nameField = page.getByPlaceholder('如 食品经营许可证')

it('accepts a certificate while the application is under review, and only once after a lost answer', async () => {
  signIn(demo, '11')
  await push(CERT_PAGE)
  await expectText('还没有上传任何资质')
  await tap('添加资质')
  await tap('营业执照')
  await expect.element(nameField).toHaveValue('营业执照')
  await tap('上传')
  await expect.element(button('执照.jpg')).toBeVisible()

  // The user sees a network error and submits again. The single name in the list below shows that
  // the two submissions led to one certificate.
  demo.once(CERT, lostAnswer)
  await tap('提交')
  await expectText('网络连接失败，请检查网络后重试')
  await tap('提交')
  await expectText('提交已收到，请在「企业资质」看当前状态')
  await expect.poll(names).toEqual(['营业执照'])
  await expectText('待审核')
  await expect.element(nameField).not.toBeVisible()
})

describe('the certificate sheet', () => {
  it('asks before changes are lost, and opens without them the next time', async () => {
    await push(CERT_PAGE)
    await tap(button('编辑').nth(1))
    await expect.element(nameField).toHaveValue('食品经营许可证')
    await nameField.fill('熟食许可证')
    await tap('取消')
    await tap('继续编辑')
    await expect.element(nameField).toHaveValue('熟食许可证')
    // Going back in the browser must raise the same question as the cancel button, which is why
    // "放弃" can be tapped next.
    history.back()
    await tap('放弃')

    await tap('添加资质')
    await expect.element(nameField).toHaveValue('')
    await tap('取消')
    await tap(button('编辑').nth(1))
    await expect.element(nameField).toHaveValue('食品经营许可证')
  })

  it('keeps the changes that a colleague has made meanwhile', async () => {
    await push(CERT_PAGE)
    await tap(button('编辑').nth(1))
    await nameField.fill('熟食许可证')
    await tap(dialogButton('删除'))
    await tap('确定')
    await tap('上传')
    await expect.element(button('执照.jpg')).toBeVisible()
    // Changes the certificate through the API while the sheet is open, so the sheet still holds
    // the former state. The second entry is the one that `nth(1)` opened.
    const [, cert] = await fetchMerchantCerts()
    await updateMerchantCert(
      { ...(cert as CertBody), certId: cert!.certId, certNo: 'JY2', certName: '许可证' },
      createErrand(),
    )

    await tap('保存')
    await expectText('内容刚被改过，请核对')
    // Both sides changed the name: the colleague's appears, and the user has to type theirs again.
    // What only one side changed survives by itself, namely the colleague's number and the user's
    // new picture.
    await expect.element(nameField).toHaveValue('许可证')
    await nameField.fill('熟食许可证')
    await tap('保存')
    await expectText('已保存')
    const [, saved] = await fetchMerchantCerts()
    expect(saved).toMatchObject({ certName: '熟食许可证', certNo: 'JY2' })
    expect(saved!.fileId).not.toBe(cert!.fileId)
  })

  it('loads the types again if only these have failed', async () => {
    demo.once(TYPES, offline)
    await push(CERT_PAGE)
    await expect.poll(names).toEqual(['营业执照', '食品经营许可证', '放心菜示范档口'])
    // The page used up the first failure, and opening the sheet uses up this one. The tap on the
    // message therefore starts the first request that succeeds.
    demo.once(TYPES, offline)
    await tap('添加资质')
    await tap(page.getByText('资质类型加载失败'))
    await expect.element(button('产地证明')).toBeVisible()
  })
})

it('opens a certificate by a tap on its card, but not on its picture', async () => {
  await push(CERT_PAGE)
  await expectText('驳回原因：许可证已过有效期，请上传新证。')
  await tap(button('查看证照照片').first())
  expect(phone.previewImages).toHaveBeenCalledOnce()
  await expect.element(nameField).not.toBeInTheDocument()
  // Clicks whatever lies 30 pixels from the left edge and 20 from the top of the card, as a finger
  // would. A click on the article itself would not notice an element that covers it.
  const card = document.querySelector('.frame.shown article')!.getBoundingClientRect()
  ;(document.elementFromPoint(card.x + 30, card.y + 20) as HTMLElement).click()
  await expect.element(nameField).toHaveValue('营业执照')
})
