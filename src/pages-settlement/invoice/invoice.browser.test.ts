/*
 * Checks the invoice form and the invoice list against the demo back end. The form combines the
 * company's profile, the stored titles and a chosen charge, and the tests cover the moments when
 * these disagree: a changed phone number, a profile that arrives late, an amount that has dropped.
 * The last test covers an application without a status.
 */
import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { push, relaunch } from '@/platform/pages'
import { chargesOf } from '../../../demo-backend/finance/charges'
import { invoices } from '../../../demo-backend/finance/invoices'
import { startApp } from '../../../tests/app'
import { connectDemo, lateAnswer } from '../../../tests/demo'
import { expectText, field, row, tap } from '../../../tests/screen'
import InvoiceForm from './apply.page.vue'
import { storeInvoiceTitle } from './apply/titles'
import InvoiceList from './list.page.vue'

const { signIn } = startApp({
  'pages-settlement/invoice/apply': InvoiceForm,
  'pages-settlement/invoice/list': InvoiceList,
})

const dialog = page.getByRole('dialog')

it('fills in a title that was used before, even for the same company', async () => {
  const demo = connectDemo()
  signIn(demo, '02')
  await push('/pages-settlement/invoice/apply')
  const phone = field('电话')
  await expect.element(phone).toHaveValue('13800000002')
  await expect.element(field('银行账号')).toHaveValue('') // the company's number comes masked with stars
  await tap('历史')
  await expectText('暂无历史抬头')

  await tap(row('收费单').getByRole('button'))
  await tap(dialog.getByRole('button', { name: '920.00' }))
  await phone.fill('13900000002')
  await field('修改说明').fill('换了号码')
  await tap('提交开票资料')
  // After submitting, the form returns to the company's own number, so the changed one can only
  // come back through the history.
  await expect.element(phone).toHaveValue('13800000002')
  await expect.element(row('修改说明')).not.toBeInTheDocument()

  await tap('历史')
  await tap(dialog.getByRole('button', { name: '石家庄禾汀鲜配供应链有限公司' }))
  await expect.element(phone).toHaveValue('13900000002')
  // The stored phone differs from the company's again, so the note explaining the change returns
  // with it.
  await expect.element(field('修改说明')).toHaveValue('换了号码')
})

it('never fills in address, phone and account of the own company for another one', async () => {
  const demo = connectDemo()
  signIn(demo, '02')
  await relaunch('/pages/index/index')
  const other = { buyerName: '葛家大棚', buyerTaxNo: '', buyerAddress: '', buyerPhone: '', buyerBank: '' }
  await storeInvoiceTitle({ ...other, buyerBankAccount: '' })
  // The profile is held back until a title of another company has been chosen. Its address, phone
  // and account must then not fill the gaps in that title.
  const late = lateAnswer()
  demo.once('app/tenant/profile', late.answer)
  await push('/pages-settlement/invoice/apply')
  await tap('历史')
  await tap(dialog.getByRole('button', { name: '葛家大棚' }))
  late.arrive()
  await expect.element(row('修改说明')).toBeVisible()
  await expect.element(field('电话')).toHaveValue('')

  const account = field('银行账号')
  await account.fill('6210000000000000109')
  // Reopening the form brings back the other company's title, still without the own phone number.
  // The account number isn't restored, and the user is asked to enter it again.
  await relaunch('/pages-settlement/invoice/apply')
  await expect.element(field('发票抬头')).toHaveValue('葛家大棚')
  await expect.element(row('修改说明')).toBeVisible()
  await expect.element(field('电话')).toHaveValue('')
  await expect.element(row('银行账号')).toHaveTextContent('请重新填写')
})

it('requests no invoice before the user has seen that a refund has reduced its amount', async () => {
  const demo = connectDemo()
  signIn(demo, '02')
  await relaunch('/pages-settlement/invoice/apply')
  await tap(row('收费单').getByRole('button'))
  await tap(dialog.getByRole('button', { name: '920.00' }))
  const charge = chargesOf(demo.market, '100201').find(({ amount }) => amount === 920)!
  // Changes the charge behind the form's back: the form still shows 920.00 while the back end now
  // has 820.00.
  charge.amount = 820
  const before = invoices(demo.market).length
  await tap('提交开票资料')
  await expectText(/^金额：.*920\.00 → .*820\.00$/)
  // The tap only showed the difference, so the number of applications is the same as before.
  expect(invoices(demo.market)).toHaveLength(before)
})

it('shows an invoice with an unknown status as 待开票, but only in the full list', async () => {
  const demo = connectDemo()
  signIn(demo, '02')
  // The tag falls back to 待开票 for a missing status, but the tab of that name has to stay empty.
  invoices(demo.market)[1]!.status = null
  await push('/pages-settlement/invoice/list')
  const cards = page.getByRole('article')
  await expect.element(cards.filter({ hasText: '待开票' })).toBeVisible()
  await tap('待开票')
  await expectText('暂无发票记录')
  await tap('已开票')
  await expect.element(cards).toHaveTextContent('25132000000004120091')
})
