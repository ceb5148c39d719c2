import { beforeEach, expect, it } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import { openPuzzles } from '../../../demo-backend/accounts/captcha'
import { answering, connectDemo, lateAnswer, offline } from '../../../tests/demo'
import { button, expectText, tap } from '../../../tests/screen'
import FywSliderCaptcha from './fyw-slider-captcha.vue'
import '@/app/styles/variables.css'
import '@/app/styles/base.css'
import '@/app/styles/elements.css'

const handle = page.getByRole('slider')
const track = () => handle.element().parentElement!

/** Shows the captcha with a puzzle to solve. */
async function open() {
  const demo = connectDemo()
  const { emitted } = render(FywSliderCaptcha)
  await expectText('拖动滑块完成拼图')
  return {
    ...demo,
    gapX: () => [...openPuzzles(demo.market).values()].at(-1)!,
    verified: () => emitted<[string]>('verified') ?? [],
  }
}

/** `distance` in the picture's pixels. */
function dragBy(distance: number) {
  const scale = track().clientWidth / 300
  const sourcePosition = { x: 20, y: 20 }
  const targetPosition = { x: 20 + distance * scale, y: 20 }
  // force: the drag ends outside the handle
  return userEvent.dragAndDrop(handle, handle, { sourcePosition, targetPosition, force: true })
}

beforeEach(() => page.viewport(375, 812))

it.each([
  { width: 430, stage: 300 },
  { width: 320, stage: 256 },
  { width: 240, stage: 200 },
])('is solved by dragging, $stage px wide on a screen of $width px', async ({ width, stage }) => {
  await page.viewport(width, 700)
  const { gapX, verified } = await open()
  expect(track().clientWidth).toBe(stage)
  await dragBy(gapX())
  await expectText('验证通过')
  expect(verified()).toEqual([[expect.any(String)]])
})

it('is solved with the keyboard', async () => {
  const { gapX, verified } = await open()
  const press = (key: string) => handle.element().dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }))
  for (let x = 0; x < gapX(); x += 2) press('ArrowRight')
  handle.element().focus()
  await userEvent.keyboard('{Enter}')
  await expectText('验证通过')
  expect(verified()).toHaveLength(1)
})

it('shows a new puzzle after a wrong answer, but not after a touch without a move', async () => {
  const { gapX, market, verified } = await open()
  await dragBy(0)
  await expectText('拖动滑块完成拼图')
  expect(openPuzzles(market).size).toBe(1)

  await dragBy(gapX() - 30)
  await expectText('验证失败，请重试')
  await expectText('拖动滑块完成拼图')
  expect(handle.element().getAttribute('aria-valuenow')).toBe('0')
  await dragBy(gapX())
  await expectText('验证通过')
  expect(verified()).toHaveLength(1)
})

it('ignores the answer about a puzzle that has been replaced', async () => {
  const { gapX, once, verified } = await open()
  const judgement = lateAnswer()
  once('app/auth/captcha/verify', judgement.answer)
  await dragBy(gapX())
  await expectText('正在验证...')
  await tap(page.getByText('换一张'))
  await expectText('拖动滑块完成拼图')
  judgement.arrive()
  await dragBy(gapX())
  await expectText('验证通过')
  expect(verified()).toHaveLength(1)
})

it.each([
  {
    what: 'a lost connection',
    happen: offline,
    retry: () => button('验证码加载失败，点击重试'),
  },
  { what: 'a puzzle without picture', happen: answering({ uuid: '1', piece: 'x' }), retry: () => handle },
])('tries again after $what', async ({ happen, retry }) => {
  const { once } = await open()
  once('app/auth/code', happen)
  await tap(page.getByText('换一张'))
  await tap(retry())
  await expectText('拖动滑块完成拼图')
})

it.each([{ data: { captchaEnabled: false } }, { data: { data: { captchaEnabled: false } } }])(
  'reports that no captcha is needed: $data',
  async ({ data }) => {
    const { once } = connectDemo()
    once('app/auth/code', answering(data))
    const { emitted } = render(FywSliderCaptcha)
    await expect.poll(() => emitted('enabled-change')).toEqual([[false]])
    await expect.element(page.getByText('验证码加载失败，点击重试')).not.toBeInTheDocument()
  },
)
