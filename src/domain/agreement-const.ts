/*
 * Lists the options of long-term agreements and turns a stored code into a label or, for a status,
 * a tone. Both lookups go through `optionOf`, which compares numbers and takes the first match, so
 * values must be unique within a list. Codes without an entry fall back instead of throwing. A
 * code has a meaning only within its own list: 1 is 待签 as a status, but 已同意 for a term.
 */
import { isEmptyValue } from '@/core/format/numbers'
import type { Option } from '@/core/format/options'

// Labels for the codes in `api/agreements.ts`.

export const AGREEMENT_STATUS_OPTIONS = [
  { value: 0, label: '协商中', tone: 'go' },
  { value: 1, label: '待签', tone: 'wait' },
  { value: 2, label: '生效中', tone: 'ok' },
  { value: 3, label: '已到期', tone: 'done' },
  { value: 4, label: '已终止', tone: 'done' },
  { value: 5, label: '已完成', tone: 'done' },
  { value: 6, label: '已取消', tone: 'done' },
] as const satisfies readonly (Option & { tone: string })[]

/** How the price of a long-term agreement is set. */
export const AGREEMENT_MODE_OPTIONS = [
  { value: 1, label: '固定执行价', hint: '整个合约期都用同一个价' },
  { value: 2, label: '随行就市', hint: '按市场价带出参考，每期双方再确认' },
  { value: 3, label: '分期议价', hint: '每期单独谈价' },
] as const satisfies readonly (Option & { hint: string })[]

/** How often goods are delivered. Purchase demands have other codes for the same periods: there, 3 is a month. */
export const AGREEMENT_PLAN_PERIOD_OPTIONS = [
  { value: 0, label: '不分期' },
  { value: 1, label: '每日' },
  { value: 2, label: '每周' },
  { value: 3, label: '每半月' },
  { value: 4, label: '每月' },
  { value: 5, label: '每季' },
] as const satisfies readonly Option[]

/**
 * These codes differ from those of the delivery periods: a month is 3 here and 4 there.
 */
export const AGREEMENT_SETTLE_PERIOD_OPTIONS = [
  { value: 1, label: '每单结' },
  { value: 2, label: '每周结' },
  { value: 3, label: '每月结' },
  { value: 4, label: '按季结' },
] as const satisfies readonly Option[]

export const AGREEMENT_PAY_TIMING_OPTIONS = [
  { value: 1, label: '先付款后发货' },
  { value: 2, label: '卖方确认后付款' },
  { value: 3, label: '货到付款' },
] as const satisfies readonly Option[]

export const AGREEMENT_DELIVERY_TYPE_OPTIONS = [
  { value: 1, label: '自提' },
  { value: 2, label: '配送' },
  { value: 3, label: '代运/物流' },
] as const satisfies readonly Option[]

export const AGREEMENT_TERM_STATUS_OPTIONS = [
  { value: 0, label: '待确认' },
  { value: 1, label: '已同意' },
  { value: 2, label: '已驳回' },
  { value: 3, label: '已定稿' },
] as const satisfies readonly Option[]

/**
 * 已完成 is 2 here, but 5 among the agreement statuses, so the two lists can't stand in for each
 * other.
 */
export const AGREEMENT_PLAN_STATUS_OPTIONS = [
  { value: 0, label: '未开始' },
  { value: 1, label: '执行中' },
  { value: 2, label: '已完成' },
  { value: 3, label: '部分完成' },
  { value: 4, label: '已逾期' },
  { value: 5, label: '已跳过' },
] as const satisfies readonly Option[]

export const AGREEMENT_INITIATOR_OPTIONS = [
  { value: 1, label: '供货方发起' },
  { value: 2, label: '采购方发起' },
] as const satisfies readonly Option[]

type Code = number | string | null | undefined

/** Finds the option for a code. The code may come as text. */
function optionOf<O extends Option>(options: readonly O[], value: Code): O | undefined {
  // `Number('')` and `Number(null)` are 0, which is a real code in several lists, so empty values
  // must be ruled out first. '2' becomes 2 and matches; text that is no number becomes NaN, which
  // equals no value.
  return isEmptyValue(value) ? undefined : options.find((option) => option.value === Number(value))
}

/**
 * `fallback` serves both an empty code and one that the list doesn't have.
 */
export function optionLabel(options: readonly Option[], value: Code, fallback = '—'): string {
  return optionOf(options, value)?.label ?? fallback
}

/**
 * The options keep their literal tones, so a new tone there has to be added to this return type as
 * well.
 */
export function agreementStatusTone(status: Code): 'go' | 'wait' | 'ok' | 'done' {
  return optionOf(AGREEMENT_STATUS_OPTIONS, status)?.tone ?? 'done'
}
