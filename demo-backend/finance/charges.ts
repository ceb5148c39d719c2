import { Hono } from 'hono'
import type { SettlementRecord } from '@/api/settlement'
import { sumMoney } from '@/domain/money'
import type { Tour } from '../app'
import { datedNumber, resolveDates, timeText } from '../dates'
import { fullAddress, ok, refuse } from '../envelope'
import { companyOf, nameOf, perMarket, type Market } from '../market'
import { pdfOf } from '../pdf'
import { signedIn, type Demo } from '../session'

export const TOUR: Tour[] = [
  { url: '/pages-settlement/index/index', as: '02' },
  { url: '/pages-settlement/index/index', as: '06', note: '买卖都有' },
  { url: '/pages-settlement/index/index', as: '28', note: '回单没有附件' },
  { url: '/pages-settlement/index/index', as: '12', note: '没有企业' },
  { url: '/pages-settlement/index/index' },
  { url: `/pages-settlement/detail/index?chargeNo=${resolveDates('SF{-2}011', new Date())}`, as: '02' },
  {
    url: `/pages-settlement/detail/index?chargeNo=${resolveDates('SF{-3}008', new Date())}`,
    as: '28',
    note: '回单没有附件',
  },
  { url: '/pages-settlement/detail/index?chargeNo=SF0', as: '02', note: '没有这笔结算' },
]

type Order = Market['orders'][number]

/** A payment from one company to another, or its refund. A payer without a company only has a `payerName`. */
export interface Charge {
  chargeNo: string
  /** Negative for refunds. */
  amount: number
  /** For refunds: the number of the charge that was refunded. */
  refundOf?: string
  payerTenantCode?: string
  payerName?: string
  payeeTenantCode?: string
  bizNo?: string
  payMode: string
  paidTime: string
  remark?: string
  /** Whether the market's staff have entered this charge, because it was missing. */
  isManual?: boolean
  receipts: Receipt[]
}

export interface Receipt {
  evidenceNo?: string
  /** The URL of an uploaded receipt. The market's own receipts (`isOwn`) have none: their PDF is created on request. */
  evidenceUrl?: string
  isOwn: boolean
  payMode: string
  /** The company that has added the receipt under 收付款登记. Missing if the receipt was created with the payment. */
  tenantCode?: string
  remark?: string
}

/** All payments and refunds. Those of the sample orders are created when this is first called. */
export const charges = perMarket((market) => {
  const paid = market.orders.filter(({ paidAmount }) => paidAmount > 0)
  return paid.flatMap((order) => {
    const charge = chargeFor(order, order.paidAmount, order.payMode!, order.payTime!)
    return [charge, ...refundsOf([charge], order.refundAmount ?? 0, order.refundTime!)]
  })
})

function chargeFor(order: Order & { buyerName?: string }, amount: number, payMode: string, paidTime: string): Charge {
  const chargeNo = order.bizNo.replace('DD', 'SF')
  // Online payments have a receipt as a PDF. For cash there is no receipt, for all other payments only its number.
  const receipt = { evidenceNo: order.bizNo.replace('DD', 'HD'), isOwn: payMode === 'ONLINE', payMode }
  return {
    chargeNo,
    amount,
    payerTenantCode: order.buyerTenantCode,
    payerName: order.buyerName,
    payeeTenantCode: order.sellerTenantCode,
    bizNo: order.bizNo,
    payMode,
    paidTime,
    receipts: payMode === 'CASH' ? [] : [receipt],
  }
}

/**
 * Creates the refunds for a total of `amount`. The latest payments are refunded first. Each refund has the payment
 * method of its payment.
 */
function refundsOf(paid: readonly Charge[], amount: number, paidTime: string): Charge[] {
  let left = amount
  return [...paid].reverse().flatMap((charge) => {
    const part = Math.min(left, charge.amount)
    left = sumMoney([left, -part])
    const { chargeNo: refundOf } = charge
    const about = { chargeNo: refundOf.replace('SF', 'TK'), refundOf, remark: '退款', receipts: [] }
    return part > 0 ? { ...charge, ...about, amount: -part, paidTime } : []
  })
}

export function recordPayment(market: Market, order: Order, amount: number, payMode: string): void {
  const charge = chargeFor(order, amount, payMode, timeText())
  const former = paymentsOf(market, order).length
  charges(market).push(former ? { ...charge, chargeNo: `${charge.chargeNo}-${former + 1}` } : charge)
}

