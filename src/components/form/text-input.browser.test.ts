/*
 * Types into the two text fields with real key events and compares two things: the form's value in
 * `text`, and what the input shows. They may differ while a number is unfinished. `show` mounts a
 * field with the current `text` and places the cursor, so `text` must be set first.
 */
import { beforeEach, expect, it } from 'vitest'
import { render } from 'vitest-browser-vue'
import { cdp, page, userEvent } from 'vitest/browser'
import { type Component, h, ref } from 'vue'
import NumberField from './number-field.vue'
import TextInput from './text-input.vue'

const text = ref('')
const field = page.getByRole('textbox')
const shown = () => (field.element() as HTMLInputElement).value

async function show(component: Component, props: object, cursor = 0) {
  render(() =>
    h(component, { ...props, modelValue: text.value, 'onUpdate:modelValue': (next: string) => (text.value = next) }),
  )
  const input = field.element() as HTMLInputElement
  input.focus()
  input.setSelectionRange(cursor, cursor)
}

beforeEach(() => void (text.value = ''))

it('keeps the cursor at the digit that is being corrected', async () => {
  text.value = '13812345678'
  // The cursor stands behind 13812. Two deletions leave 138|345678, and 90 makes it 13890|345678.
  // The 7 would be a twelfth digit, so it is refused and the last digit stays.
  await show(TextInput, { digits: 11 }, 5)
  await userEvent.keyboard('{Backspace}{Backspace}90')
  expect([text.value, shown()]).toEqual(['13890345678', '13890345678'])
  await userEvent.keyboard('7')
  expect([text.value, shown()]).toEqual(['13890345678', '13890345678'])
})

it('clears a masked number when the user changes it', async () => {
  text.value = '139****5678'
  await show(TextInput, { digits: 11 }, 11)
  // Deleting one character empties the whole field, as 139****567 would be of no use as a number.
  await userEvent.keyboard('{Backspace}')
  expect([text.value, shown()]).toEqual(['', ''])
})

it.each([{ digits: 11 }, {}])("doesn't change a word while it is being composed, with %o", async (props) => {
  await show(TextInput, props)
  // Only the browser's debugging protocol can imitate an input method that composes a word.
  const keyboard = cdp() as unknown as { send(method: string, params: object): Promise<void> }
  for (const composed of ['1', '13', '138']) {
    await keyboard.send('Input.imeSetComposition', { text: composed, selectionStart: 3, selectionEnd: 3 })
    expect(text.value).toBe(composed)
  }
  // Ends the composition by committing the text, which must not appear twice.
  await keyboard.send('Input.insertText', { text: '138' })
  expect([text.value, shown()]).toEqual(['138', '138'])
})

it('shows a number as it is typed, and formats it when the user leaves the field', async () => {
  await show(NumberField, { decimals: 2, unit: '斤' })
  await userEvent.keyboard('.')
  // A lone point is no number yet, so the form gets '' while the point stays visible. Rewriting .5
  // to 0.5 waits until the field loses the focus.
  expect([text.value, shown()]).toEqual(['', '.'])
  await userEvent.keyboard('5')
  expect([text.value, shown()]).toEqual(['0.5', '.5'])
  await userEvent.keyboard('{Tab}')
  expect(shown()).toBe('0.5')
})

it('shows changes that the form itself makes', async () => {
  await show(TextInput, {})
  await userEvent.keyboard('B12')
  text.value = ''
  // Vue updates the input later than `text`, so this has to poll.
  await expect.poll(shown).toBe('')
})
