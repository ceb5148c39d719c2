import { type FeeRow, resolveFeeItem } from '@/api/catalogue'
import type { Figure } from '@/core/format/numbers'
import { roundMoney, sumMoney } from '@/domain/money'

export function feeTotal(fees: readonly FeeRow[]): number {
  return sumMoney(fees.map(({ amount }) => amount))
}

/** To be changed. A freight that came as one amount is a charge like the others. */
export function typedFees(fees: readonly FeeRow[], freightAmount: Figure): FeeRow[] {
  const freight = { feeItemId: null, feeName: '运费', amount: freightAmount }
  const all = fees.length || !(Number(freightAmount) > 0) ? fees : [freight]
  return all.map((fee) => ({ ...fee, amount: String(fee.amount ?? '') }))
}

/**
 * As requests want it: each charge with its item, which some know by the name alone, and its amount as a number. The
 * back end has no place for one that has neither.
 */
export function feesToSend(rows: readonly FeeRow[]): Promise<Required<FeeRow>[]> {
  return Promise.all(
    rows
      .filter(({ feeItemId, feeName }) => feeItemId || feeName)
      .map(async ({ feeItemId, feeName, amount }) => ({
        feeItemId: feeItemId ?? (await resolveFeeItem(feeName ?? '')).dictCode,
        feeName: feeName ?? '',
        amount: roundMoney(amount),
      })),
  )
}
