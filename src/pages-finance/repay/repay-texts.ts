import type { RepayPlan, RepayRecord } from '@/api/finance-loans'
import { type Numeric, toNumberOrNull } from '@/core/format/numbers'
import { formatMoney } from '@/domain/finance-const'
import { sumMoney } from '@/domain/money'
import { formatWhDate } from '@/domain/warehouse'

export const REPAY_TABS = [
  { value: 'plan', label: '还款计划' },
  { value: 'record', label: '还款记录' },
  { value: 'release', label: '解押进度' },
] as const

export type RepayTab = (typeof REPAY_TABS)[number]['value']

// ---- loans and their instalments

/** The user has paid, but the bank has not confirmed the money yet. */
export const ARRIVING = '25'
const OVERDUE = '40'
/** Nothing is left to pay: the instalment was repaid (30) or waived (50). */
const SETTLED = ['30', '50']

/** The id alone is not unique: each kind of loan counts its own instalments. */
export function planKey({ sourceType, planId }: RepayPlan): string {
  return `${sourceType} ${planId}`
}

export function restOf({ status, totalAmount, paidAmount }: RepayPlan): number {
  if (SETTLED.includes(String(status))) return 0
  return sumMoney([totalAmount, -(toNumberOrNull(paidAmount) ?? 0)])
}

export function overdueCount(plans: readonly RepayPlan[]): number {
  return plans.filter(({ status }) => String(status) === OVERDUE).length
}

/** Whether the loan is secured by a warrant. Only such loans can be repaid in the app. */
export function isAgainstWarrant({ sourceType }: Pick<RepayPlan, 'sourceType'>): boolean {
  return sourceType === 'WR'
}

function loanText(loan: Pick<RepayPlan, 'sourceType' | 'bizNo'>): string {
  return `${isAgainstWarrant(loan) ? '仓单融资' : '经营贷'} · ${loan.bizNo || '—'}`
}

export function planRows(plan: RepayPlan) {
  const { dueDate, totalAmount, paidAmount, principal, interest, overdueDays } = plan
  return [
    ['', loanText(plan)],
    ['到期日', formatWhDate(dueDate)],
    ['应还本息', formatMoney(totalAmount)],
    ['已还', formatMoney(paidAmount)],
    ['本金 / 利息', `${formatMoney(principal)} / ${formatMoney(interest)}`],
    ['逾期', Number(overdueDays) > 0 ? `${overdueDays} 天` : ''],
  ] as const
}

// ---- repayments

export function recordLines(record: RepayRecord): string[] {
  const { recordNo, principalPart, interestPart, channel } = record
  const parts = [
    `本金 ${formatMoney(principalPart)}`,
    `利息 ${formatMoney(interestPart)}`,
    ...(channel ? [channel] : []),
  ]
  return [`${recordNo} · ${loanText(record)}`, parts.join(' · ')]
}

/** The numbers of the repayments for this loan that the bank has failed to collect. */
export function failuresOf({ bizNo }: RepayPlan, records: readonly RepayRecord[]): string[] {
  const failed = records.filter((record) => record.bizNo === bizNo && hasFailed(record.status))
  return failed.map(({ recordNo }) => recordNo)
}

function hasFailed(status: Numeric): boolean {
  return Boolean(status) && !['10', '30'].includes(String(status))
}

/** Why a repayment has not arrived; '' if it has. */
export function notArrivedText(status: Numeric): string {
  if (hasFailed(status)) return '渠道扣款失败，请重新还款'
  return String(status) === '10' ? '待银行/财务确认到账，确认后才算还清' : ''
}
