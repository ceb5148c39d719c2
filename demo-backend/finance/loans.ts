import { dateOf } from '@/core/format/calendar'
import { dayAfter, dayOf, dayText } from '@/core/format/days'
import type { Id } from '@/core/format/id'
import { roundMoney, sumMoney, multiplyPrice } from '@/domain/money'
import { datedNumber, timeText } from '../dates'
import { refuse } from '../envelope'
import { perMarket, isSameId, type Market } from '../market'
import { scheduleSteps } from '../scheduled-steps'
import { type Batch, batchesOf, freeze, ledger, unfreeze } from '../warehouse/ledger'
import { notifyCompany } from './access'

// A company pledges a warrant (仓单, a receipt for goods in a warehouse) to a bank, and gets a loan. All pages read their
// loans from these records. Only the steps at the end of this file change them.

export type Pledge = Market['pledges'][number]
export type Warrant = Market['warrants'][number]

export interface Instalment {
  planId: number
  pledgeId: number
  period: number
  dueDate: string
  principal: number
  interest: number
}

export interface Repayment {
  recordNo: string
  planId: number
  amount: number
  interestPart: number
  payTime: string
  /** "10": sent, "30": received by the bank, "40": failed. */
  status: '10' | '30' | '40'
}

export interface Release {
  releaseNo: string
  pledgeId: number
  status: number
  reason: string
  createTime: string
  bankReceiptNo?: string
  releaseTime?: string
}

const loanRecords = perMarket((market) => {
  const plans = market.pledges.filter(isPaidOut).flatMap((pledge, index) => instalments(pledge, 8201 + 10 * index))
  const [first, second] = plans
  const small = plans.find(({ pledgeId }) => pledgeId === 8002)!
  const repayments: Repayment[] = [
    {
      recordNo: 'HK{-32}001',
      planId: first!.planId,
      amount: 26986.67,
      interestPart: 320,
      payTime: '-32d 09:20',
      status: '30',
    },
    {
      recordNo: 'HK{-6}002',
      planId: small.planId,
      amount: 25100,
      interestPart: 100,
      payTime: '-6d 10:05',
      status: '30',
    },
    {
      recordNo: 'HK{-2}003',
      planId: second!.planId,
      amount: 10000.1,
      interestPart: 213.33,
      payTime: '-2d 15:40',
      status: '30',
    },
    {
      recordNo: 'HK{-1}004',
      planId: second!.planId,
      amount: 16879.9,
      interestPart: 0,
      payTime: '-1d 16:10',
      status: '40',
    },
  ]
  const releases: Release[] = [
    { releaseNo: 'JY{-7}001', pledgeId: 8002, status: 40, reason: '贷款尚未结清', createTime: '-7d 11:00' },
    {
      releaseNo: 'JY{-6}002',
      pledgeId: 8002,
      status: 30,
      reason: 'App 端申请解押',
      createTime: '-6d 14:00',
      bankReceiptNo: 'YH{-5}0002',
      releaseTime: '-5d 16:00',
    },
  ]
  return { plans, repayments, releases }
})

/** Divides a loan into equal instalments, one every 30 days. Each also includes the interest on what is still owed. */
function instalments({ pledgeId, pledgeAmount, termMonths, annualRate, registerTime }: Pledge, firstId: number) {
  const part = roundMoney(pledgeAmount / termMonths)
  return Array.from({ length: termMonths }, (_, index): Instalment => {
    const owed = sumMoney([pledgeAmount, -part * index])
    return {
      planId: firstId + index,
      pledgeId,
      period: index + 1,
      dueDate: dayAfter(30 * (index + 1), dateOf(dayOf(registerTime))),
      principal: index === termMonths - 1 ? owed : part,
      interest: roundMoney((owed * annualRate) / 1200),
    }
  })
}

// ---- reading

/** Whether the company has got the money, even if it is repaid by now. */
export function isPaidOut({ status }: Pledge): boolean {
  return [50, 60, 70, 80].includes(status)
}

