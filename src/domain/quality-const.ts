import { type Numeric, isEmptyValue, trimNumberText } from '@/core/format/numbers'
import type { Option, TextByCode } from '@/core/format/options'
import { trimSeconds } from '@/core/format/text'
import type { PageUrl } from '@/routes'
import type { Tone } from './warehouse-const'

type Code = string | number | null | undefined

export function labelByCode(table: TextByCode, code: Code, fallback = '-'): string {
  return isEmptyValue(code) ? fallback : (table[code!] ?? String(code))
}

// ---- trucks at the gate

export const MERCHANT_TYPE_LABELS: TextByCode = { 1: '入驻商户', 2: '临时商户', 3: '散客' }

/** A missing or unknown type counts as 1: a merchant who is registered at the market. */
export function merchantTypeLabel(type: Code): string {
  return MERCHANT_TYPE_LABELS[type ?? ''] ?? MERCHANT_TYPE_LABELS[1]!
}

export const QTY_UNIT_LABELS: TextByCode = { 1: '件', 2: '斤', 3: '公斤', 4: '吨' }

export const BOOKING_STATUS: TextByCode = { 10: '待审核', 15: '预约成功', 20: '已入场', 30: '已取消', 31: '已爽约' }

export const BOOKING_DIRECTION: TextByCode = { 1: '入场', 2: '出场' }

/** Whether the truck leaves the market. Without a direction, it enters. */
export function isExit(direction: Code): boolean {
  return String(direction) === '2'
}

export function directionText(direction: Code): string {
  return BOOKING_DIRECTION[isExit(direction) ? 2 : 1]!
}

export function bookingStatusText(status: Code, direction?: Code): string {
  const label = directionText(direction)
  const texts: TextByCode = { ...BOOKING_STATUS, 15: `已通过 · 待${label}`, 20: `已${label}` }
  return texts[status ?? ''] ?? '—'
}

export function bookingStatusTone(status: Code): Tone {
  return [20, 30, 31].includes(Number(status)) ? '' : 'go'
}

export function bookingQtyLabels(direction: Code) {
  return isExit(direction)
    ? { label: '预计出货量', short: '预计出货', placeholder: '请输入出货量' }
    : { label: '预计到货量', short: '预计到货', placeholder: '请输入到货量' }
}

/** In the order in which they are shown. */
export const CERTIFICATE_TYPES = [
  { value: '2', label: '质量承诺书' },
  { value: '1', label: '合格证' },
  { value: '3', label: '进货凭证' },
  { value: '4', label: '检验证明' },
] as const satisfies readonly Option<string>[]

// ---- batches of goods from these trucks

export const BATCH_STATUS: TextByCode = {
  10: '已入场待检',
  20: '检测中',
  30: '合格在售',
  35: '部分锁定',
  40: '部分售出',
  50: '已售完/已出场',
  60: '不合格锁定',
  75: '召回中',
  90: '已归档',
  95: '已作废',
}

export function batchStatusTone(status: Code): Tone {
  if ([60, 75, 95].includes(Number(status))) return 'bad'
  return [30, 40, 50].includes(Number(status)) ? 'go' : ''
}

export const BATCH_ITEM_STATUS: TextByCode = {
  10: '待检',
  20: '检测中',
  30: '合格在售',
  40: '已售出',
  60: '已锁定（不合格）',
  70: '处置中',
  80: '已解禁',
  81: '已销毁',
  82: '已退回',
}

// ---- tests of the goods

export const TEST_STATUS: TextByCode = {
  10: '待检测',
  15: '检测中',
  20: '已检测',
  30: '已复检',
  90: '已作废',
  95: '已撤单',
}

const TEST_TONES: Readonly<Record<string, Tone>> = { 10: 'wait', 15: 'note', 20: 'go', 30: 'go' }

export function testStatusTone(status: Code): Tone {
  return TEST_TONES[String(status)] ?? ''
}

