import { beforeEach, expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { rejectTicketClose } from '@/api/tickets'
import { createErrand } from '@/core/request/errand'
import { push, relaunch } from '@/platform/pages'
import { startApp } from '../../tests/app'
import { connectDemo, cut, lateAnswer } from '../../tests/demo'
import TicketPage from './ticket.page.vue'

const TICKET_PAGE = '/pages-user/ticket/index'

const { signIn } = startApp({ 'pages-user/ticket/index': TicketPage })

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  await relaunch('/pages/index/index')
  demo = connectDemo()
  signIn(demo, '01')
  await push(TICKET_PAGE)
})

const button = (name: string) => page.getByRole('button', { name, exact: true })
const ticket = (title: string) => page.getByRole('button', { name: title })
const said = (text: string) => expect.element(page.getByText(text, { exact: true }).last()).toBeVisible()
const titleField = page.getByPlaceholder('请简要描述问题')
const contentField = page.getByPlaceholder('请描述具体情况')

it('keeps what was typed when the form is closed, until it is sent', async () => {
  await button('提交工单').click()
  await titleField.fill('地磅不准')
  await contentField.fill('  ')
  await button('提交').click()
  await said('请填写标题和问题说明')
  await button('取消').click()
  await button('提交工单').click()
  await expect.element(titleField).toHaveValue('地磅不准')

  await contentField.fill('同一车差了 40 公斤。')
  await button('提交').click()
  await said('工单已提交')
  await expect.element(ticket('地磅不准 待受理')).toBeVisible()
  await button('提交工单').click()
  await expect.element(titleField).toHaveValue('')
})

it('refreshes the list when the form is closed after a lost answer', async () => {
  demo.once('app/portal/ticket', cut)
  await button('提交工单').click()
  await titleField.fill('地磅不准')
  await contentField.fill('同一车差了 40 公斤。')
  await button('提交').click()
  await said('网络连接失败，请检查网络后重试')
  await button('取消').click()
  await expect.element(ticket('地磅不准 待受理')).toBeVisible()
})

it.each([
  { decision: '确认关闭', question: '确认问题已解决并关闭工单？', status: '已关闭' },
  { decision: '问题未解决', question: '确认问题仍未解决？', status: '处理中' },
])('sends the decision "$decision"', async ({ decision, question, status }) => {
  await ticket('检测费多收了一次').click()
  await said('重复的检测费已退回结算账户，请查收。')
  await button(decision).click()
  await said(question)
  await button('确定').click()
  await said('已提交')
  await expect.element(ticket(`检测费多收了一次 ${status}`)).toBeVisible()
  await expect.element(page.getByText('管理员回复', { exact: true })).not.toBeInTheDocument()
})

it('removes the buttons if the user has already decided on another phone', async () => {
  await ticket('检测费多收了一次').click()
  await said('重复的检测费已退回结算账户，请查收。')
  await rejectTicketClose(1401, createErrand())
  await button('确认关闭').click()
  await button('确定').click()
  await expect.element(ticket('检测费多收了一次 处理中')).toBeVisible()
  await expect.element(button('确认关闭')).not.toBeInTheDocument()
})

it('never shows a late answer under another ticket', async () => {
  const late = lateAnswer()
  demo.once('app/portal/ticket/1401', late.answer)
  await ticket('检测费多收了一次').click()
  await ticket('A12 档口的电表不走').click()
  await said('暂无审批通过的回复')
  late.arrive()
  await new Promise((resolve) => setTimeout(resolve, 50))
  await said('暂无审批通过的回复')
  await expect.element(button('确认关闭')).not.toBeInTheDocument()
})
