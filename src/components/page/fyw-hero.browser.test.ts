/*
 * Renders a button in a section right after the hero and checks that a tap on it arrives there
 * exactly once.
 */
import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { h } from 'vue'
import { tap } from '../../../tests/screen'
import FywHero from './fyw-hero.vue'

it('does not block taps on a card that lies over it', async () => {
  const onClick = vi.fn()
  render(() => [h(FywHero, { block: true, back: false }), h('section', h('button', { onClick }, '我的工单'))])
  await tap('我的工单')
  expect(onClick).toHaveBeenCalledOnce()
})
