/*
 * Mounts one long page in the app, with a field and the bar at its end, and measures in a real
 * browser where the bar lies. The tests build on each other: the first one pushes the page and
 * comes back to it, and the later two go on with that open page. The bar's height and inertness
 * are refs outside the component, so a test changes the bar by assigning them.
 */
import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { defineComponent, h, ref } from 'vue'
import { back, push } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { button, scrollToEnd } from '../../../tests/screen'
import BottomBar from './bottom-bar.vue'

const barHeight = ref(60)
const isInert = ref(false)

/** A page that is longer than the screen, with a field at its end. */
const FormPage = defineComponent(
  () => () =>
    h('main', [
      h('div', { style: 'height: 1500px' }),
      h('input', { 'aria-label': '备注', style: 'display: block; height: 40px' }),
      h(BottomBar, { style: `box-sizing: border-box; height: ${barHeight.value}px`, inert: isInert.value }, () =>
        h('button', '保存'),
      ),
    ]),
)

startApp({ 'pages-trade/hall/detail': FormPage })

const field = page.getByRole('textbox', { name: '备注' })
const bar = () => button('保存').element().parentElement!
const box = () => field.element().closest('.scroller')!
/**
 * Pixels between the field's lower edge and the bar's upper edge: 0 if they touch, negative if the
 * bar covers the field.
 */
const gap = () => bar().getBoundingClientRect().top - field.element().getBoundingClientRect().bottom

it('leaves room for itself at the end of the page, even after it has grown or the user has come back', async () => {
  await push('/pages-trade/hall/detail')
  for (const height of [60, 130]) {
    barHeight.value = height
    // Scrolls again at each attempt, because the end of the page moves down when the bar grows
    // from 60 to 130.
    await expect.poll(() => (scrollToEnd(), Math.round(gap()))).toBe(0)
  }
  await new Promise(requestAnimationFrame) // the page stores its scroll position in the next frame
  await push('/pages-trade/order/pending')
  await back()
  await expect.poll(() => Math.round(gap())).toBe(0)
})

it('never covers the focused field, not even when the keyboard opens', async () => {
  await page.viewport(375, 800)
  box().scrollTo(0, 0)
  ;(field.element() as HTMLElement).focus()
  expect(gap()).toBeGreaterThanOrEqual(0)
  // The loss of 350 pixels in height stands for the keyboard.
  await page.viewport(375, 450)
  await expect.poll(gap).toBeGreaterThanOrEqual(0)
  // A field that was pushed out above the screen would also pass the check of the gap.
  expect(field.element().getBoundingClientRect().top).toBeGreaterThan(0)
})

it('lets no tap through to the page below it while it is inert', async () => {
  const { x, y, width, height } = bar().getBoundingClientRect()
  const reached = () => document.elementFromPoint(x + width / 2, y + height / 2)
  box().scrollTo(0, 0)
  isInert.value = true
  await expect.poll(reached).toBe(bar().parentElement)
  isInert.value = false
})
