import { beforeEach, expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import TenantQrPopup from '@/components/account/tenant-qr-popup.vue'
import { answering, connectDemo, lateAnswer, offline } from '../../../tests/demo'
import { expectText, tap, wait } from '../../../tests/screen'
import FywQr from './fyw-qr.vue'
import '@/app/styles/variables.css'
import '@/app/styles/base.css'
import '@/app/styles/elements.css'

const saveToAlbum = vi.hoisted(() => vi.fn())
vi.mock('@/platform/media', () => ({ saveToAlbum }))

beforeEach(() => vi.clearAllMocks())

const picture = page.getByRole('img')

/** The URL of the picture. Each code that is drawn gets a new one. */
const address = () => document.querySelector('img')?.src

async function brightnessAt(x: number, y: number) {
  const image = document.querySelector('img')!
  await image.decode()
  const { naturalWidth: width, naturalHeight: height } = image
  const pen = new OffscreenCanvas(width, height).getContext('2d')!
  pen.drawImage(image, 0, 0)
  return { width, brightness: pen.getImageData(x, y, 1, 1).data[0]! }
}

it.each([
  { margin: 0, edge: 'dark' },
  { margin: 2, edge: 'white' },
])('draws a $edge edge with a margin of $margin modules', async ({ margin, edge }) => {
  render(FywQr, { props: { text: 'SJ202512290007', size: 150, margin } })
  await expect.element(picture).toBeVisible()
  const { width, brightness } = await brightnessAt(3, 3)
  expect(width).toBe(300)
  expect(brightness < 128 ? 'dark' : 'white').toBe(edge)
})

it('draws the newest text, and nothing for an empty or too long one', async () => {
  const { rerender } = render(FywQr, { props: { text: '100101' } })
  await expect.element(picture).toBeVisible()
  const first = address()
  await rerender({ text: 'x'.repeat(3000) })
  await expectText('二维码生成中…')
  await rerender({ text: '100102' })
  await rerender({ text: '' })
  await expectText('二维码生成中…')
  await rerender({ text: '100103' })
  await expect.element(picture).toBeVisible()
  expect(address()).not.toBe(first)
})

it.each([
  { answer: Promise.resolve(), says: '已保存到相册' },
  { answer: { errMsg: 'saveToAlbum:fail auth deny' }, says: '请在设置里允许保存到相册' },
  { answer: { errMsg: 'saveToAlbum:fail' }, says: '保存失败，请重试' },
])('says "$says" after a tap', async ({ answer, says }) => {
  saveToAlbum.mockImplementation(async () => {
    if ('errMsg' in answer) throw answer
  })
  render(FywQr, { props: { text: '100101', filename: '商户码' } })
  await tap(picture)
  await expectText(says)
  expect(saveToAlbum).toHaveBeenCalledWith(expect.stringMatching(/\/商户码\.png$/))
})

// ---- the code of a company

const popup = (props: object) => render(TenantQrPopup, { props: { show: true, tenantCode: '100101', ...props } })

it('shows the code of the company that was chosen last', async () => {
  const { once } = connectDemo('01')
  const late = lateAnswer()
  once('app/scan/qrcode', late.answer)
  const { rerender } = popup({})
  await rerender({ tenantCode: '100102' })
  await expect.element(picture).toHaveAttribute('alt', '企业二维码-100102')
  const shown = address()
  late.arrive()
  await wait(50)
  expect(address()).toBe(shown)
})

it('loads the code again after a failure, and nothing without a company', async () => {
  const { once } = connectDemo('01')
  once('app/scan/qrcode', offline)
  once('app/scan/qrcode', answering({}))
  const { rerender, emitted } = popup({ tenantName: '秦记蔬菜' })
  await tap(page.getByText('点击重试'))
  await tap(page.getByText('点击重试'))
  await expect.element(picture).toBeVisible()

  await rerender({ tenantCode: ' ' })
  await expectText(/二维码加载失败/)
  await tap('关闭')
  expect(emitted('update:show')).toEqual([[false]])
})
