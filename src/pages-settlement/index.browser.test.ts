import { expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { back, relaunch } from '@/platform/pages'
import { startApp } from '../../tests/app'
import { answering, connectDemo, lateAnswer, offline } from '../../tests/demo'
import DetailPage from './detail.page.vue'
import SettlementPage from './index.page.vue'

const openAttachment = vi.hoisted(() => vi.fn())
vi.mock('@/utils/attachment', () => ({ openAttachment }))
const { user, signIn } = startApp({
  'pages-settlement/index/index': SettlementPage,
  'pages-settlement/detail/index': DetailPage,
})

const HOME = '/pages-settlement/index/index'
const said = (text: string) => expect.element(page.getByText(text, { exact: true }).first()).toBeVisible()
const cards = () => [...document.querySelectorAll('.frame.shown article')].map((card) => card.textContent)

it('opens a receipt, and its settlement even if only the receipts mention it', async () => {
  const demo = connectDemo()
  signIn(demo, '02')
  const record = { chargeNo: 'SF1', amount: '1234.5', payMode: 'WALLET', status: '30' }
  const [paper, number] = [
    { ...record, evidenceNo: 'HD1', evidenceUrl: 'https://bank.example/HD1.pdf' },
    { ...record, evidenceNo: 'HD2' },
  ]
  demo.once('app/settlement/receipts', answering({ list: [paper, number] }))
  await relaunch(HOME)
  await said('3,440.00')
  await page.getByRole('tab', { name: '电子回单' }).click()
  await expect.poll(cards).toEqual([expect.stringContaining('HD1'), expect.stringContaining('HD2')])

  await page.getByRole('button', { name: '查看 ›' }).first().click()
  expect(openAttachment).toHaveBeenCalledExactlyOnceWith(paper.evidenceUrl)
  await page.getByRole('button', { name: '查看 ›' }).last().click()
  await said('HD2 暂无附件地址')
  await page.getByRole('dialog').getByRole('button').click()

  demo.once('app/settlement/receipts', answering([paper, number]))
  await page.getByRole('button', { name: '结算单 SF1' }).last().click()
  await said('结算金额')
  await said('WALLET')
  await said('支付成功')
  await said('HD2')
  await expect.element(page.getByText('查看回单 ›')).not.toBeInTheDocument()
  await back()
})

it('shows neither the total of another company, nor 0 before the total has loaded', async () => {
  const demo = connectDemo()
  user.clear()
  await relaunch(HOME)
  await said('登录后查看结算与回单')
  demo.once('app/settlement/summary', offline)
  signIn(demo, '02')
  await page.getByRole('button', { name: '点此重试' }).click()
  await said('3,440.00')

  const late = lateAnswer()
  demo.once('app/settlement/summary', late.answer)
  user.clear()
  await said('登录后查看结算与回单')
  signIn(demo, '06')
  await said('—')
  await expect.element(page.getByText('3,440.00')).not.toBeInTheDocument()
  late.arrive()
  await said('4,200.00')
})
