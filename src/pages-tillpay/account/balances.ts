import type { FarmerFundFlow } from '@/api/tillpay'
import { dayText } from '@/core/format/days'
import type { FlowRange } from '@/domain/tillpay-flows'

export interface BalancedFlow extends FarmerFundFlow {
  /** The balance after this payment, in fen. */
  balance?: number
}

/**
 * Adds the balance after each payment. `received` is all money that the account has received until now, so it is the
 * balance after the newest payment, which comes first. The others are calculated backwards from there.
 *
 * Without `received`, or if the period ended before today, the balances are unknown and the rows stay as they are.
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
