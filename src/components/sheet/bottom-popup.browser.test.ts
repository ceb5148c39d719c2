/*
 * Opens the sheet on a page in the running app and checks how it closes, holds the focus and
 * shares the back button with pages and dialogs. The page reads `open` and `options`, so a test
 * sets the options first and then taps the opener. Two mocks record whether the sheet was closed
 * and whether the page was asked to be left. Before each test the stack is rebuilt with the home
 * page and the picker page, which is why the tests expect a length of 2.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { defineComponent, h, ref } from 'vue'
import { confirm } from '@/core/ui/feedback'
import { back, onBeforePageLeave, pageStack, push, relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { pages } from '../../../tests/load-page'
import { button, tap, wait } from '../../../tests/screen'
import BottomPopup from './bottom-popup.vue'

const BANKS = ['工商银行', '农业银行', '中国银行', '建设银行']

const open = ref(false)
const options = ref({})
const closed = vi.fn()
const leaveQuestion = vi.fn(() => true)

const PickerPage = defineComponent(() => {
  const search = ref('')
  onBeforePageLeave(leaveQuestion)
  return () => [
    h('button', { onClick: () => (open.value = true) }, '选择'),
    h('div', { style: 'height: 3000px' }),
    h(
      BottomPopup,
      {
        title: '选择开户银行',
        ...options.value,
        show: open.value,
        'onUpdate:show': (show: boolean) => (open.value = show),
        onClose: closed,
      },
      () => [
        h('input', { onInput: ({ target }: Event) => (search.value = (target as HTMLInputElement).value) }),
        BANKS.filter((bank) => bank.includes(search.value)).map((bank) => h('p', { style: 'height: 80px' }, bank)),
      ],
    ),
  ]
})

startApp({ 'pages/register/index': PickerPage })

beforeEach(async () => {
  open.value = false
  options.value = {}
  await relaunch('/pages/index/index')
  await push('/pages/register/index')
  // Comes last, because relaunching can leave the picker page of the previous test and so call
  // `leaveQuestion`.
  vi.clearAllMocks()
})

const sheet = page.getByRole('dialog', { name: '选择开户银行' })
const opener = button('选择')

describe('a sheet', () => {
  // `insists` marks the ways that are tried again on a sheet that requires an answer. The cancel
  // row is not among them, as such a sheet has none.
  const ways = [
    { way: 'a tap beside it', leave: () => sheet.click({ position: { x: 100, y: 20 } }), insists: true },
    { way: 'the escape key', leave: () => userEvent.keyboard('{Escape}'), insists: true },
    { way: 'the back button, which keeps the page', leave: async () => history.back(), insists: true },
    { way: 'its cancel row', leave: () => tap(page.getByText('取消')), insists: false },
  ]

  it.each(ways)('closes at $way', async ({ leave }) => {
    await tap(opener)
    // A tap on the content must not count as a tap beside the sheet.
    await tap(page.getByText('工商银行'))
    await expect.element(sheet).toBeVisible()
    await leave()
    await expect.element(sheet).not.toBeInTheDocument()
    expect(closed).toHaveBeenCalledOnce()
    // The sheet used up the back step itself: the page was not asked, and the stack is still as
    // long as before.
    expect(leaveQuestion).not.toHaveBeenCalled()
    expect(pageStack()).toHaveLength(2)
  })

  it.each(ways.filter(({ insists }) => insists))('stays open at $way if it requires an answer', async ({ leave }) => {
    options.value = { maskClosable: false, cancelText: '' }
    await tap(opener)
    await expect.element(sheet).toBeVisible()
    await leave()
    // Leaves time for a closing sheet to vanish, since the check for visibility would otherwise
    // pass at once.
    await wait(300)
    await expect.element(sheet).toBeVisible()
    expect(pageStack()).toHaveLength(2)
  })
})

it('keeps its height while a search shows fewer rows, and the typed text after it was closed', async () => {
  await tap(opener)
  const top = () => document.querySelector('input')!.getBoundingClientRect().top
  await expect.element(sheet).toBeVisible()
  await wait(300) // until it has slid in
  const before = top()
  await page.getByRole('textbox').fill('农业')
  await expect.element(page.getByText('工商银行')).not.toBeInTheDocument()
  // The search cuts four rows of 80 pixels to one. A sheet that shrank with them would move the
  // field by 240 pixels.
  expect(top()).toBe(before)

  await userEvent.keyboard('{Escape}')
  await expect.element(sheet).not.toBeInTheDocument()
  await tap(opener)
  // The field's value is not bound to `search`, so the text survives only if the same element is
  // kept while the sheet is closed.
  await expect.element(page.getByRole('textbox')).toHaveValue('农业')
})

it('takes the focus, leaves it to a dialog above, and returns it when it closes', async () => {
  await tap(opener)
  await expect.element(sheet).toHaveFocus()
  // The field has no text content, hence ''. The second round shows that Tab wraps from the cancel
  // row back to the field and does not leave the sheet.
  for (const name of ['', '取消', '', '取消']) {
    await userEvent.keyboard('{Tab}')
    expect(document.activeElement?.textContent?.trim()).toBe(name)
  }

  const answer = confirm('确定吗？')
  await expect.element(button('确定')).toHaveFocus()
  // The first Escape answers the dialog with false and must not reach the sheet. The next one
  // closes the sheet.
  await userEvent.keyboard('{Escape}')
  expect(await answer).toBe(false)
  await expect.element(sheet).toBeVisible()

  await userEvent.keyboard('{Escape}')
  await expect.element(opener).toHaveFocus()
  // Enter works on the focused element, so it reopens the sheet only if the focus really went back
  // to the opener.
  await userEvent.keyboard('{Enter}')
  await expect.element(sheet).toHaveFocus()

  // Another page takes the focus for a while. On return the sheet has it again, and closing still
  // leads back to the opener.
  await push('/pages/login/index')
  await back()
  await expect.element(sheet).toHaveFocus()
  await userEvent.keyboard('{Escape}')
  await expect.element(opener).toHaveFocus()
})

describe('a hasty tap', () => {
  it('does not close the sheet that the first tap has opened', async () => {
    // The second click lands on whatever lies at that point by then, which may be the area beside
    // the sheet that has just opened.
    await opener.dblClick()
    await expect.element(sheet).toBeVisible()
    expect(closed).not.toHaveBeenCalled()
  })

  it('does not reach the page below a dialog that the first tap has closed', async () => {
    const tapped = vi.fn()
    document.addEventListener('click', tapped)
    const answer = confirm('确定吗？')
    await button('取消').dblClick()
    expect(await answer).toBe(false)
    // The listener on the document counts the first click, which bubbles up from 取消. The second
    // one has to be swallowed before it gets there.
    expect(tapped).toHaveBeenCalledOnce()
    document.removeEventListener('click', tapped)
  })
})

it('lies above a sheet that was open before, whatever their order on the page', async () => {
  const [first, second] = [ref(false), ref(false)]
  const Sheets = () =>
    [first, second].map((show, index) =>
      h(BottomPopup, { show: show.value, title: `第${index + 1}层`, cancelText: '' }, () => h('p', '内容')),
    )
  pages['pages/login/index'] = Sheets
  await push('/pages/login/index')
  // The sheet that comes later on the page is opened first. Document order alone would then paint
  // the newer one below it.
  second.value = true
  await expect.element(page.getByRole('dialog', { name: '第2层' })).toBeVisible()
  first.value = true
  await expect.element(page.getByRole('dialog', { name: '第1层' })).toBeVisible()
  const heading = page.getByRole('heading', { name: '第1层' }).element()
  // Returns the topmost element a few pixels inside the heading. It is polled, because the sheet
  // may still be moving.
  const onTop = () => {
    const { x, y } = heading.getBoundingClientRect()
    return document.elementFromPoint(x + 5, y + 5)
  }
  await expect.poll(onTop).toBe(heading)
})

it('stays open below another page, which handles the back button first', async () => {
  await tap(opener)
  await expect.element(sheet).toBeVisible()
  await push('/pages-user/address/edit')
  history.back()
  // The step back removes the address page, from three pages to two, and leaves the sheet below it
  // open.
  await expect.poll(pageStack).toHaveLength(2)
  await expect.element(sheet).toBeVisible()
})
