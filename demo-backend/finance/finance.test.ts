import { beforeEach, expect, it, vi } from 'vitest'
import {
  fetchFinanceSummary,
  fetchFinanceWarrant,
  getCredit,
  listFinanceWarrants,
  listWarrantFlows,
  setViewTenant,
  viewTenant,
} from '@/api/finance'
import {
  applyPledge,
  applyRelease,
  applyRepay,
  getPledgeOptions,
  getReleaseOptions,
  initFinanceDocuments,
  listFinanceDocuments,
  listPendingFinanceDocuments,
  listPledges,
  listRepayPlans,
  listRepayRecords,
} from '@/api/finance-loans'
import {
  createManualCharge,
  fetchFinanceOpsOverview,
  fetchFinanceOpsPending,
  fetchRiskOverview,
} from '@/api/finance-staff'
import {
  confirmSettlementStatement,
  fetchSettlementSummary,
  getSettlementPage,
  listEligibleInvoiceCharges,
  listInvoices,
  listSettlementStatements,
  listStatementConfirmations,
  registerPayment,
  submitInvoiceApplication,
} from '@/api/settlement'
import { fetchOrgList, requestOrgSwitch } from '@/api/tenants'
import { createErrand } from '@/core/request/errand'
import { bumpDataEpoch } from '@/core/session/data-epoch'
import { sumMoney } from '@/domain/money'
import { connectDemo, lostAnswer } from '../../tests/demo'

vi.mock('@/platform/messages')

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  return () => vi.useRealTimers()
})

/** Moves the clock forward. The next request runs all simulated steps that have become due. */
function passMinutes(minutes: number) {
  vi.setSystemTime(Date.now() + minutes * 60_000)
}

const payTomatoes = () => fetch('/app/trade/pay/ZF4004', { method: 'POST' })

it('records a payment for both companies, and issues an invoice a minute after the request', async () => {
  const { signIn } = connectDemo('02')
  expect(await fetchSettlementSummary()).toEqual({ totalAmount: 3440, totalCount: 2, receiptCount: 2 })
  await payTomatoes()
  expect((await fetchSettlementSummary()).totalAmount).toBe(7790)
  const [paid] = await getSettlementPage()
  expect(paid).toMatchObject({ amount: 4350, direction: '付款', counterparty: '青垄禾农产品', payMode: 'ONLINE' })

  const title = { buyerAddress: '', buyerPhone: '13800000002', buyerBank: '', buyerBankAccount: '' }
  const buyer = { ...title, buyerName: '禾汀鲜配', buyerTaxNo: '91130609MA0000201X' }
  await submitInvoiceApplication({ ...buyer, chargeNo: paid!.chargeNo, invoiceType: 'NORMAL' }, createErrand())
  expect((await listEligibleInvoiceCharges()).map(({ chargeNo }) => chargeNo)).not.toContain(paid!.chargeNo)
  expect((await listInvoices())[0]).toMatchObject({ status: 10, totalAmount: 4350 })
  passMinutes(1)
  expect((await listInvoices())[0]).toMatchObject({ status: 30, providerInvoiceNo: expect.any(String) })

  signIn('01')
  await requestOrgSwitch('100102').then((session) => localStorage.setItem('token', JSON.stringify(session!.token)))
  expect((await getSettlementPage())[0]).toMatchObject({ chargeNo: paid!.chargeNo, amount: 4350, direction: '收款' })
})

it('lets a company confirm the statement of each week once, after the week has ended', async () => {
  connectDemo('02')
  const [statement, ...others] = await listSettlementStatements()
  expect([statement, others]).toMatchObject([{ totalAmount: 3440 }, []])
  await confirmSettlementStatement(statement!.settleNo, '', createErrand())
  expect((await listStatementConfirmations())[0]).toMatchObject({ amount: 3440 })
  await expect(confirmSettlementStatement(statement!.settleNo, '', createErrand())).rejects.toMatchObject({ code: 500 })
  await payTomatoes()
  passMinutes(6 * 24 * 60)
  expect(await listSettlementStatements()).toEqual([])
  passMinutes(24 * 60)
  expect(await listSettlementStatements()).toMatchObject([{ totalAmount: 4350 }])

  const [{ chargeNo } = { chargeNo: '' }] = await getSettlementPage()
  const receipt = { chargeNo, evidenceUrl: '', payMode: 'BANK', remark: '' }
  await registerPayment({ ...receipt, evidenceNo: 'A1' }, createErrand())
  await expect(registerPayment({ ...receipt, evidenceNo: 'A1' }, createErrand())).rejects.toMatchObject({ code: 500 })
})

