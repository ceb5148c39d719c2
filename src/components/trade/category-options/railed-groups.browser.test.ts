/*
 * Tests the rail of groups in a real layout, comparing the marked entry with the group that is
 * measured at the top of the pane.
 */
import { expect, it } from 'vitest'
import { render } from 'vitest-browser-vue'
import { h, nextTick, ref } from 'vue'
import { tap } from '../../../../tests/screen'
import RailedGroups from './railed-groups.vue'
import '@/app/styles/variables.css'
import '@/app/styles/base.css'

const GROUPS = ['蔬菜', '水果', '菌菇', '干货'].map((name, id) => ({ id, name }))

it('marks the group at the top, and scrolls even a short last group up to there', async () => {
  const isOpen = ref(false)
  // Groups of at least 160 px in a box of 300 px: the last one is too short to fill the pane by
  // itself.
  const { container } = render(() =>
    h('div', { style: 'height: 300px' }, [
      isOpen.value && h(RailedGroups, { groups: GROUPS, start: 1 }, () => h('p', { style: 'height: 160px' })),
    ]),
  )
  isOpen.value = true
  await nextTick()
  const pane = container.querySelector('.pane')!
  const marked = () => container.querySelector('[aria-current]')?.textContent
  const topGroup = () => {
    const { top } = pane.getBoundingClientRect()
    // Positions can be fractions of a pixel, so a difference below 2 px counts as the top.
    return [...pane.children].find((group) => Math.abs(group.getBoundingClientRect().top - top) < 2)?.textContent
  }
  expect([marked(), topGroup()]).toEqual(['水果', '水果'])

  // Collects what is marked during the scroll from 水果 to 干货. 菌菇 lies between them and must not
  // light up on the way.
  const marks = new Set<unknown>()
  pane.addEventListener('scroll', () => marks.add(marked()))
  await tap('干货')
  await expect.poll(topGroup).toBe('干货')
  expect(marks).not.toContain('菌菇')

  pane.scrollTo(0, 0)
  await expect.poll(marked).toBe('蔬菜')
})
