/*
 * Checks that a picture without a usable address gives way to the first character of its name.
 */
import { expect, it } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import LetterPicture from './letter-picture.vue'

it.each(['', 'javascript:alert(1)', 'data:image/png;base64,broken'])('shows a letter in place of "%s"', async (src) => {
  const { container } = render(LetterPicture, { props: { src, name: '西红柿' } })
  // Polled, since a picture's failure to load is reported later.
  await expect.poll(() => container.textContent).toBe('西')
  expect(page.getByRole('img').elements()).toEqual([])
})