it('releases pledged goods on request, once all instalments of the loan are repaid', async () => {
  const { once } = connectDemo('06')
  const open = async () => (await listRepayPlans()).filter(({ status }) => status !== 30)
  const [second, last] = await open()
  expect(second).toMatchObject({ status: 40, totalAmount: 26880, paidAmount: 10000.1, overdueDays: 2 })
  expect(last).toMatchObject({ status: 10, totalAmount: 26773.33 })

  once('app/finance/repay', lostAnswer)
  const errand = createErrand()
  await expect(applyRepay(second!.planId, 16879.9, errand)).rejects.toBeDefined()
  passMinutes(0.5)
  expect(await applyRepay(second!.planId, 16879.9, errand)).toMatchObject({ amount: 16879.9 })
  expect((await listRepayRecords()).filter(({ status }) => status === '10')).toHaveLength(1)
  expect((await open())[0]).toMatchObject({ status: 25 })
  await expect(applyRepay(second!.planId, 16879.9, createErrand())).rejects.toMatchObject({ code: 500 })
  passMinutes(1)
  expect(await open()).toMatchObject([{ planId: last!.planId }])
  expect(await getReleaseOptions()).toEqual([])

  await applyRepay(last!.planId, 26773.33, createErrand())
  passMinutes(1)
  expect(await fetchFinanceSummary()).toMatchObject({ pendingRepay: 0, loanBalance: 0, overduePlans: 0 })
  const [option] = await getReleaseOptions()
  const apples = async () => (await fetchFinanceWarrant(option!.warrantNo!))!
  expect(await apples()).toMatchObject({ bizStatus: 40, items: [{ freezeQty: 40000 }] })
  await applyRelease(option!.applyNo, createErrand())
  await expect(applyRelease(option!.applyNo, createErrand())).rejects.toMatchObject({ code: 500 })
  passMinutes(2)
  expect(await apples()).toMatchObject({ bizStatus: 60, items: [{ freezeQty: 0 }], pledges: [{ status: 80 }] })
})

it('freezes pledged goods, and shows the loan on all pages once it is paid out', async () => {
  const { signIn, market } = connectDemo('06')
  const { warrants, products } = await getPledgeOptions()
  expect(warrants).toMatchObject([{ cargoName: '皇冠梨', baseQuantity: 30000, financeLimit: 39900 }])
  const { warrantNo } = warrants[0]!
  const { productId } = products[0]!
  await expect(applyPledge({ warrantNo, productId, amount: '39900.01' }, createErrand())).rejects.toMatchObject({
    code: 500,
  })
  const credit = async () => sumMoney((await getCredit()).map(({ availableAmount }) => availableAmount))
  const available = await credit()
  await applyPledge({ warrantNo, productId, amount: '30000' }, createErrand())
  expect(sumMoney([available, -(await credit())])).toBe(30000)
  expect(market.batches.find(({ warrantId }) => warrantId === 6502)?.availQuantity).toBe(0)
  expect((await getPledgeOptions()).warrants).toEqual([])
  expect((await listFinanceWarrants({ status: '40' })).counts).toMatchObject({ all: 2, 30: 0, 40: 2 })

  signIn('09')
  expect((await fetchFinanceOpsPending()).pledgeApprove).toMatchObject([{ cargoName: '皇冠梨', amount: 30000 }])
  expect((await fetchFinanceOpsOverview()).amountDisbursed).toBe(105000)
  passMinutes(3)
  expect((await fetchFinanceOpsOverview()).amountDisbursed).toBe(135000)
  expect(await fetchRiskOverview()).toMatchObject({ overduePlans: 1, overdueAmount: 16879.9 })

  signIn('06')
  const [pledge] = await listPledges()
  expect(pledge).toMatchObject({ status: 50, pledgeAmount: 30000 })
  const papers = { bizType: 'PLEDGE', bizId: pledge!.pledgeId }
  expect(await listFinanceDocuments(papers)).toEqual([])
  await initFinanceDocuments(papers)
  await initFinanceDocuments(papers)
  expect(await listFinanceDocuments(papers)).toHaveLength(4)
  expect(await listPendingFinanceDocuments()).toEqual([{ bizType: 'PLEDGE', bizId: 8001 }])
})

it('shows finance officers the finances of a merchant, but lets them change nothing', async () => {
  const { signIn } = connectDemo('06')
  const own = [await fetchFinanceSummary(), await listRepayPlans(), await listWarrantFlows({ type: '', warrantNo: '' })]

  signIn('09')
  const { rows } = await fetchOrgList()
  expect(rows.map(({ tenantCode }) => tenantCode)).toEqual(['000000', '100103', '100104'])
  await expect(requestOrgSwitch('100103')).rejects.toMatchObject({ code: 403 })
  setViewTenant({ code: '100103', name: '明珂鲜果' })
  expect([
    await fetchFinanceSummary(),
    await listRepayPlans(),
    await listWarrantFlows({ type: '', warrantNo: '' }),
  ]).toEqual(own)
  const [plan] = await listRepayPlans()
  await expect(applyRepay(plan!.planId, 1, createErrand())).rejects.toMatchObject({ code: 500 })
  setViewTenant({ code: '100201', name: '禾汀鲜配' })
  await expect(fetchFinanceSummary()).rejects.toMatchObject({ code: 403 })
  bumpDataEpoch()
  expect(viewTenant.value).toBeNull()

  signIn('06')
  await expect(fetchRiskOverview()).rejects.toMatchObject({ code: 403 })
})

it('adds a missing charge to the settlements of both companies', async () => {
  const { signIn } = connectDemo('10')
  const charge = {
    payerName: '禾汀鲜配',
    payeeName: '保定明珂果业有限公司',
    amount: '120.5',
    bizNo: '',
    remark: '装卸费',
  }
  await createManualCharge(charge, createErrand())
  for (const [account, direction] of [
    ['02', '付款'],
    ['06', '收款'],
  ] as const) {
    signIn(account)
    expect((await getSettlementPage())[0]).toMatchObject({ amount: 120.5, direction, remark: '装卸费' })
  }
})
