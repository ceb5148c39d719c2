/*
 * Tests the ticket page, from sending a ticket to deciding whether it is solved, on a new demo
 * back end for each test. Several tests let the page and the back end disagree, through a lost
 * answer, a late one or a change made elsewhere, and then check that the page catches up.
 */
import { beforeEach, expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { rejectTicketClose } from '@/api/tickets'
import { createErrand } from '@/core/request/errand'
import { push, relaunch } from '@/platform/pages'
import { startApp } from '../../tests/app'
import { connectDemo, lostAnswer, lateAnswer } from '../../tests/demo'
import { button, expectText, expectToast, tap, wait } from '../../tests/screen'
import TicketPage from './ticket.page.vue'

const TICKET_PAGE = '/pages-user/ticket/index'

const { signIn } = startApp({ 'pages-user/ticket/index': TicketPage })

let demo: ReturnType<typeof connectDemo>

// The ticket page opens last, so its first requests already go to the new demo and carry the new
// session.
beforeEach(async () => {
  await relaunch('/pages/index/index')
  demo = connectDemo()
  signIn(demo, '01')
  await push(TICKET_PAGE)
})

const titleField = page.getByPlaceholder('请简要描述问题')
const contentField = page.getByPlaceholder('请描述具体情况')

it('keeps what was typed when the form is closed, until it is sent', async () => {
  await tap('提交工单')
  await titleField.fill('地磅不准')
  // Two spaces count as an empty description, so the form is refused and stays open.
  await contentField.fill('  ')
  await tap('提交')
  await expectToast('请填写标题和问题说明')
  await tap('取消')
  await tap('提交工单')
  await expect.element(titleField).toHaveValue('地磅不准')

  await contentField.fill('同一车差了 40 公斤。')
  await tap('提交')
  await expectText('工单已提交')
  await expect.element(button(/地磅不准 待受理/)).toBeVisible()
  await tap('提交工单')
  await expect.element(titleField).toHaveValue('')
})

it('refreshes the list when the form is closed after a lost answer', async () => {
  // The back end stores the ticket although its answer is lost. The user sees an error, yet the
  // list must show the ticket after the form is closed.
  demo.once('app/portal/ticket', lostAnswer)
  await tap('提交工单')
  await titleField.fill('地磅不准')
  await contentField.fill('同一车差了 40 公斤。')
  await tap('提交')
  await expectText('网络连接失败，请检查网络后重试')
  await tap('取消')
  await expect.element(button(/地磅不准 待受理/)).toBeVisible()
})

it.each([
  { decision: '确认关闭', question: '确认问题已解决并关闭工单？', status: '已关闭' },
  { decision: '问题未解决', question: '确认问题仍未解决？', status: '处理中' },
])('sends the decision "$decision"', async ({ decision, question, status }) => {
  await tap(/检测费多收了一次/)
  await expectText('重复的检测费已退回结算账户，请查收。')
  await tap(decision)
  await expectText(question)
  await tap('确定')
  await expectText('已提交')
  await expect.element(button(new RegExp(`检测费多收了一次 ${status}`))).toBeVisible()
  await expect.element(page.getByText('管理员回复', { exact: true })).not.toBeInTheDocument()
})

it('removes the buttons if the user has already decided on another phone', async () => {
  await tap(/检测费多收了一次/)
  await expectText('重复的检测费已退回结算账户，请查收。')
  // Goes straight to the back end, past the page, which therefore still shows the buttons for a
  // decision that has already been made.
  await rejectTicketClose(1401, createErrand())
  await tap('确认关闭')
  await tap('确定')
  await expect.element(button(/检测费多收了一次 处理中/)).toBeVisible()
  await expect.element(button('确认关闭')).not.toBeInTheDocument()
})

it('never shows a late answer under another ticket', async () => {
  const late = lateAnswer()
  demo.once('app/portal/ticket/1401', late.answer)
  await tap(/检测费多收了一次/)
  // Opens a second ticket while the details of the first are still held back.
  await tap(/A12 档口的电表不走/)
  await expectText('暂无审批通过的回复')
  late.arrive()
  // Gives the late answer time to reach the page. Without the pause, the checks could pass before
  // it had any effect.
  await wait(50)
  await expectText('暂无审批通过的回复')
  await expect.element(button('确认关闭')).not.toBeInTheDocument()
})
