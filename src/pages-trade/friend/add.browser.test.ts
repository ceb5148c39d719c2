/*
 * Runs the page for adding a friend in a browser against the demo back end. The cases type a phone
 * number, wait for the automatic lookup, and check the text shown and whether 添加好友 is offered.
 * Several of them replace the next answer of the search to simulate a failure or a delay.
 */
import { beforeEach, expect, it } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { addFriend } from '@/api/friends'
import { createErrand } from '@/core/request/errand'
import { relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { connectDemo, lateAnswer, offline } from '../../../tests/demo'
import { button, expectText, tap, wait } from '../../../tests/screen'
import AddPage from './add.page.vue'

const { signIn } = startApp({ 'pages-trade/friend/add': AddPage })

const SEARCH = 'app/friend/search'
let demo: ReturnType<typeof connectDemo>

// A new back end for each case, so that a friend added in one isn't already a friend in the next.
beforeEach(async () => {
  demo = connectDemo()
  signIn(demo, '01')
  await relaunch('/pages-trade/friend/add')
})

/**
 * Both locators search the page anew at each use, so they can be shared although the page is
 * opened again for each case.
 */
const phone = page.getByPlaceholder('11 位手机号，输满自动查询')
const add = button('添加好友')

// The last number has 11 digits but doesn't start with 1, so it counts as incomplete and is not
// looked up.
it.each([
  { number: '13800000001', result: '这是你自己的手机号，不能添加' },
  { number: '13800000002', result: '已是好友' },
  { number: '13900000000', result: '该手机号未注册，无法添加' },
  { number: '23800000026', result: '输入满 11 位后自动查询' },
])('finds nobody to add for $number: $result', async ({ number, result }) => {
  await phone.fill(number)
  await expectText(result)
  await expect.element(add).not.toBeInTheDocument()
})

// The answer for the first number arrives after the second merchant is shown. The short wait gives
// the page time to show it, if it were going to.
it('ignores a late answer for the previous number', async () => {
  const late = lateAnswer()
  demo.once(SEARCH, late.answer)
  await phone.fill('13800000024')
  await expectText('正在查询…')
  await phone.fill('13800000021')
  await expectText('可添加')
  const found = page.getByRole('status').first().element().textContent
  late.arrive()
  await wait(50)
  expect(page.getByRole('status').first().element().textContent).toBe(found)
})

// Adds the friend through the API, behind the back of the page, which still offers the button.
// Tapping it then has to show the new state.
it('stops offering a merchant who was added on another phone', async () => {
  await phone.fill('13800000021')
  await expect.element(add).toBeVisible()
  await addFriend(121, '', createErrand())
  await tap(add)
  await expectText('已是好友')
  await expect.element(add).not.toBeInTheDocument()
})

// `once` spoils a single answer, so the retry reaches the normal one.
it('searches again after a failure', async () => {
  demo.once(SEARCH, offline)
  await phone.fill('13800000021')
  await expectText('查询失败，请重试')
  await tap('重试')
  await expect.element(add).toBeVisible()
})

// The keyboard types into whatever has the focus. If an update of the page took it away, the
// remaining letters would be lost and the value incomplete.
it('keeps the focus while number and remark are typed letter by letter', async () => {
  await phone.clear()
  await userEvent.keyboard('13800000021')
  const remark = page.getByPlaceholder('选填，如 王老板（蔬菜）')
  await tap(remark)
  await userEvent.keyboard('Wang')
  await expect.element(remark).toHaveValue('Wang')
})
