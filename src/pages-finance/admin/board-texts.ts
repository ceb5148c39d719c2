/*
 * Prepares the texts of a finance overview for staff: the pledges that wait for a next step, and
 * how much each institution has lent. Both functions only map data to text and put a fallback in
 * place of blank values, so a page can show the results as they are.
 */
import type { FinanceOpsPending, LendingInstitution, PendingPledge } from '@/api/finance-staff'
import { toNumberOrNull } from '@/core/format/numbers'
import { barLength } from '@/core/ui/bar-length'
import { formatMoney, formatRate } from '@/domain/finance-const'
import { sumMoney } from '@/domain/money'

/**
 * Describes one step of the queue. `title` heads the group, while `state` is the word that the
 * caption puts before the count.
 */
interface Step {
  title: string
  state: string
  pledges: PendingPledge[] | null | undefined
  /** The detail that matters in this step. It is shown after the merchant's name. */
  factOf: (pledge: PendingPledge) => string
}

/** The pledges that the market's staff have to deal with, grouped by their next step. */
export function queueOf({ pledgeApprove, pledgeRegister, disburse }: FinanceOpsPending) {
  // The order of this array is the order of both the caption and the groups.
  const steps: Step[] = [
    {
      title: '待审批质押',
      state: '待审批',
      pledges: pledgeApprove,
      factOf: ({ institutionName }) => institutionName || '—',
    },
    { title: '待登记', state: '待登记', pledges: pledgeRegister, factOf: ({ no }) => no },
    {
      title: '待放款',
      state: '待放款',
      pledges: disburse,
      factOf: ({ termMonths, annualRate }) => `${termMonths ?? '—'} 期 · 年化 ${formatRate(annualRate)}`,
    },
  ]
  const groups = steps.map(({ title, state, pledges, factOf }) => ({
    title,
    state,
    rows: (pledges ?? []).map((pledge) => ({
      no: pledge.no,
      warrantNo: pledge.warrantNo,
      title: `${pledge.cargoName || '—'} · ${formatMoney(pledge.amount)}`,
      lines: [`${pledge.merchant || '—'} · ${factOf(pledge)}`],
    })),
  }))
  // Empty steps are dropped from the groups but not from the caption. With a single pledge to
  // approve it reads 待审批 1 · 待登记 0 · 待放款 0. Only when all steps are empty does it read 暂无待办.
  const waiting = groups.filter(({ rows }) => rows.length)
  return {
    caption: waiting.length ? groups.map(({ state, rows }) => `${state} ${rows.length}`).join(' · ') : '暂无待办',
    groups: waiting,
  }
}

export function institutionShares(institutions: readonly LendingInstitution[]) {
  const amounts = institutions.map(({ amount }) => amount)
  const sum = sumMoney(amounts)
  return institutions.map(({ institutionName, amount }) => {
    // The check of the sum avoids a division by zero, which would show NaN%. Shares are rounded
    // one by one, so they need not add up to 100: three equal amounts read 33% each.
    const share = sum > 0 ? `${Math.round(((toNumberOrNull(amount) ?? 0) / sum) * 100)}%` : '—'
    return {
      name: institutionName || '未指定机构',
      text: `${formatMoney(amount)} · ${share}`,
      length: barLength(amount, amounts),
    }
  })
}
