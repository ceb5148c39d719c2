/*
 * Formats settlement statements for choosing one, for showing what is about to be confirmed, and
 * for listing past confirmations.
 */
import type { SettlementStatement, StatementConfirmation } from '@/api/settlement'
import { formatMoney } from '@/domain/finance-const'
import { formatWhDate, formatWhDateTime } from '@/domain/warehouse'

export function statementChoice(statement: SettlementStatement) {
  const { settleNo, totalAmount } = statement
  return { ...statement, value: settleNo, label: `${settleNo} · ${formatMoney(totalAmount)}` }
}

/**
 * A missing end leaves the period open, as in '2026-12-01 ~ —'.
 */
function periodText({ periodStart, periodEnd }: SettlementStatement | StatementConfirmation): string {
  return `${formatWhDate(periodStart)} ~ ${formatWhDate(periodEnd)}`
}

/**
 * Exported so that other code can find the amount among the facts by its label.
 */
export const AMOUNT = '结算金额'

/** What the user confirms, by label. */
export function statementFacts(statement?: SettlementStatement): Record<string, string> {
  // Without a statement the amount still reads 0.00, while the period and count show a dash.
  return {
    结算期间: statement ? periodText(statement) : '—',
    [AMOUNT]: formatMoney(statement?.totalAmount),
    笔数: String(statement?.recordCount ?? '—'),
  }
}

export function confirmationRows(confirmation: StatementConfirmation) {
  return [
    ['期间', periodText(confirmation)],
    ['金额', formatMoney(confirmation.amount)],
    ['确认时间', formatWhDateTime(confirmation.createTime)],
  ] as const
}