export function recordRefund(market: Market, order: Order, amount: number): void {
  charges(market).push(...refundsOf(paymentsOf(market, order), amount, timeText()))
}

function paymentsOf(market: Market, { bizNo }: Order): Charge[] {
  return charges(market).filter((charge) => charge.bizNo === bizNo && !charge.refundOf && !charge.isManual)
}

/** Adds a missing charge, as entered by the market's staff. */
export function recordByHand(market: Market, charge: Omit<Charge, 'chargeNo' | 'paidTime' | 'receipts' | 'isManual'>) {
  const chargeNo = datedNumber('SF', market.nextId())
  charges(market).push({ ...charge, chargeNo, paidTime: timeText(), isManual: true, receipts: [] })
}

export function manualCharges(market: Market): Charge[] {
  return charges(market)
    .filter(({ isManual }) => isManual)
    .reverse()
}

/** All payments and refunds of a company, latest first. */
export function chargesOf(market: Market, tenantCode: string): Charge[] {
  const isOwn = ({ payerTenantCode, payeeTenantCode }: Charge) =>
    tenantCode !== '' && [payerTenantCode, payeeTenantCode].includes(tenantCode)
  return charges(market)
    .filter(isOwn)
    .sort((a, b) => b.paidTime.localeCompare(a.paidTime))
}

export function ownCharge(market: Market, tenantCode: string, chargeNo: string): Charge {
  return (
    chargesOf(market, tenantCode).find((charge) => charge.chargeNo === chargeNo) ?? refuse('结算单不存在或无权查看')
  )
}

export function payerOf(market: Market, { payerTenantCode, payerName }: Charge): string | undefined {
  return payerName || nameOf(companyOf(market, payerTenantCode))
}

export function payeeOf(market: Market, { payeeTenantCode }: Charge): string | undefined {
  return nameOf(companyOf(market, payeeTenantCode))
}

const PAID = 30

export function chargeRow(
  market: Market,
  charge: Charge,
  { tenantCode, url, receipt = charge.receipts[0] }: { tenantCode: string; url: string; receipt?: Receipt },
): SettlementRecord {
  const { chargeNo, amount, bizNo, payMode, paidTime, remark } = charge
  const pays = charge.payerTenantCode === tenantCode
  return {
    chargeNo,
    direction: charge.refundOf ? '退款' : pays ? '付款' : '收款',
    amount,
    bizNo,
    counterparty: pays ? payeeOf(market, charge) : payerOf(market, charge),
    payMode,
    paidTime,
    status: PAID,
    remark,
    evidenceNo: receipt?.evidenceNo,
    evidenceUrl: receipt?.isOwn ? fullAddress(url, `app/settlement/receipt/${chargeNo}.pdf`) : receipt?.evidenceUrl,
  }
}

export const routes = new Hono<Demo>()

routes.get('/app/settlement/summary', (c) => {
  const own = chargesOf(c.var.market, signedIn(c).tenantCode)
  return ok(c, {
    totalAmount: sumMoney(own.map(({ amount }) => amount)),
    totalCount: own.length,
    receiptCount: own.flatMap(({ receipts }) => receipts).length,
  })
})

routes.get('/app/settlement/page', (c) => {
  const { market } = c.var
  const { tenantCode } = signedIn(c)
  const list = chargesOf(market, tenantCode).map((charge) => chargeRow(market, charge, { tenantCode, url: c.req.url }))
  return ok(c, { list })
})

routes.get('/app/settlement/receipts', (c) => {
  const { market } = c.var
  const { tenantCode } = signedIn(c)
  const rows = chargesOf(market, tenantCode).flatMap((charge) =>
    charge.receipts.map((receipt) => chargeRow(market, charge, { tenantCode, url: c.req.url, receipt })),
  )
  return ok(c, rows)
})

routes.get('/app/settlement/receipt/:file', (c) => {
  const { market } = c.var
  const charge = ownCharge(market, signedIn(c).tenantCode, c.req.param('file').replace(/\.pdf$/, ''))
  const lines = [
    '电子回单',
    `回单编号 ${charge.receipts[0]?.evidenceNo ?? '—'}`,
    `付款方 ${payerOf(market, charge) ?? '—'}`,
    `收款方 ${payeeOf(market, charge) ?? '—'}`,
    `金额 ￥${charge.amount.toFixed(2)}`,
    `时间 ${charge.paidTime}`,
  ]
  return c.body(pdfOf(lines), 200, { 'Content-Type': 'application/pdf' })
})
