import { type FeeRow, resolveFeeItem } from '@/api/catalogue'
import { roundMoney } from '@/domain/money'

/** As requests want it: each charge with its item, which some know by the name alone, and its amount as a number. */
export function feesToSend(rows: readonly FeeRow[]): Promise<Required<FeeRow>[]> {
  return Promise.all(
    rows.map(async ({ feeItemId, feeName = '', amount }) => ({
      feeItemId: feeItemId ?? (await resolveFeeItem(feeName)).dictCode,
      feeName,
      amount: roundMoney(amount),
    })),
  )
}
