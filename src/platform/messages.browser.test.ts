/*
 * Checks toasts, the loading indicator, the action sheet and the system modal on a real page, by
 * what is visible, what a tap would reach and where the focus ends up. The toast and loading boxes
 * are kept between calls, so each test has to hide what it has shown.
 */
import { expect, it } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { wait } from '../../tests/screen'
import { actionSheet } from './action-sheet'
import { dismissTopOverlay } from './back-key'
import { hideLoading, showLoading, systemModal, toast } from './messages'

const tapBeside = () => page.getByRole('dialog').click({ position: { x: 5, y: 5 } })

it('shows the newest toast for its own time, beside the loading indicator', async () => {
  showLoading('提交中')
  toast({ title: '第一条', duration: 50 })
  toast({ title: '第二条', icon: 'success', duration: 300 })
  // By now the 50 ms of the first toast are over. Had its timer not been cleared by the second
  // toast, it would have emptied the box they share.
  await wait(100)
  await expect.element(page.getByRole('status').filter({ hasText: '第二条' })).toBeVisible()
  await expect.element(page.getByText('第一条')).not.toBeInTheDocument()

  hideLoading()
  // Hiding twice is allowed: the back key has been released already, and the second call finds
  // nothing to release.
  hideLoading()
  await expect.element(page.getByText('提交中')).not.toBeInTheDocument()
  await expect.element(page.getByText('第二条')).not.toBeInTheDocument()
})

it('blocks taps on the page while the loading indicator is shown', async () => {
  document.body.insertAdjacentHTML('afterbegin', '<button>提交</button>')
  const button = document.querySelector('button')!
  const { x, y } = button.getBoundingClientRect()
  // Asks the browser which element is on top, three pixels inside the button's corner. While the
  // mask is shown, that is no longer the button.
  const isReached = () => document.elementFromPoint(x + 3, y + 3) === button
  expect(isReached()).toBe(true)
  showLoading('加载中')
  expect(isReached()).toBe(false)
  hideLoading()
  expect(isReached()).toBe(true)
  button.remove()
})

// `nth(1)` picks the second match of the repeated text, which is the third item, so the answer is
// index 2.
it.each([
  { how: 'an item, by its index though texts repeat', act: () => page.getByText('一号库').nth(1).click(), answer: 2 },
  { how: 'cancel', act: () => page.getByText('取消').click(), answer: null },
  { how: 'a tap beside it', act: () => tapBeside(), answer: null },
  { how: 'the escape key', act: () => userEvent.keyboard('{Escape}'), answer: null },
  { how: 'the phone’s back key', act: () => dismissTopOverlay(), answer: null },
])('resolves to $answer for $how, and returns the focus', async ({ act, answer }) => {
  const opener = document.body.appendChild(document.createElement('button'))
  opener.focus()
  const chosen = actionSheet({ title: '仓库', items: ['一号库', '二号库', '一号库'] })
  await expect.element(page.getByRole('dialog', { name: '仓库' })).toBeVisible()
  await act()
  expect(await chosen).toBe(answer)
  // False means that the closed sheet no longer holds the back key.
  expect(dismissTopOverlay()).toBe(false)
  expect(document.activeElement).toBe(opener)
  opener.remove()
})

it('asks for a text even if no page can show the dialog', async () => {
  const answer = systemModal({
    title: '备注',
    editable: true,
    confirmText: '保存',
    showCancel: false,
    maskClosable: false,
  })
  // With `maskClosable: false` this tap must do nothing. If it closed the dialog, the text box
  // would be gone before it is filled.
  await tapBeside()
  await expect.element(page.getByText('取消')).not.toBeInTheDocument()
  await page.getByRole('textbox').fill('少放冰')
  await page.getByText('保存').click()
  expect(await answer).toEqual({ confirm: true, cancel: false, content: '少放冰' })
})
