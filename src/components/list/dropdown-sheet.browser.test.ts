/*
 * Opens a full sheet from a sticky bar that starts far down a scrolling page, and measures where
 * the sheet lies. It must reach from the bottom of the bar to the bottom of the screen.
 */
import { expect, it } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import { h, ref } from 'vue'
import DropdownSheet from './dropdown-sheet.vue'
import '@/app/styles/variables.css'
import '@/app/styles/base.css'

/**
 * Once stuck, the bar covers 40px to 100px (40 + 60), so the sheet has to start at 100.
 */
const BAR = '--bar-top: 40px; position: sticky; top: 40px; height: 60px; scroll-margin-top: 40px'

it('fills the screen below its bar, wherever the bar was before', async () => {
  const show = ref(false)
  const { container } = render(() =>
    h('main', { style: 'position: fixed; inset: 0; overflow: auto' }, [
      h('p', { style: 'height: 300px' }, '店铺'),
      h('header', { style: BAR }, [
        h(DropdownSheet, {
          label: '筛选',
          full: true,
          show: show.value,
          'onUpdate:show': (shown: boolean) => (show.value = shown),
        }),
      ]),
    ]),
  )
  // The second round also checks that the sheet opens properly again after it was closed. The
  // click at y = 5 is above the sheet, which starts at 100.
  for (const leave of [
    () => userEvent.keyboard('{Escape}'),
    () => page.elementLocator(document.body).click({ position: { x: 5, y: 5 } }),
  ]) {
    show.value = true
    await expect.element(page.getByRole('dialog', { name: '筛选' })).toBeInTheDocument()
    // Polls, since the page may still be moving the bar to its place when the dialog appears.
    await expect
      .poll(() => {
        const { top, bottom } = container.querySelector('section')!.getBoundingClientRect()
        return [top, bottom]
      })
      .toEqual([100, innerHeight])
    await leave()
    await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  }
})
