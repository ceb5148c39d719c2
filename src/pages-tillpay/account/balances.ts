import type { FarmerFundFlow } from '@/api/tillpay'
import { dayText } from '@/core/format/days'
import type { FlowRange } from '@/domain/tillpay-flows'

export interface BalancedFlow extends FarmerFundFlow {
  /** In fen, after the money has come. */
  balance?: number
}

/**
 * The latest comes first, and leaves what the account has received until now. That is not known yet without `received`,
 * and tells nothing of a time that ended before today.
 */
export function withBalances(
  rows: readonly FarmerFundFlow[],
  received: number | undefined,
  { period, end }: FlowRange,
  today = dayText(),
): readonly BalancedFlow[] {
  const isPast = period === 'custom' && end !== '' && end < today
  if (received === undefined || isPast) return rows

  let left = received
  return rows.map((row) => {
    const balance = left
    left -= row.amount ?? 0
    return { ...row, balance }
  })
}
