/*
 * Checks that the slider confirms an action only after a deliberate move to its end, by mouse or
 * by keyboard, and stays put while loading. The tests count the `confirm` events.
 */
import { expect, it } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import LogisticsSlideConfirm from './logistics-slide-confirm.vue'
import '@/app/styles/variables.css'
import '@/app/styles/base.css'

async function show(props = {}) {
  await page.viewport(320, 600)
  const { emitted, container } = render(LogisticsSlideConfirm, { props: { text: '右滑确认已取货', ...props } })
  const track = container.querySelector<HTMLElement>('.slide')!
  // `part` is the share of the way to the end. On a track 300 pixels wide, 0.8 drags from x = 20
  // to 20 + 0.8 * 253 = 222.4.
  const dragTo = (part: number) =>
    userEvent.dragAndDrop(track, track, {
      sourcePosition: { x: 20, y: 20 },
      targetPosition: { x: 20 + part * (track.clientWidth - 47), y: 20 },
    })
  return { dragTo, track, confirmed: () => emitted('confirm')?.length ?? 0 }
}

it('confirms only when the user slides to the end', async () => {
  const { dragTo, track, confirmed } = await show()
  await userEvent.click(track)
  // A click near the far end must not count as a slide.
  await userEvent.click(track, { position: { x: track.clientWidth - 10, y: 20 } })
  await dragTo(0.8)
  expect(confirmed()).toBe(0)
  await dragTo(0.95)
  expect(confirmed()).toBe(1)
})

it('can be moved with the arrow keys', async () => {
  const { confirmed } = await show()
  const handle = page.getByRole('slider').element() as HTMLElement
  handle.focus()
  // Five steps right and one left make four, which is not enough; the next step reaches the end.
  await userEvent.keyboard('{ArrowRight}{ArrowRight}{ArrowLeft}{ArrowRight}{ArrowRight}{ArrowRight}')
  expect(confirmed()).toBe(0)
  await userEvent.keyboard('{ArrowRight}')
  expect(confirmed()).toBe(1)
})

it('does not move while the action is running', async () => {
  const { dragTo, confirmed } = await show({ loading: true })
  await dragTo(1)
  expect(confirmed()).toBe(0)
})
