import { fetchLeaseContract, type LeaseContract } from '@/api/warehouse-leases'
import { isPositive, isRequired, type ValidationRules } from '@/core/form/validators'
import { deepEqual } from '@/core/format/deep-equal'
import { type Numeric, toNumberOrNull } from '@/core/format/numbers'
import { modal } from '@/core/ui/feedback'
import { leaseFacts } from './lease-terms'

/**
 * For a sheet that changes terms of the contract. `fetchLatest` loads the current terms before the sheet is saved, so
 * that it overwrites only those that the user has changed.
 */
export function currentTerms<Form extends object>(
  contract: LeaseContract,
  formFrom: (contract: LeaseContract) => Form,
) {
  let newest = contract
  const signersOf = ({ signedParties }: LeaseContract) => (signedParties ?? []).map(({ partyRole }) => partyRole)

  return {
    fetchLatest: async () => formFrom((newest = (await fetchLeaseContract(contract.leaseId)) ?? contract)),
    /** Whether the contract already has these terms. Then don't save them: that would remove the signatures. */
    areSet: (terms: Partial<LeaseContract>) => deepEqual(leaseFacts({ ...newest, ...terms }), leaseFacts(newest)),
    /**
     * The success message of the sheet. If signatures have been removed since it was opened, shows a dialog instead,
     * because a toast closes too soon. They may have been removed by a colleague, or by an earlier attempt whose answer
     * was lost.
     */
    announceChange(answer: { needResign?: boolean | null } | null, title: string, success: string): string {
      const signers = signersOf(newest)
      const isSignatureGone = signersOf(contract).some((signer) => !signers.includes(signer))
      if (!answer?.needResign && !isSignatureGone) return success
      void modal({ title, content: '合同内容已变更，需要双方重新签署后生效。', showCancel: false })
      return ''
    },
  }
}

const typedNumber = (value: Numeric) => String(toNumberOrNull(value) || '')

export function moneyFormFrom({ rentAmount, rentUnit, depositAmount, payCycle }: LeaseContract) {
  return {
    rent: typedNumber(rentAmount),
    rentUnit: Number(rentUnit) || 1,
    deposit: typedNumber(depositAmount),
    payCycle: Number(payCycle) || ('' as const),
  }
}

export const MONEY_RULES: ValidationRules<ReturnType<typeof moneyFormFrom>> = {
  rent: [{ test: isPositive, msg: '请填写租金' }],
  deposit: [{ test: (deposit) => Number(deposit) >= 0, msg: '押金不能为负数' }],
}

// ---- the period, which must be within the lessor's own lease of the room

/** The day of a time: "2026-12-31 00:00:00" gives "2026-12-31". '' for anything else. */
export function dayOrEmpty(time: string | null | undefined): string {
  return /^\d{4}-\d{2}-\d{2}/.exec(time ?? '')?.[0] ?? ''
}

export function periodFormFrom({ effectiveDate, expireDate }: LeaseContract) {
  return { startDate: dayOrEmpty(effectiveDate), endDate: dayOrEmpty(expireDate) }
}

type PeriodForm = ReturnType<typeof periodFormFrom>

/** Changes the first day. Removes the last day if it is no longer after the first. */
export function startingOn(startDate: string, { endDate }: PeriodForm): PeriodForm {
  return { startDate, endDate: endDate > startDate ? endDate : '' }
}

export function periodRules({ heldStart, heldEnd }: LeaseContract): ValidationRules<PeriodForm> {
  const [first, last] = [dayOrEmpty(heldStart), dayOrEmpty(heldEnd)]
  const required = { test: isRequired, msg: '请选择起止日期' }
  return {
    startDate: [required, { test: (start) => start >= first, msg: `起始日不能早于 ${first}` }],
    endDate: [
      required,
      { test: (end, { startDate }) => end > startDate, msg: '到期日必须晚于起始日' },
      { test: (end) => !last || end <= last, msg: `到期日不能晚于 ${last}（你在该库位的承租到期日）` },
    ],
  }
}