/** Whether the bank still holds the goods, or the application is still open. */
export function isInForce({ status }: Pledge): boolean {
  return status < 80
}

export function pledgesOf(market: Market, tenantCode: string): Pledge[] {
  return market.pledges.filter((pledge) => pledge.tenantCode === tenantCode).reverse()
}

export function pledgeOf({ pledges }: Market, id: Id): Pledge {
  return pledges.find(({ pledgeId }) => isSameId(pledgeId, id)) ?? refuse('质押单不存在')
}

/** The number of the loan's application. */
export function applyNoOf({ pledgeNo }: Pledge): string {
  return pledgeNo.replace('ZY', 'SQ')
}

export function warrantOf({ warrants }: Market, id: Id): Warrant {
  return warrants.find(({ warrantId }) => isSameId(warrantId, id)) ?? refuse('仓单不存在')
}

export function warrantBatch(market: Market, { stockId }: Pick<Warrant, 'stockId'>): Batch {
  batchesOf(market) // for its side effect: adds the batches that are not in the data files
  return market.batches.find((batch) => batch.stockId === stockId)!
}

/** The warrant that a bank holds for a loan, and the name of its goods. */
export function pledgedGoods(market: Market, { warrantId }: Pledge) {
  const warrant = warrantOf(market, warrantId)
  return { warrantNo: warrant.warrantNo, cargoName: warrantBatch(market, warrant).cargoName }
}

/** The value of a warrant's goods, and how much a bank lends against them at most. */
export function valueOf({ valuationPrice, baseQuantity, pledgeRatio }: Warrant) {
  const valuationAmount = multiplyPrice(valuationPrice, baseQuantity)
  return { valuationAmount, financeLimit: multiplyPrice(valuationAmount, pledgeRatio) }
}

/**
 * The quantity for which a warrant was issued, and the time. Warrants only store the day: if the goods arrived on that
 * day, this is the time of their arrival, otherwise 10:00.
 */
export function issueOf(market: Market, { stockId, issueDate }: Warrant): { quantity: number; time: string } {
  const arrival = ledger(market).log.find((entry) => entry.stockId === stockId)!
  const isSameDay = arrival.operateTime.startsWith(issueDate)
  return { quantity: arrival.changeQuantity, time: isSameDay ? arrival.operateTime : `${issueDate} 10:00:00` }
}

export function plansOf(market: Market, { pledgeId }: Pledge): Instalment[] {
  return loanRecords(market).plans.filter((plan) => plan.pledgeId === pledgeId)
}

export function planOf(market: Market, id: Id): Instalment {
  return loanRecords(market).plans.find(({ planId }) => isSameId(planId, id)) ?? refuse('还款计划不存在')
}

export function repaymentsOf(market: Market, { planId }: Instalment): Repayment[] {
  return loanRecords(market).repayments.filter((repayment) => repayment.planId === planId)
}

export function paidOf(market: Market, plan: Instalment): number {
  return sumMoney(repaymentsOf(market, plan).map(({ amount, status }) => (status === '30' ? amount : 0)))
}

export function dueOf({ principal, interest }: Instalment): number {
  return sumMoney([principal, interest])
}

/** What is still to be paid of an instalment. */
export function openOf(market: Market, plan: Instalment): number {
  return sumMoney([dueOf(plan), -paidOf(market, plan)])
}

export function isOverdue(market: Market, plan: Instalment): boolean {
  return plan.dueDate < dayText() && openOf(market, plan) > 0
}

export function overduePlans(market: Market) {
  return market.pledges.flatMap((pledge) =>
    plansOf(market, pledge)
      .filter((plan) => isOverdue(market, plan))
      .map((plan) => ({ pledge, plan, remain: openOf(market, plan) })),
  )
}

/** A code of `RepayPlanStatus`. */
export function planStatus(market: Market, plan: Instalment): number {
  if (openOf(market, plan) <= 0) return 30
  if (repaymentsOf(market, plan).some(({ status }) => status === '10')) return 25
  if (isOverdue(market, plan)) return 40
  return paidOf(market, plan) ? 20 : 10
}

