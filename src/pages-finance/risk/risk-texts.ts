/*
 * Prepares the figures of a risk overview for display: loan classes, credit usage, open events and
 * overdue instalments. Numbers may come as strings or be missing, so they are converted first, and
 * a missing count or rate becomes 0. Bars get a length beside their text.
 */
import type { CreditUsage, LoanClass, OpenRiskEvent, OverduePlan } from '@/api/finance-staff'
import { toNumberOrNull } from '@/core/format/numbers'
import type { TextByCode } from '@/core/format/options'
import { barLength } from '@/core/ui/bar-length'
import { formatMoney, riskEventTypeLabel } from '@/domain/finance-const'
import { formatWhDate, formatWhDateTime } from '@/domain/warehouse'

const LOAN_CLASS_LABELS: TextByCode = { 1: '正常', 2: '关注', 3: '次级', 4: '可疑', 5: '损失' }

export function loanClasses(classes: readonly LoanClass[]) {
  // Each bar is measured against the amounts of all classes, so one changed amount can alter the
  // other bars.
  const amounts = classes.map(({ amount }) => amount)
  return classes.map(({ level, cnt, amount }) => ({
    level,
    name: LOAN_CLASS_LABELS[String(level)] ?? '—',
    text: `${toNumberOrNull(cnt) ?? 0} 笔 · ${formatMoney(amount)}`,
    length: barLength(amount, amounts),
  }))
}

/** A credit line counts as nearly used up from this percentage on. */
const PRESSING_USAGE = 90

export function creditUsages(lines: readonly CreditUsage[]) {
  return lines.map(({ creditNo, merchant, usageRate, totalLimit, usedAmount, availableAmount }) => {
    // The rate is already in per cent: 89.9 reads "89.9%" and is not yet pressing, while 90 is.
    // The comparison uses the unrounded rate, so 89.96 reads "90.0%" without being highlighted.
    const rate = toNumberOrNull(usageRate) ?? 0
    return {
      creditNo,
      merchant: merchant || '—',
      rate: `${rate.toFixed(1)}%`,
      length: Math.min(100, rate),
      isPressing: rate >= PRESSING_USAGE,
      amounts: `额度 ${formatMoney(totalLimit)} · 已用 ${formatMoney(usedAmount)} · 可用 ${formatMoney(availableAmount)}`,
    }
  })
}

export function eventLines({ merchant, eventType, detail, occurredTime }: OpenRiskEvent): string[] {
  const facts = `${merchant || '—'} · ${riskEventTypeLabel(eventType)}`
  // The list has two or three lines, depending on the detail, so the time is found at the end and
  // not at a fixed index.
  return [facts, ...(detail ? [detail] : []), formatWhDateTime(occurredTime)]
}

export function overdueText({ period, dueDate, overdueDays }: OverduePlan): string {
  // A missing period shows a dash, but missing days show 0.
  return `第 ${period ?? '—'} 期 · 到期 ${formatWhDate(dueDate)} · 逾期 ${toNumberOrNull(overdueDays) ?? 0} 天`
}
