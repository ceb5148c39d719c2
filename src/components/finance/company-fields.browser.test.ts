/*
 * Runs a small invoice form in the app to check `useCompanyFields` together with `useEntryForm`.
 * The company's data fills the fields, the user may change them, and after the invoice is
 * submitted, the changes are reported with a reason. The tests cover a lost answer, a second try
 * and a report that fails, against the demo back end.
 */
import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { defineComponent, h } from 'vue'
import { listEligibleInvoiceCharges, listInvoices, submitInvoiceApplication } from '@/api/settlement'
import EntryForm from '@/components/form/entry-form.vue'
import { withOnRefresh } from '@/core/data/list-wrappers'
import { usePagedList } from '@/core/data/use-paged-list'
import { useEntryForm } from '@/core/form/use-entry-form'
import { back, push } from '@/platform/pages'
import { inputOverrides } from '../../../demo-backend/finance/invoices'
import { startApp } from '../../../tests/app'
import { connectDemo, lostAnswer, offline } from '../../../tests/demo'
import { expectText, tap } from '../../../tests/screen'
import { companyNameOf, creditCodeOf, useCompanyFields } from './company-fields'

/**
 * Each test sets this before it opens the form, which reads it only when sending.
 */
let chargeNo = ''

const InvoiceForm = defineComponent(() => {
  const invoices = usePagedList(listInvoices, { keyOf: ({ invoiceNo }) => invoiceNo })
  // `company` is declared further down, so this callback must not run before the setup has got
  // there.
  const list = withOnRefresh(invoices, () => void company.load())
  const made = useEntryForm({
    initialValues: { buyerName: '', buyerTaxNo: '', buyerPhone: '', reason: '' },
    rules: {},
    list,
    async send({ reason, ...title }, errand) {
      const rest = { buyerAddress: '', buyerBank: '', buyerBankAccount: '', invoiceType: 'NORMAL' as const }
      // The report comes second because it refers to the new invoice. If this call fails, nothing
      // is reported, and the next try does both.
      const answer = await submitInvoiceApplication({ ...title, ...rest, chargeNo }, errand)
      // If the answer has no invoice number, the report refers to the charge instead.
      await company.report('INVOICE', answer?.invoiceNo ?? chargeNo, reason, errand)
    },
    success: '开票资料已提交',
    clearedFields: ['reason'],
  })
  const company = useCompanyFields(made, {
    buyerName: { name: '发票抬头', of: companyNameOf },
    buyerTaxNo: { name: '税号', of: creditCodeOf },
    buyerPhone: { name: '电话', of: ({ contactPhone }) => contactPhone },
  })
  const field = (name: string, key: keyof typeof made.form) =>
    h('input', {
      'aria-label': name,
      value: made.form[key],
      // Writing to the shared form is what makes a value differ from the company's, and so a
      // change to report.
      onInput: ({ target }: InputEvent) => (made.form[key] = (target as HTMLInputElement).value),
    })
  return () =>
    h(
      EntryForm<Awaited<ReturnType<typeof listInvoices>>[number]>,
      {
        sending: made.sending.value,
        submitText: '提交',
        title: '我的开票',
        list,
        emptyText: '暂无开票记录',
        onSubmit: made.submit,
      },
      {
        default: () => [field('税号', 'buyerTaxNo'), field('电话', 'buyerPhone'), field('修改说明', 'reason')],
        entry: ({ row }: { row: { invoiceNo: string } }) => h('article', row.invoiceNo),
      },
    )
})

const { signIn } = startApp({ 'pages-settlement/invoice/apply': InvoiceForm })

it("fills in the company's data, reports the user's changes to it, and is ready for the next entry", async () => {
  const demo = connectDemo()
  signIn(demo, '02')
  // Charges belong to the signed-in company, so this has to follow `signIn`.
  chargeNo = (await listEligibleInvoiceCharges())[0]!.chargeNo
  await push('/pages-settlement/invoice/apply')
  const input = (name: string) => page.getByLabelText(name)
  await expect.element(input('税号')).toHaveValue('91130609MA0000201X')
  await input('电话').fill('13900000002')
  await input('修改说明').fill('换了号码')
  // Leaving the page and coming back must not overwrite what the user typed with the company's
  // data.
  await push('/pages-message/index/index')
  await back()
  await expect.element(input('电话')).toHaveValue('13900000002')

  demo.once('app/settlement/invoice', lostAnswer)
  await tap('提交')
  await expectText('网络连接失败，请检查网络后重试')
  // The reason is cleared only after a success, so the user can submit again without retyping it.
  await expect.element(input('修改说明')).toHaveValue('换了号码')
  await expect.poll(() => page.getByRole('article').elements().length).toBe(3) // it was saved, only the answer was lost

  // The invoice exists already, so the second try must succeed without adding another: the list
  // stays at 3 entries.
  await tap('提交')
  await expect.element(input('修改说明')).toHaveValue('')
  // After the success, the phone shows the company's own number again, ready for the next entry.
  await expect.element(input('电话')).toHaveValue('13800000002')
  await expect.poll(() => page.getByRole('article').elements().length).toBe(3)
  const reported = inputOverrides(demo.market).map(({ records }) => records)
  // There is exactly one report, and it holds only the changed phone. The tax number was left as
  // it was filled in, so it isn't part of it.
  expect(reported).toMatchObject([
    [{ fieldCode: 'buyerPhone', sourceValue: '13800000002', manualValue: '13900000002', reason: '换了号码' }],
  ])
})

it('shows no error if the report of the changes is lost', async () => {
  const demo = connectDemo()
  signIn(demo, '02')
  chargeNo = (await listEligibleInvoiceCharges())[0]!.chargeNo
  await push('/pages-settlement/invoice/apply')
  const phone = page.getByLabelText('电话')
  // Wait for the company's number first: the change is measured against it.
  await expect.element(phone).toHaveValue('13800000002')
  await phone.fill('13900000002')
  const toasts = new Set<string>()
  // Toasts come and go, so every text that appears is collected instead of looking for one at the
  // end.
  const listener = new MutationObserver(() => toasts.add(document.querySelector('.toast-box')?.textContent ?? ''))
  listener.observe(document.body, { childList: true, subtree: true })
  // Only the report fails; the invoice itself goes through.
  demo.once('app/common/input-override', offline)
  await tap('提交')
  // The company's number is back once the form has been reset, so the toasts can be judged from
  // here on.
  await expect.element(phone).toHaveValue('13800000002')
  listener.disconnect()
  expect(toasts).toContain('开票资料已提交')
  expect(toasts).not.toContain('网络连接失败，请检查网络后重试')
})