/** A code of `PledgeStatus`. */
export function pledgeStatus(market: Market, pledge: Pledge): number {
  return plansOf(market, pledge).some((plan) => isOverdue(market, plan)) ? 90 : pledge.status
}

/** The principal that is not repaid yet. */
export function balanceOf(market: Market, pledge: Pledge): number {
  const open = plansOf(market, pledge).map((plan) => Math.min(openOf(market, plan), plan.principal))
  return sumMoney(open)
}

export function releasesOf(market: Market, { pledgeId }: Pledge): Release[] {
  return loanRecords(market).releases.filter((release) => release.pledgeId === pledgeId)
}

// ---- what banks offer

export const PRODUCTS = [
  {
    productId: 8101,
    productName: '仓单质押贷',
    institutionName: '丰屿湾农商银行',
    rateMin: 4.8,
    rateMax: 5.6,
    termMonths: '3,6,12',
    maxAmount: 500_000,
    maxRatio: 0.7,
  },
  {
    productId: 8102,
    productName: '鲜果周转贷',
    institutionName: '冀北惠农银行',
    rateMin: 5.1,
    rateMax: null,
    termMonths: '1，3', // with a Chinese comma, as people may type it in a real back end
    maxAmount: 100_000,
    maxRatio: 0.6,
  },
]

/** `product` is an index in `PRODUCTS`. `validTo` is in days from today. */
const CREDIT_LINES = [
  { creditNo: 'SX8111', tenantCode: '100103', product: 0, totalLimit: 200_000, validTo: 240 },
  { creditNo: 'SX8112', tenantCode: '100103', product: 1, totalLimit: 60_000, validTo: 330 },
  { creditNo: 'SX8113', tenantCode: '100104', product: 0, totalLimit: 100_000, validTo: 20 },
]

/** The credit lines of one company, or of all. */
export function creditLines(market: Market, tenantCode?: string) {
  return CREDIT_LINES.filter((line) => tenantCode === undefined || line.tenantCode === tenantCode).map((line) => {
    const { institutionName, productName } = PRODUCTS[line.product]!
    const lent = market.pledges.filter((pledge) => {
      return pledge.tenantCode === line.tenantCode && pledge.institutionName === institutionName && isInForce(pledge)
    })
    // Loans that the bank has not paid out yet have no instalments: they count with their full amount.
    const used = lent.map((pledge) => (isPaidOut(pledge) ? balanceOf(market, pledge) : pledge.pledgeAmount))
    const usedAmount = sumMoney(used)
    const availableAmount = sumMoney([line.totalLimit, -usedAmount])
    return { ...line, validTo: dayAfter(line.validTo), institutionName, productName, usedAmount, availableAmount }
  })
}

// ---- steps: take out a loan, repay it, get the goods back

interface LoanRequest {
  warrant: Warrant
  product: (typeof PRODUCTS)[number]
  amount: number
  ratio: number
}

/**
 * Applies for a loan against a warrant, and freezes its goods. A simulated bank approves the loan after a minute,
 * registers it after another one, and pays it out after a third.
 */
export function applyForLoan(market: Market, { warrant, product, amount, ratio }: LoanRequest): Pledge {
  const pledgeId = market.nextId()
  const { warrantId, tenantCode } = warrant
  const { institutionName, productName, termMonths, rateMin } = product
  const made: Pledge = {
    pledgeId,
    pledgeNo: datedNumber('ZY', pledgeId),
    warrantId,
    tenantCode,
    institutionName,
    productName,
    pledgeAmount: amount,
    pledgeRatio: ratio,
    status: 20,
    termMonths: parseInt(termMonths),
    annualRate: rateMin,
    createTime: timeText(),
  }
  freeze(market, warrantBatch(market, warrant), made.pledgeNo)
  Object.assign(warrant, { bizStatus: 40, pledgeId })
  market.pledges.push(made)

  const news = { businessId: pledgeId, businessNo: made.pledgeNo }
  const content = `质押单：${made.pledgeNo}\n金额：￥${amount.toFixed(2)}`
  scheduleSteps(
    market,
    () => {
      made.status = 30
      notifyCompany(market, tenantCode, {
        ...news,
        title: '质押申请已批准',
        content,
        eventCode: 'finance.loan.approved',
      })
    },
    () => {
      const dueDate = dayAfter(30 * made.termMonths)
      Object.assign(made, { status: 40, registerNo: datedNumber('DJ', pledgeId), registerTime: timeText(), dueDate })
    },
    () => {
      made.status = 50
      loanRecords(market).plans.push(...instalments(made, pledgeId * 100))
      notifyCompany(market, tenantCode, {
        ...news,
        title: '质押贷款已放款',
        content,
        eventCode: 'finance.disburse.done',
      })
    },
  )
  return made
}

