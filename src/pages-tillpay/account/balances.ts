import type { FarmerFundFlow } from '@/api/tillpay'
import { dayText } from '@/core/format/days'
import type { FlowRange } from '@/domain/tillpay-flows'

export interface BalancedFlow extends FarmerFundFlow {
  /** The running total (余额) after this payment, in fen. */
  balance?: number
}

/**
 * Adds the running total (余额) to each payment. The newest one comes first. Its total is `received`, all money that the
 * account has received until now. For an older payment, all later ones are subtracted.
 *
 * Without `received`, or if the period ended before today, the totals are unknown and the rows stay as they are.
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
