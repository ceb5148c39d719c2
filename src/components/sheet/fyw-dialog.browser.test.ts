/*
 * Checks the dialog that `modal` opens, in a real browser: what its promise resolves to, where the
 * focus goes, what a screen reader announces and how it can be left. Before each test, the
 * component is rendered once and waits; a call of `modal` then opens it, and the test awaits the
 * returned promise after acting on the dialog. The page events are replaced, so that a test can
 * hide the page itself through `life.hide`.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import { modal } from '@/core/ui/feedback'
import { dismissTopOverlay } from '@/platform/back-key'
import { button, tap } from '../../../tests/screen'
import FywDialog from './fyw-dialog.vue'
import '@/app/styles/variables.css'
import '@/app/styles/base.css'
import '@/app/styles/elements.css'

/**
 * `vi.mock` is moved above the imports, so the object its factory uses has to be hoisted too.
 * `onPageShow` runs its callback at once, while `onPageHide` only stores it here for the last test
 * to call.
 */
const life = vi.hoisted(() => ({ hide: (() => {}) as (covered: boolean) => void }))
vi.mock('@/platform/pages', () => ({
  onPageShow: (run: () => void) => run(),
  onPageHide: (run: typeof life.hide) => (life.hide = run),
}))

beforeEach(() => {
  render(FywDialog)
})

const dialog = page.getByRole('dialog')
const CANCELLED = { confirm: false, cancel: true, content: '' }

it('returns the typed text, up to its maximum length', async () => {
  const answer = modal({ title: '完成作业', editable: true, maxlength: 4, placeholderText: '实际完成量' })
  await expect.element(page.getByPlaceholder('实际完成量')).toHaveFocus()
  // Five digits are typed but `maxlength` is 4, so the answer holds 1234.
  await userEvent.keyboard('12345')
  await tap('确定')
  expect(await answer).toEqual({ confirm: true, cancel: false, content: '1234' })
  await expect.element(dialog).not.toBeInTheDocument()
})

it.each([
  { options: { content: '删除？', danger: true }, heading: '', focused: '取消' },
  { options: { confirmText: '知道了', showCancel: false }, heading: '提示', focused: '知道了' },
  { options: { title: '审核中', cancelText: '返回', confirmText: '查看' }, heading: '审核中', focused: '查看' },
])('focuses "$focused" first, and keeps the focus inside', async ({ options, heading, focused }) => {
  const answer = modal(options)
  await expect.element(button(focused)).toHaveFocus()
  expect(document.querySelector('h2')?.textContent ?? '').toBe(heading)

  // As many tabs as there are buttons make one full round: with two buttons, the second tab wraps
  // from the last to the first. If the focus escaped, it would not be back where it started.
  const count = document.querySelectorAll('button').length
  for (let i = 0; i < count; i++) await userEvent.keyboard('{Tab}')
  await expect.element(button(focused)).toHaveFocus()
  await userEvent.keyboard('{Enter}')
  // Enter presses the focused button. For the dangerous action that is 取消, so a hasty Enter
  // deletes nothing.
  expect((await answer).confirm).toBe(focused !== '取消')
})

// Without a title, the content becomes the name and the description stays empty, so that the same
// text is not read twice.
it.each([
  { options: { title: '选定成交', content: '成交后不可撤销' }, name: '选定成交', description: '成交后不可撤销' },
  { options: { content: '成交后不可撤销' }, name: '成交后不可撤销', description: '' },
])('is read out as "$name" with the description "$description"', async ({ options, name, description }) => {
  const answer = modal(options)
  await expect.element(dialog).toHaveAccessibleName(name)
  await expect.element(dialog).toHaveAccessibleDescription(description)
  await tap('取消')
  await answer
})

describe('a dialog without an answer', () => {
  const ways = [
    {
      way: 'a tap beside it',
      leave: () => userEvent.click(dialog.element().parentElement!, { position: { x: 5, y: 5 } }),
    },
    { way: 'the escape key', leave: () => userEvent.keyboard('{Escape}') },
    { way: 'the back key', leave: async () => expect(dismissTopOverlay()).toBe(true) },
  ]

  it.each(ways)('is cancelled by $way, unless it requires an answer', async ({ leave }) => {
    const settled = vi.fn()
    // `maskClosable: false` makes each of the three ways ineffective. The back key still reports
    // true here: the dialog takes the key although it stays open.
    const forced = modal({ title: '更新', maskClosable: false, showCancel: false })
    void forced.then(settled)
    await expect.element(button('确定')).toHaveFocus()
    await leave()
    await expect.element(dialog).toBeVisible()
    expect(settled).not.toHaveBeenCalled()

    // A second dialog replaces the first, whose promise must still settle, or its caller would
    // wait forever. It counts as cancelled.
    const next = modal({ title: '放弃修改？' })
    expect(await forced).toEqual(CANCELLED)
    await expect.element(button('取消')).toBeVisible()
    await leave()
    expect(await next).toEqual(CANCELLED)
    // False shows that the closed dialog has given the back key free again.
    expect(dismissTopOverlay()).toBe(false)
  })

  it('stays open during a phone call, but not when another page opens', async () => {
    const answer = modal({ title: '备注', editable: true })
    await userEvent.fill(page.getByRole('textbox'), '后门卸货')
    // The argument tells whether another page covers this one. With false, the typed text must
    // survive; with true, the dialog is cancelled.
    life.hide(false)
    await expect.element(page.getByRole('textbox')).toHaveValue('后门卸货')
    life.hide(true)
    expect((await answer).confirm).toBe(false)
    await expect.element(dialog).not.toBeInTheDocument()
  })
})
