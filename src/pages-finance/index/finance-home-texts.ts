/*
 * Prepares the figures of the finance home page: the available credit, three cells and a card for
 * each module. Two small formatters, one for money and one for counts, apply the same rule for
 * missing figures throughout.
 */
import type { FinanceSummary } from '@/api/finance'
import type { Numeric } from '@/core/format/numbers'
import { formatMoney } from '@/domain/finance-const'
import type { PageUrl } from '@/routes'

/**
 * `value` is a number for a loaded count, and text for an amount of money or "—". Amounts come
 * without a `unit`.
 */
export interface ModuleCard {
  title: string
  value: string | number
  unit?: string
  note: string
  url: PageUrl
}

/** The figures of the summary. They read "—" until it has loaded. After that, a missing one reads 0. */
export function summaryTexts(summary: FinanceSummary | null) {
  // Both formatters test the summary as a whole and not the single figure. An undefined amount
  // thus reads "—" before loading and 0.00 after it.
  const money = (amount: Numeric) => (summary ? formatMoney(amount) : '—')
  // '1' becomes 1. A missing figure gives NaN, which `||` turns into 0.
  const count = (number: Numeric) => (summary ? Number(number) || 0 : '—')
  const pendingRepay = money(summary?.pendingRepay)
  const modules: ModuleCard[] = [
    {
      title: '仓单管理',
      value: count(summary?.warrantCount),
      unit: '张',
      note: `在库 ${count(summary?.warrantInStock)} · 质押中 ${count(summary?.warrantPledged)}`,
      url: '/pages-finance/warrant/index',
    },
    {
      title: '交易流转',
      value: count(summary?.flowCount30d),
      unit: '笔',
      note: '近 30 天',
      url: '/pages-finance/flow/index',
    },
    {
      title: '质押融资',
      value: count(summary?.pledgeInProgress),
      unit: '笔',
      note: '在途质押与放款',
      url: '/pages-finance/pledge/index',
    },
    {
      title: '还款解押',
      value: pendingRepay,
      note: `待还本息 · 待解押 ${count(summary?.releaseInProgress)} 笔`,
      url: '/pages-finance/repay/index',
    },
  ]
  // The third cell has an extra flag that is true if any instalment is overdue. It stays false
  // before loading, since NaN > 0 is false.
  return {
    creditAvailable: money(summary?.creditAvailable),
    cells: [
      ['贷款余额', money(summary?.loanBalance)],
      ['待还本息', pendingRepay],
      ['逾期期数', count(summary?.overduePlans), Number(summary?.overduePlans) > 0],
    ] as const,
    modules,
  }
}
