/*
 * Checks the settlement home page together with the detail page that it opens. The first test
 * follows two receipts of one charge to their attachment and settlement. The second switches
 * accounts while the total is failing or still loading, to prove that no figure is carried over or
 * made up.
 */
import { expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { back, relaunch } from '@/platform/pages'
import { startApp } from '../../tests/app'
import { answering, connectDemo, lateAnswer, offline } from '../../tests/demo'
import { button, expectText, tab, tap, textsOnPage } from '../../tests/screen'
import DetailPage from './detail.page.vue'
import SettlementPage from './index.page.vue'

const openAttachment = vi.hoisted(() => vi.fn())
vi.mock('@/utils/attachment', () => ({ openAttachment }))
const { user, signIn } = startApp({
  'pages-settlement/index/index': SettlementPage,
  'pages-settlement/detail/index': DetailPage,
})

const HOME = '/pages-settlement/index/index'
const cards = () => textsOnPage('article')

it('opens a receipt, and its settlement even if only the receipts mention it', async () => {
  const demo = connectDemo()
  signIn(demo, '02')
  const record = { chargeNo: 'SF1', amount: '1234.5', payMode: 'WALLET', status: '30' }
  // Both receipts belong to charge SF1, but only the first has an attachment, so the second has to
  // lead to a message instead.
  const [paper, number] = [
    { ...record, evidenceNo: 'HD1', evidenceUrl: 'https://bank.example/HD1.pdf' },
    { ...record, evidenceNo: 'HD2' },
  ]
  demo.once('app/settlement/receipts', answering({ list: [paper, number] }))
  await relaunch(HOME)
  await expectText('3,440.00')
  await tap(tab('电子回单'))
  await expect.poll(cards).toEqual([expect.stringContaining('HD1'), expect.stringContaining('HD2')])

  await tap(button('查看 ›').first())
  expect(openAttachment).toHaveBeenCalledExactlyOnceWith(paper.evidenceUrl)
  await tap(button('查看 ›').last())
  await expectText('HD2 暂无附件地址')
  await tap(page.getByRole('dialog').getByRole('button'))

  // The detail page requests the receipts again. This answer is a bare array, whereas the one
  // above wraps it in `list`, and both shapes have to work.
  demo.once('app/settlement/receipts', answering([paper, number]))
  await tap(button('结算单 SF1').last())
  await expectText('结算金额')
  await expectText('WALLET')
  await expectText('支付成功')
  await expectText('HD2')
  await expect.element(page.getByText('查看回单 ›')).not.toBeInTheDocument()
  await back()
})

it('shows neither the total of another company, nor 0 before the total has loaded', async () => {
  const demo = connectDemo()
  user.clear()
  await relaunch(HOME)
  await expectText('登录后查看结算与回单')
  demo.once('app/settlement/summary', offline)
  signIn(demo, '02')
  await tap(/点此重试/)
  await expectText('3,440.00')

  // Holding the answer back keeps the page in its loading state after the switch. It then has to
  // show a dash, not the 3,440.00 of the previous account.
  const late = lateAnswer()
  demo.once('app/settlement/summary', late.answer)
  user.clear()
  await expectText('登录后查看结算与回单')
  signIn(demo, '06')
  await expect.element(page.getByText('—', { exact: true }).first()).toBeVisible()
  await expect.element(page.getByText('3,440.00')).not.toBeInTheDocument()
  late.arrive()
  await expectText('4,200.00')
})
