import { type FeeRow, resolveFeeItem } from '@/api/catalogue'
import type { Numeric } from '@/core/format/numbers'
import { roundMoney, sumMoney } from '@/domain/money'

export function feeTotal(fees: readonly FeeRow[]): number {
  return sumMoney(fees.map(({ amount }) => amount))
}

/** The charges as users see them, by name and amount. To find out whether others have changed them. */
export function feeTexts(fees: readonly FeeRow[]): string[] {
  return fees.map(({ feeName, amount }) => `${feeName ?? ''} ${Number(amount)}`)
}

/**
 * The charges of an order or quote, for a `fee-editor`. A freight that came as a single amount becomes a charge like
 * the others.
 */
export function feesToEdit(fees: readonly FeeRow[], freightAmount: Numeric): FeeRow[] {
  const freight = { feeItemId: null, feeName: '运费', amount: freightAmount }
  const all = fees.length || !(Number(freightAmount) > 0) ? fees : [freight]
  return all.map((fee) => ({ ...fee, amount: String(fee.amount ?? '') }))
}

/**
 * The charges as the back end expects them: each with the id of its item, and its amount as a number. A missing id is
 * looked up by the name of the charge. Charges with neither are left out, as the back end can't store them.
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
