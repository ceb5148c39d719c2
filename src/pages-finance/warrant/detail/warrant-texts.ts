/*
 * Turns a warrant from the back end into display text: facts, stock batches, financing records and
 * log entries. Codes go through lookup tables, while money, ratios and dates go through shared
 * formatters. The functions keep no state and can be called in any order. Missing values mostly
 * become "—", or are left out where a text is joined from parts.
 */
import type { FinanceWarrantDetail, WarrantItem, WarrantLog } from '@/api/finance'
import type { Numeric } from '@/core/format/numbers'
import type { TextByCode } from '@/core/format/options'
import {
  formatMoney,
  formatQuantity,
  formatRate,
  formatRatio,
  PledgeStatus,
  type StatusTag,
  type StatusTable,
  toneStatus,
  warrantChangeText,
} from '@/domain/finance-const'
import { formatWhDate, formatWhDateTime } from '@/domain/warehouse'
import { QUALITY_LEVEL } from '@/domain/warehouse-const'

const PARTY_ROLES: TextByCode = {
  OWNER: '货主',
  HOLDER: '持单人',
  CUSTODIAN: '保管人',
  PICKER: '提货人',
  BUYER: '买方',
  WAREHOUSE: '仓储方',
  BANK: '银行',
  GUARANTOR: '担保方',
}

export function partyRoleText(role: string | null | undefined): string {
  // A role that is not in the table shows its code; null, undefined and '' show the dash.
  return PARTY_ROLES[role ?? ''] ?? (role || '—')
}

/**
 * Object keys are strings at run time, so lookups use String(code), and 50 and '50' find the same
 * entry.
 */
const APPLY_STATUS: StatusTable = {
  10: { text: '草稿', tone: 'wait' },
  20: { text: '待评估', tone: 'wait' },
  30: { text: '待审批', tone: 'wait' },
  40: { text: '已批准', tone: 'go' },
  50: { text: '已放款', tone: 'go' },
  60: { text: '还款中', tone: 'go' },
  70: { text: '已结清', tone: '' },
  80: { text: '已拒绝', tone: 'bad' },
  90: { text: '已取消', tone: '' },
  95: { text: '已逾期', tone: 'bad' },
}

export function applyStatus(code: Numeric): StatusTag {
  // Without the fallback, a code outside the table, such as 11, would give undefined, and reading
  // its `text` would throw.
  return APPLY_STATUS[String(code)] ?? { text: '—', tone: 'wait' }
}

export function factRows(warrant: FinanceWarrantDetail) {
  const { unitName, qualityLevel } = warrant
  // `as const` types each row as a pair; otherwise it would be a string array of unknown length.
  // Without a unit, a price of 3.1 reads "3.10 元/单位".
  return [
    ['货主', warrant.ownerName || '—'],
    ['品类', warrant.cargoCategory || '—'],
    ['规格', warrant.specText || '—'],
    ['产地', warrant.originName || '—'],
    ['批次', warrant.batchNo || '—'],
    ['仓库', warrant.warehouseName || '—'],
    ['库位', warrant.locationNo || '—'],
    ['生产日期', formatWhDate(warrant.produceDate)],
    ['到期日期', formatWhDate(warrant.expireDate)],
    ['质量等级', QUALITY_LEVEL[String(qualityLevel)] ?? '—'],
    ['申报价值', formatMoney(warrant.declaredValue)],
    ['评估单价', `${formatMoney(warrant.valuationPrice)} 元/${unitName || '单位'}`],
    ['质押率', formatRatio(warrant.pledgeRatio)],
    ['保险单号', warrant.insuranceNo || '—'],
    ['生成时间', formatWhDateTime(warrant.createTime)],
  ] as const
}

/** The quantity of one batch, and how much of it is frozen. */
export function stockRow({ batchNo, quantity, unitName, freezeQty }: WarrantItem, index: number) {
  const text = `${formatQuantity(quantity)} ${unitName ?? ''}`
  // Number(undefined) is NaN, and NaN > 0 is false, so a missing quantity adds nothing, just like
  // 0. With '20.5' the text becomes "400 斤 · 冻结 20.5".
  const frozen = Number(freezeQty) > 0 ? ` · 冻结 ${formatQuantity(freezeQty)}` : ''
  return [batchNo || `批次${index + 1}`, text + frozen] as const
}

/** The pledges of the warrant, then the applications for loans on it. */
export function financingRecords({ pledges, applies }: FinanceWarrantDetail) {
  // Either list may be null. Both kinds get the same shape of number, status and lines, but their
  // status codes come from different tables and must not be mixed up.
  return [
    ...(pledges ?? []).map((pledge) => ({
      no: pledge.pledgeNo,
      status: toneStatus(PledgeStatus, pledge.status),
      lines: [
        `${pledge.institutionName || '—'} · ${pledge.productName || '—'}`,
        `质押金额 ${formatMoney(pledge.pledgeAmount)} · 质押率 ${formatRatio(pledge.pledgeRatio)}`,
      ],
    })),
    ...(applies ?? []).map(({ applyNo, status, amount, termMonths, annualRate }) => ({
      no: applyNo,
      status: applyStatus(status),
      lines: [`放款金额 ${formatMoney(amount)} · ${termMonths || 0} 期 · 年化 ${formatRate(annualRate)}`],
    })),
  ]
}

/** How the status has changed, and who has changed it. */
export function logText({ fromStatus, toStatus, operatorName }: WarrantLog): string {
  // Empty parts are dropped before joining, so no separator is left dangling; with neither a
  // change nor an operator the result is ''.
  return [warrantChangeText(fromStatus, toStatus), operatorName].filter(Boolean).join(' · ')
}
