/*
 * Sums up credit lines and pledges for display. Money goes through sumMoney instead of being added
 * directly, and codes are compared as strings because they arrive as numbers or strings.
 */
import type { CreditLine } from '@/api/finance'
import type { Pledge } from '@/api/finance-loans'
import { sumMoney } from '@/domain/money'

/** The sum of a company's credit lines at all banks. */
export function creditOf(lines: readonly CreditLine[]) {
  const total = sumMoney(lines.map(({ totalLimit }) => totalLimit))
  const used = sumMoney(lines.map(({ usedAmount }) => usedAmount))
  // Without a limit the percentage is 0, which avoids a division by zero, and overuse is cut to
  // 100. The last validTo after sorting is the latest, as dates written year first sort by time.
  // It is undefined if there are no lines.
  return {
    total,
    used,
    available: sumMoney(lines.map(({ availableAmount }) => availableAmount)),
    usedPercent: total ? Math.min(100, Math.round((used / total) * 100)) : 0,
    validTo: lines
      .map(({ validTo }) => validTo ?? '')
      .sort()
      .at(-1),
    institutions: institutionsText(lines),
  }
}

function institutionsText(lines: readonly CreditLine[]): string {
  // Lines without a name drop out, and the set keeps one entry for each bank.
  const [first, ...others] = new Set(lines.flatMap(({ institutionName }) => institutionName || []))
  if (!first) return '暂无授信机构'
  return others.length ? `${first} 等 ${others.length + 1} 家机构` : first
}

/** The codes of `PledgeStatus` for pledges that are neither settled, released nor cancelled. */
const IN_PLEDGE_STATUSES = ['10', '20', '30', '40', '50', '60', '90']

export function pledgedAmount(pledges: readonly Pledge[]): number {
  const current = pledges.filter(({ status }) => IN_PLEDGE_STATUSES.includes(String(status)))
  return sumMoney(current.map(({ pledgeAmount }) => pledgeAmount))
}