/**
 * Repays an instalment, or a part of it. The payment counts once the simulated bank has confirmed it, after a minute.
 */
export function repay(market: Market, plan: Instalment, amount: number): Repayment {
  const open = openOf(market, plan)
  if (open <= 0) refuse('本期已结清')
  if (planStatus(market, plan) === 25) refuse('上一笔还款正在确认到账，请勿重复提交')
  if (!(amount > 0) || amount > open) refuse(`本期剩余应还 ￥${open.toFixed(2)}，请核对后再提交`)

  const interestPart = Math.min(amount, Math.max(0, sumMoney([plan.interest, -paidOf(market, plan)])))
  const recordNo = datedNumber('HK', market.nextId())
  const repayment: Repayment = {
    recordNo,
    planId: plan.planId,
    amount: roundMoney(amount),
    interestPart,
    payTime: timeText(),
    status: '10',
  }
  loanRecords(market).repayments.push(repayment)
  scheduleSteps(market, () => {
    repayment.status = '30'
    const pledge = pledgeOf(market, plan.pledgeId)
    const isSettled = plansOf(market, pledge).every((one) => openOf(market, one) <= 0)
    pledge.status = isSettled ? 70 : 60
    notifyCompany(market, pledge.tenantCode, {
      title: isSettled ? '贷款已结清，可以申请解押' : '还款已到账',
      content: `还款单：${recordNo}\n金额：￥${amount.toFixed(2)}`,
      eventCode: 'finance.repay.done',
      businessId: pledge.pledgeId,
      businessNo: recordNo,
    })
  })
  return repayment
}

/** Whether the company can request its goods back: the loan is repaid, and no such request is open or granted. */
export function isReleasable(market: Market, pledge: Pledge): boolean {
  return pledge.status === 70 && !releasesOf(market, pledge).some(({ status }) => status !== 40)
}

/**
 * Requests the goods back after a loan was repaid. A simulated bank starts to check the request after a minute, and
 * releases the goods after another one.
 */
export function requestRelease(market: Market, pledge: Pledge, reason: string): Release {
  if (!isReleasable(market, pledge)) refuse('这笔融资还不能解押，或已经申请过')
  const id = market.nextId()
  const request: Release = {
    releaseNo: datedNumber('JY', id),
    pledgeId: pledge.pledgeId,
    status: 10,
    reason,
    createTime: timeText(),
  }
  loanRecords(market).releases.push(request)
  scheduleSteps(
    market,
    () => (request.status = 20),
    () => {
      const releaseTime = timeText()
      Object.assign(request, { status: 30, bankReceiptNo: datedNumber('YH', id), releaseTime })
      Object.assign(pledge, { status: 80, releaseTime })
      const warrant = warrantOf(market, pledge.warrantId)
      warrant.bizStatus = 60
      unfreeze(market, warrantBatch(market, warrant), request.releaseNo)
      notifyCompany(market, pledge.tenantCode, {
        title: '仓单已解押',
        content: `仓单：${warrant.warrantNo}\n货物可以出库。`,
        eventCode: 'finance.release.done',
        businessId: pledge.pledgeId,
        businessNo: request.releaseNo,
      })
    },
  )
  return request
}
