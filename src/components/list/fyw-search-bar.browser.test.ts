/*
 * Types into the search bar and records what it emits. The parent feeds each new keyword back as a
 * prop, as a real page would, so the tests also cover what the box shows after an update. The
 * toast is replaced by a mock, which makes the message for an empty search visible to the test.
 */
import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import { h, nextTick, ref } from 'vue'
import { toast } from '@/core/ui/feedback'
import { button, tap } from '../../../tests/screen'
import FywSearchBar from './fyw-search-bar.vue'

vi.mock('@/core/ui/feedback', () => ({ toast: vi.fn() }))

function open(text: string) {
  const keyword = ref(text)
  const events: string[] = []
  const keywords: string[] = []
  // Reads the keyword when the event fires. So 'clear ""' also proves that the keyword was emptied
  // before the clear event.
  const log = (event: string) => () => events.push(`${event} "${keyword.value}"`)
  render(() =>
    h(FywSearchBar, {
      keyword: keyword.value,
      'onUpdate:keyword': (value: string) => {
        keyword.value = value
        keywords.push(value)
      },
      onSearch: log('search'),
      onClear: log('clear'),
    }),
  )
  return { events, keywords }
}

it('searches by the keyboard and by the button, and clears', async () => {
  const { events } = open('')
  await userEvent.type(page.getByRole('textbox'), '番茄{Enter}')
  await tap('搜索')
  await tap('清空')
  expect(events).toEqual(['search "番茄"', 'search "番茄"', 'clear ""'])
  await expect.element(page.getByRole('textbox')).toHaveValue('')
})

it('asks for a keyword when there are only blanks', async () => {
  const { events } = open('  ')
  // Blanks count as no keyword, so there is nothing to clear either.
  await expect.element(button('清空')).not.toBeInTheDocument()
  await tap('搜索')
  expect(toast).toHaveBeenCalledWith('请输入搜索关键词')
  expect(events).toEqual([])
})

it('emits a composed word once, not its letters', async () => {
  const { keywords } = open('')
  const box = page.getByRole('textbox').element() as HTMLInputElement
  for (const letters of ['f', 'fan', 'fan qie', '番茄']) {
    box.value = letters
    // `isComposing` marks letters of an input method that are not final yet.
    box.dispatchEvent(new InputEvent('input', { bubbles: true, isComposing: true }))
    await nextTick()
    // The keyword is still '' here. A render must not write it back into the box, as that would
    // break off the composition.
    expect(box.value).toBe(letters)
  }
  expect(keywords).toEqual([])
  box.dispatchEvent(new CompositionEvent('compositionend', { bubbles: true }))
  await nextTick()
  box.dispatchEvent(new InputEvent('input', { bubbles: true })) // some browsers fire one more input event at the end
  await nextTick()
  // The word is emitted at the end of the composition, and the additional input event with the
  // same text must not emit it again.
  expect(keywords).toEqual(['番茄'])
})
