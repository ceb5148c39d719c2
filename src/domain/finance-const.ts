import { type Numeric, formatAmountGrouped, toNumberOrNull } from '@/core/format/numbers'
import type { Option, TextByCode } from '@/core/format/options'
import { roundMoney } from './money'
import { type Tone, WAREHOUSE_WARRANT_STATUS } from './warehouse-const'

// ---- texts for codes. Statuses also have a colour (`tone`).

export interface StatusTag {
  text: string
  tone: Tone
}

export type StatusTable = Readonly<Record<string, StatusTag>>

function statusTable(texts: TextByCode, tones: Readonly<Record<string, Tone>>): StatusTable {
  return Object.fromEntries(Object.entries(texts).map(([code, text]) => [code, { text, tone: tones[code] ?? '' }]))
}

/** "—" for a missing code, and for one that is not in the table. */
export function toneStatus(statuses: StatusTable, code: Numeric): StatusTag {
  return statuses[String(code)] ?? { text: '—', tone: '' }
}

export const WarrantStatus = statusTable(WAREHOUSE_WARRANT_STATUS, {
  20: 'wait',
  30: 'go',
  40: 'wait',
  50: 'bad',
  60: 'go',
  95: 'bad',
})

/** "生效在库 → 已质押"; '' if both are the same, or one is missing. */
export function warrantChangeText(from: Numeric, to: Numeric): string {
  if (!from || !to || String(from) === String(to)) return ''
  return `${toneStatus(WarrantStatus, from).text} → ${toneStatus(WarrantStatus, to).text}`
}

export const PledgeStatus = statusTable(
  {
    10: '待评估',
    20: '待审批',
    30: '已批准',
    40: '已登记',
    50: '已放款',
    60: '还款中',
    70: '已结清',
    80: '已解押',
    90: '逾期',
    99: '已作废',
  },
  { 10: 'wait', 20: 'wait', 30: 'go', 40: 'go', 50: 'go', 60: 'go', 90: 'bad' },
)

/** The status of an instalment. */
export const RepayPlanStatus = statusTable(
  { 10: '待还', 20: '部分已还', 25: '到账确认中', 30: '已还清', 40: '已逾期', 50: '已减免' },
  { 10: 'wait', 20: 'wait', 25: 'wait', 30: 'go', 40: 'bad' },
)

export const ReleaseStatus = statusTable(
  { 10: '已申请', 20: '银行确认中', 30: '已解押', 40: '已拒绝' },
  { 10: 'wait', 20: 'wait', 30: 'go', 40: 'bad' },
)

export const TransferListingStatus = statusTable(
  { 10: '待挂牌', 20: '已挂牌', 30: '已锁定', 40: '已成交', 50: '货权转移中', 60: '已完成', 90: '已撤单' },
  { 20: 'wait', 30: 'wait', 40: 'go', 50: 'wait', 60: 'go' },
)

export const EndorseSignStatus = statusTable({ 0: '待签', 1: '已签', 2: '已拒绝' }, { 0: 'wait', 1: 'go', 2: 'bad' })

export const RiskEventLevel = statusTable({ 1: '提示', 2: '重要', 3: '严重' }, { 2: 'wait', 3: 'bad' })

const RISK_EVENT_TYPES: TextByCode = {
  OVERDUE: '逾期未还',
  REPAY: '还款异常',
  CREDIT: '授信异常',
  PLEDGE: '质押风险',
  QUALITY: '质量风险',
  DISPOSAL: '处置超时',
  OTHER: '其他风险',
  LOAN_OVERDUE: '贷款逾期',
  CREDIT_EXPIRING: '授信到期',
  CREDIT_UTILIZATION: '授信使用率过高',
  PLEDGE_LOW_COVERAGE: '质押覆盖率不足',
}

/**
 * The label of a risk event. `otherwise` is for events without a known code, such as those that users report in their
 * own words.
 */
export function riskEventTypeLabel(code: string | null | undefined, otherwise?: string | null): string {
  return RISK_EVENT_TYPES[code ?? ''] ?? (otherwise || '风险事件')
}

// ---- tabs

export const FLOW_EVENT_TABS = [
  { value: '', label: '全部事件' },
  { value: 'STATUS', label: '状态变更' },
  { value: 'TRANSFER', label: '货权转让' },
  { value: 'ENDORSE', label: '仓单背书' },
  { value: 'SPLIT', label: '拆分合并' },
  { value: 'REPAY', label: '还款结清' },
] as const satisfies readonly Option[]

export const WARRANT_LIST_TABS = [
  { value: 'all', label: '全部' },
  { value: '30', label: '在库' },
  { value: '40', label: '已质押' },
  { value: '60', label: '已解押' },
] as const satisfies readonly Option[]

// ---- numbers: missing amounts and quantities read 0

/** 1234.5 reads 1,234.50 */
export function formatMoney(amount: Numeric): string {
  return formatAmountGrouped(roundMoney(amount))
}

/** Amounts from 10,000 on are in 万: 12345 reads 1.2 万 */
export function formatCompactMoney(amount: Numeric): string {
  const number = toNumberOrNull(amount) ?? 0
  return number < 10_000 ? formatMoney(number) : `${(number / 10_000).toFixed(1)} 万`
}

/** 1234.50 reads 1,234.5 */
export function formatQuantity(quantity: Numeric): string {
  return (toNumberOrNull(quantity) || 0).toLocaleString('zh-CN', { maximumFractionDigits: 4 })
}

/** For fractions: 0.7 reads 70.00% */
export function formatRatio(ratio: Numeric): string {
  const number = toNumberOrNull(ratio)
  return number === null ? '—' : formatRate(roundMoney(number * 100))
}

/** 4.8 reads 4.80% */
export function formatRate(percent: Numeric): string {
  const number = toNumberOrNull(percent)
  return number === null ? '—' : `${number.toFixed(2)}%`
}
