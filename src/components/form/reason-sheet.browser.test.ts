/*
 * Checks how the sheet sends a reason, with `send` as a mock that the tests can hold back or let
 * fail. `isOpen` is shared with the component through `update:show`, so the tests both open the
 * sheet and see it close.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import { h, ref } from 'vue'
import { button, tap } from '../../../tests/screen'
import ReasonSheet from './reason-sheet.vue'
import '@/app/styles/variables.css'
import '@/app/styles/base.css'
import '@/app/styles/elements.css'

const isOpen = ref(false)
const send = vi.fn<(reason: string) => Promise<unknown>>()
const outdated = vi.fn()

beforeEach(() => {
  isOpen.value = true
  // A reset also drops implementations, so `send` returns undefined unless a test says otherwise,
  // which the sheet takes as success.
  vi.resetAllMocks()
})

const show = (missingText?: string) =>
  render(() =>
    h(ReasonSheet, {
      title: '驳回订单',
      placeholder: '请填写驳回原因',
      missingText,
      send,
      success: '订单已驳回',
      show: isOpen.value,
      'onUpdate:show': (open: boolean) => (isOpen.value = open),
      onOutdated: outdated,
    }),
  )

const field = page.getByPlaceholder('请填写驳回原因')

it('keeps what was typed after a failure, sends once, and starts empty the next time', async () => {
  let refuse = () => {}
  // The first request stays pending until the test calls `refuse`, which leaves time to look at
  // the sheet while it is sending.
  send.mockImplementationOnce(() => new Promise((_, reject) => (refuse = () => reject(new Error('lost')))))
  show('请填写原因')
  await field.fill(' 数量不符 ')
  await button('确定').dblClick()
  await expect.element(button('提交中…')).toBeDisabled()
  await userEvent.keyboard('{Escape}')
  expect(isOpen.value).toBe(true)

  refuse()
  await expect.element(button('确定')).toBeEnabled()
  await expect.element(field).toHaveValue(' 数量不符 ')
  // The one entry shows that the double click sent once, and that the blanks are trimmed for
  // sending although the field keeps them.
  expect(send.mock.calls.map(([reason]) => reason)).toEqual(['数量不符'])
  expect(outdated).not.toHaveBeenCalled()

  await tap('确定')
  await expect.poll(() => isOpen.value).toBe(false)
  expect(outdated).toHaveBeenCalledOnce()
  // Opens the same sheet again without a new render, so an empty field means that the component
  // itself cleared its text.
  isOpen.value = true
  await expect.element(field).toHaveValue('')
})

// Blanks count as empty. With a `missingText` nothing is sent and the sheet stays open; without
// one, '' is sent and it closes.
it.each([
  { missingText: '请填写原因', sent: [] },
  { missingText: undefined, sent: [''] },
])('sends an empty reason only if that is allowed ($missingText)', async ({ missingText, sent }) => {
  show(missingText)
  await field.fill('  ')
  await tap('确定')
  expect(send.mock.calls.map(([reason]) => reason)).toEqual(sent)
  expect(isOpen.value).toBe(!sent.length)
})
