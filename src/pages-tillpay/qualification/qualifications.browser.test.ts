/*
 * Drives the list and the form for qualifications in a browser against the demo back end:
 * restoring a draft, saving, clearing a field, previewing pictures and failing to load. Mocks
 * replace the choice and the preview of images. The demo is connected anew before each test, but
 * the tests sign in themselves, as different users.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { currentPagePath } from '@/core/page/top-page'
import ListPage from '@/pages-tillpay/qualification.page.vue'
import { keepFile } from '@/platform/files'
import { push, relaunch } from '@/platform/pages'
import { loadLocalDraft } from '@/store/tillpay-drafts'
import { memberOf } from '../../../demo-backend/tillpay/members'
import { startApp } from '../../../tests/app'
import { connectDemo, offline } from '../../../tests/demo'
import { button, expectText, field, tap } from '../../../tests/screen'
import FormPage from '../onboarding/qualification.page.vue'

const FORM = '/pages-tillpay/onboarding/qualification'
const LIST = '/pages-tillpay/qualification/index'

/**
 * Vitest moves vi.mock above the imports, so its mocks must come from vi.hoisted: a plain constant
 * would not exist yet. The other exports of the module stay real.
 */
const phone = vi.hoisted(() => ({ chooseImage: vi.fn(), previewImages: vi.fn() }))
vi.mock('@/platform/media', async (original) => ({ ...(await original<object>()), ...phone }))
const { signIn } = startApp({
  'pages-tillpay/onboarding/qualification': FormPage,
  'pages-tillpay/qualification/index': ListPage,
})

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  vi.clearAllMocks()
  demo = connectDemo()
  const picture = new Blob(['pixels'], { type: 'image/jpeg' })
  phone.chooseImage.mockImplementation(async () => ({ tempFilePath: keepFile(picture, '大棚.jpg'), size: 6 }))
  await relaunch('/pages/mine/index')
})

/**
 * Leaves out the detailed address. The first test depends on this to get the message about it, and
 * the other caller fills it in itself.
 */
async function fillIn() {
  await tap('请选择证明类型')
  await tap('自产自销证明')
  await tap('添加图片')
  await tap('拍照或选择图片')
  await expect.element(button('大棚.jpg')).toBeVisible()
  await field('商品类别').fill('番茄')
  await tap('请选择省市')
  for (const name of ['河北省', '保定市', '徐水区', '确认']) await tap(name)
}

it('restores typed values after the app was closed, and completes the registration', async () => {
  signIn(demo, '35')
  await push(FORM)
  await fillIn()
  await relaunch('/pages/mine/index')
  await push(FORM)
  // The form was left and opened again without saving, so this value has to come from the stored
  // draft.
  await expect.element(field('商品类别')).toHaveValue('番茄')
  await tap('完成注册')
  await expect.element(page.getByRole('alert')).toHaveTextContent('请输入详细地址')
  await field('详细地址').fill('北屿村村东')
  await tap('完成注册')
  await expect.poll(currentPagePath).toBe('/pages-tillpay/home/index')
  const [qualification] = memberOf(demo.market, 135)!.qualifications
  expect(qualification).toMatchObject({ certType: 1, productCategory: '番茄', district: '徐水区' })
  expect(qualification!.fileIds).toHaveLength(1)
  expect(await loadLocalDraft('qualification', 'FARMER')).toBeNull()
})

it('adds a qualification, and clears a field of another one', async () => {
  signIn(demo, '03')
  await push(LIST)
  // An area of 0 is a value and is shown, unlike an empty one.
  await expectText('0 亩')
  await tap('新增资质')
  await fillIn()
  await field('详细地址').fill('北屿村村东')
  await tap('保存资质')
  await expectText('番茄')
  expect(currentPagePath()).toBe(LIST)

  await tap(button('编辑').first())
  await field(/^地块面积/).fill('')
  await tap('保存资质')
  await expect.poll(currentPagePath).toBe(LIST)
  await expect.element(page.getByText('6.5 亩')).not.toBeInTheDocument()
  // The body is built from the whole form, so the fields that weren't touched must survive the
  // save.
  expect(memberOf(demo.market, 103)!.qualifications[0]).toMatchObject({ productCategory: '菠菜', landType: 1 })
})

it('opens a picture together with those of all other qualifications', async () => {
  signIn(demo, '03')
  await push(LIST)
  await tap('草莓棚.jpg')
  const [pictures, first] = phone.previewImages.mock.lastCall!
  expect(pictures).toHaveLength(2)
  // The preview must start at the tapped picture, which is the second of the two.
  expect(first).toBe(pictures[1])
})

it('shows no empty form if a qualification could not be loaded', async () => {
  signIn(demo, '03')
  // Sets up two failures, so that a second try fails as well.
  for (let tries = 0; tries < 2; tries++) demo.once('app/tillpay/qualifications/9601', offline)
  await push(`${FORM}?id=9601&mode=manage`)
  await expectText(/加载失败/)
  // An empty form could be saved over the values that failed to load.
  await expect.element(field('商品类别')).not.toBeInTheDocument()
})