export const TEST_RESULT: TextByCode = { 1: '合格', 2: '不合格', 3: '待复检', 4: '待判定' }

export const JUDGE_BASIS: TextByCode = { 1: '快检筛查阈值（抑制率口径）', 2: '法定限量', 3: '人工判定' }

/** Whether the test measures an inhibition rate, in percent. All others measure a value with a unit. */
export function isRateTest(judgeBasisType: Code): boolean {
  return String(judgeBasisType) === '1'
}

export function testResultLabel(result: Code, judgeBasisType?: Code): string {
  const isScreened = isRateTest(judgeBasisType) && ['1', '2'].includes(String(result))
  return `${isScreened ? '快检筛查' : ''}${labelByCode(TEST_RESULT, result)}`
}

interface Test {
  testStatus?: Code
  testResult?: Code
  resultLabel?: string | null
  sampleResultLabel?: string | null
  issued?: number | null
  judgeBasisType?: Code
  testItemName?: string | null
}

export function testItemLabel({ judgeBasisType, testItemName }: Test, fallback = ''): string {
  return isRateTest(judgeBasisType) ? '抑制率' : testItemName || fallback
}

const AWAITED = '待出结果'

/**
 * Merchants see no result until its report has been issued, unless the test was cancelled. Quality staff (`isManager`)
 * see it before.
 */
export function visibleResultLabel(test: Test, isManager = false): string {
  const { testStatus, testResult, resultLabel, sampleResultLabel, issued } = test
  switch (Number(testStatus)) {
    case 10:
    case 15:
      return AWAITED
    case 90:
    case 95:
      return (testResult && resultLabel) || '—'
    default:
      return isManager || issued !== 0 ? sampleResultLabel || resultLabel || '—' : AWAITED
  }
}

export function visibleResultTone(test: Test, isManager = false): Tone {
  const label = visibleResultLabel(test, isManager)
  if (label.includes('不合格')) return 'bad'
  return label.includes('合格') ? 'go' : 'wait'
}

/** 50%, or 0.05 mg/kg */
export function limitValueText(value: Numeric, unit: string | null | undefined): string {
  return `${trimNumberText(value)}${unit && unit !== '%' ? ` ${unit}` : (unit ?? '')}`
}

// ---- samples of a test

interface Sample {
  inhibitionRate?: Code
  measuredValue?: Code
  measuredUnit?: string | null
  detectResult?: Code
  judgeBasisType?: Code
  sampleStatus?: Code
}

/** 6.2 %, or 0.05 mg/kg */
export function measuredValueText({ inhibitionRate, measuredValue, measuredUnit }: Sample): string {
  if (!isEmptyValue(inhibitionRate)) return `${inhibitionRate} %`
  return isEmptyValue(measuredValue)
    ? '未录值'
    : [measuredValue, measuredUnit].filter((part) => part !== '' && part != null).join(' ')
}

export function hasDetectResult({ detectResult }: Sample): boolean {
  return !['', '-', '—'].includes(String(detectResult ?? ''))
}

export function isSampleNotReceived({ sampleStatus }: Sample): boolean {
  return String(sampleStatus) === '95'
}

// ---- times

export function formatQcDateTime(time: string | null | undefined): string {
  return trimSeconds(time) || '-'
}

/** "12-31 04:30", or "2026-12-31" for a day without a time. */
export function formatQcShortDateTime(time: string | null | undefined): string {
  const text = formatQcDateTime(time)
  return text.length < 16 ? text : text.slice(5)
}

// ---- the home page of merchants, and of quality staff

export const QUALITY_HOME_PATH = {
  merchant: '/pages-quality/home/index',
  manage: '/pages-quality/manage/index',
} as const satisfies Record<string, PageUrl>

/** "manage" for quality staff. For other users, `capabilities` may not be a list at all. */
export function qualityHomeMode(capabilities: unknown): keyof typeof QUALITY_HOME_PATH {
  return Array.isArray(capabilities) && capabilities.includes('test') ? 'manage' : 'merchant'
}
