/*
 * Prepares the texts of the insurance page for warrants, policies and claims. Statuses become
 * tags, with a fallback for codes that are not listed, and the remaining functions build rows, a
 * one-line summary or a warning about the end of a policy.
 */
import type { InsurableWarrant, InsuranceClaim, InsurancePolicy } from '@/api/finance-support'
import { dateOf } from '@/core/format/calendar'
import { dayOf } from '@/core/format/days'
import type { Numeric } from '@/core/format/numbers'
import { formatMoney, type StatusTag, type StatusTable } from '@/domain/finance-const'
import { formatWhDate } from '@/domain/warehouse'

export function warrantText({ warrantNo, cargoName, baseQuantity, unitName }: InsurableWarrant): string {
  // Blank parts are left out together with their separator. The quantity always stays, as 0 if it
  // is missing.
  return [warrantNo, cargoName, `${baseQuantity || 0}${unitName ?? ''}`].filter(Boolean).join(' · ')
}

// ---- policies

export function policyStatus({ status }: InsurancePolicy): StatusTag {
  // Only 0 or '0' counts as valid. A missing status reads 停用.
  return String(status) === '0' ? { text: '有效', tone: 'go' } : { text: '停用', tone: '' }
}

export function policyRows({ insurerName, insuredAmount, effectiveFrom, effectiveTo }: InsurancePolicy) {
  return [
    ['保险公司', insurerName || '—'],
    ['保额', formatMoney(insuredAmount)],
    ['有效期', `${formatWhDate(effectiveFrom)} ~ ${formatWhDate(effectiveTo)}`],
  ] as const
}

const NOTICE_DAYS = 30
const DAY_MS = 86_400_000

/** A warning in the last 30 days of a policy. Otherwise '', also for a policy without an end. */
export function daysLeftNotice({ effectiveTo }: InsurancePolicy): string {
  // Counts from now to the start of the last day and rounds up. On 2026-12-31 at 04:30, an end on
  // 2027-01-01 is 0.81 days away and gives 1, an end on the same day gives 0, and one on the day
  // before gives -1 and no warning.
  const days = Math.ceil((dateOf(dayOf(effectiveTo)).getTime() - Date.now()) / DAY_MS)
  return days >= 0 && days <= NOTICE_DAYS ? `即将到期，剩余 ${days} 天` : ''
}

// ---- claims

const SUBMITTED: StatusTag = { text: '已提交', tone: 'wait' }

const CLAIM_STATUS: StatusTable = {
  20: { text: '审核中', tone: 'wait' },
  30: { text: '已赔付', tone: 'go' },
  90: { text: '已拒绝', tone: 'bad' },
}

export function claimStatus(code: Numeric): StatusTag {
  // A missing code, or one that is not in the table, reads 已提交.
  return CLAIM_STATUS[String(code)] ?? SUBMITTED
}

export function claimRows({ policyNo, claimAmount, claimReason }: InsuranceClaim) {
  return [
    ['保单号', policyNo],
    ['理赔金额', formatMoney(claimAmount)],
    ['原因', claimReason],
  ] as const
}
