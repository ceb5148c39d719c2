/*
 * Mounts the star rating and counts its filled and empty star images, which together must make
 * five. A tap is reported through `change` only: the display follows the `value` prop.
 */
import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { tap } from '../../../tests/screen'
import FywStars from './fyw-stars.vue'

// 3.5 rounds up to 4, 7 and -1 are held within 0 to 5, and text that is no number counts as 0.
it.each([
  { value: 3.5, shown: 4 },
  { value: '2.4', shown: 2 },
  { value: 7, shown: 5 },
  { value: -1, shown: 0 },
  { value: '五星', shown: 0 },
])('shows $value as $shown stars', async ({ value, shown }) => {
  const { container } = render(FywStars, { props: { value } })
  expect(container.querySelectorAll('img[src$="star-on.png"]')).toHaveLength(shown)
  expect(container.querySelectorAll('img[src$="star-off.png"]')).toHaveLength(5 - shown)
})

it('emits the tapped star without changing its own display', async () => {
  const onChange = vi.fn()
  const { container } = render(FywStars, { props: { value: 1, readonly: false, onChange } })
  await tap('4 星')
  expect(onChange).toHaveBeenCalledExactlyOnceWith(4)
  expect(container.querySelectorAll('img[src$="star-on.png"]')).toHaveLength(1)
})
