import { Hono } from 'hono'
import type { InputOverride, InvoiceApplication, NewInvoiceApplication } from '@/api/settlement'
import { sumMoney } from '@/domain/money'
import type { Tour, Write } from '../app'
import { datedNumber, resolveDates, timeText } from '../dates'
import { ok, refuse } from '../envelope'
import { perMarket, type Market } from '../market'
import { scheduleSteps } from '../scheduled-steps'
import { signedIn, type Demo } from '../session'
import { okOwn, ownCompany, notifyCompany } from './access'
import { type Charge, chargesOf } from './charges'

export const TOUR: Tour[] = [
  { url: '/pages-settlement/invoice/apply', as: '02' },
  { url: '/pages-settlement/invoice/apply', as: '12', note: '没有企业' },
  { url: '/pages-settlement/invoice/apply' },
  { url: '/pages-settlement/invoice/list', as: '02' },
  { url: '/pages-settlement/invoice/list', as: '12', note: '没有发票' },
]

const [TOMATOES, ORDER] = resolveDates(['SF{-2}011', 'DD{-2}011'], new Date())

export const WRITES: Write[] = [
  {
    url: '/pages-settlement/invoice/apply',
    as: '02',
    fill: {
      收费单: [`${TOMATOES} · 920.00 · ${ORDER}`],
      电话: '13900000002',
      发票类型: ['增值税专用发票'],
      修改说明: '换了号码',
    },
    tap: ['提交开票资料'],
    look: (market) => [
      invoices(market)
        .map(({ chargeNo, invoiceType }) => [chargeNo, invoiceType])
        .slice(2),
      inputOverrides(market).flatMap(({ records }) => records.map(({ manualValue, reason }) => [manualValue, reason])),
    ],
    result: [[[TOMATOES, 'SPECIAL']], [['13900000002', '换了号码']]],
  },
]

type Invoice = InvoiceApplication & Pick<NewInvoiceApplication, 'buyerTaxNo'> & { tenantCode: string }

const FAILED = 40

export const invoices = perMarket((market): Invoice[] => {
  const chargeNo = (id: number) => market.orders.find((order) => order.id === id)!.bizNo.replace('DD', 'SF')
  const buyer = { tenantCode: '100201', buyerName: '石家庄禾汀鲜配供应链有限公司', invoiceType: 'NORMAL' }
  return [
    {
      ...buyer,
      invoiceNo: 'FP{-5}001',
      status: 30,
      chargeNo: chargeNo(4012),
      buyerTaxNo: '91130609MA0000201X',
      totalAmount: 2520,
      createTime: '-5d 11:20',
      issuedTime: '-5d 11:21',
      providerInvoiceNo: '25132000000004120091',
    },
    {
      ...buyer,
      invoiceNo: 'FP{-1}002',
      status: FAILED,
      chargeNo: chargeNo(4011),
      buyerTaxNo: '91130609MA0000201',
      totalAmount: 920,
      createTime: '-1d 10:02',
      failReason: '税号与企业名称不一致，请核对后重新申请',
    },
  ]
})

/**
 * The payments for which a company can request an invoice. Their amounts are reduced by refunds. Payments that have an
 * invoice already are left out, and so are those for orders whose price doesn't include an invoice.
 */
function eligibleCharges(market: Market, tenantCode: string): Charge[] {
  const own = chargesOf(market, tenantCode)
  const isInvoiced = ({ chargeNo }: Charge) =>
    invoices(market).some((invoice) => invoice.chargeNo === chargeNo && invoice.status !== FAILED)
  const hasNoInvoice = ({ bizNo }: Charge) =>
    market.orders.some((order) => order.bizNo === bizNo && !order.invoiceIncluded)
  return own
    .filter((charge) => charge.payerTenantCode === tenantCode && !isInvoiced(charge) && !hasNoInvoice(charge))
    .map((charge) => {
      const refunds = own.filter(({ refundOf }) => refundOf === charge.chargeNo)
      return { ...charge, amount: sumMoney([charge, ...refunds].map(({ amount }) => amount)) }
    })
    .filter(({ amount }) => amount > 0)
}

/** Requests an invoice. A simulated tax office issues it after a minute, or refuses it if the tax number is invalid. */
function apply(market: Market, { taxRate: _, ...form }: Omit<Invoice, 'invoiceNo' | 'status'> & { taxRate?: string }) {
  const id = market.nextId()
  const invoice: Invoice = { ...form, invoiceNo: datedNumber('FP', id), status: 10, createTime: timeText() }
  invoices(market).push(invoice)
  scheduleSteps(market, () => {
    const isKnown = /^[0-9A-Z]{18}$/.test(invoice.buyerTaxNo)
    const outcome = isKnown
      ? { status: 30, issuedTime: timeText(), providerInvoiceNo: `2513200000${String(id).padStart(10, '0')}` }
      : { status: FAILED, failReason: '税号应为 18 位，请核对后重新申请' }
    Object.assign(invoice, outcome)
    notifyCompany(market, invoice.tenantCode, {
      title: isKnown ? '发票已开具' : '发票没有开出',
      content: [`收费单：${invoice.chargeNo}`, invoice.failReason].filter(Boolean).join('\n'),
      eventCode: 'finance.invoice.done',
      businessNo: invoice.invoiceNo,
    })
  })
  return invoice
}

export const routes = new Hono<Demo>()

routes.get('/app/settlement/invoice/eligible', (c) => {
  const own = eligibleCharges(c.var.market, signedIn(c).tenantCode)
  return ok(
    c,
    own.map(({ chargeNo, amount, bizNo }) => ({ chargeNo, amount, bizNo })),
  )
})

routes.get('/app/settlement/invoice/list', (c) => okOwn(c, invoices(c.var.market)))

routes.post('/app/settlement/invoice', async (c) => {
  const { market } = c.var
  const tenantCode = ownCompany(c)
  const body = await c.req.json<NewInvoiceApplication>()
  const charge = eligibleCharges(market, tenantCode).find(({ chargeNo }) => chargeNo === body.chargeNo)
  if (!charge) refuse('这笔收费单已申请开票')
  if (!body.buyerName.trim()) refuse('请填写发票抬头')
  const { invoiceNo } = apply(market, { ...body, tenantCode, totalAmount: charge!.amount })
  return ok(c, { invoiceNo })
})

// ---- prefilled company data that users have corrected in a form

export const inputOverrides = perMarket((): InputOverride[] => [])

routes.post('/app/common/input-override', async (c) => {
  ownCompany(c)
  inputOverrides(c.var.market).push(await c.req.json<InputOverride>())
  return ok(c, null)
})
