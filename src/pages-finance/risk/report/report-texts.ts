/*
 * Provides the choices for reporting a risk event, and turns a report into a status tag and
 * labelled rows.
 */
import type { RiskEventReport } from '@/api/finance-support'
import type { Numeric } from '@/core/format/numbers'
import { RiskEventLevel, riskEventTypeLabel, type StatusTag } from '@/domain/finance-const'
import { formatWhDate } from '@/domain/warehouse'

export const EVENT_TYPES = ['经营异常', '回款异常', '库存异常', '押品异常', '其他风险'].map((type) => ({
  value: type,
  label: type,
}))

/**
 * The value is the key of the level as a string, and the label shows both, such as "3 严重".
 */
export const EVENT_LEVELS = Object.entries(RiskEventLevel).map(([value, { text }]) => ({
  value,
  label: `${value} ${text}`,
}))

export function reportStatus(code: Numeric): StatusTag {
  if (String(code) === '20') return { text: '处理中', tone: 'wait' }
  return String(code) === '30' ? { text: '已关闭', tone: '' } : { text: '待处理', tone: 'wait' }
}

export function reportRows({ title, eventType, eventLevel, occurredTime }: RiskEventReport) {
  // A missing or unknown level, such as 7, reads as level 2, 重要. An unknown type is shown as it
  // came, since it is also passed as the second argument below.
  const level = RiskEventLevel[String(eventLevel)] ?? RiskEventLevel[2]!
  return [
    ['标题', title],
    ['类型 / 等级', `${riskEventTypeLabel(eventType, eventType)} · ${level.text}`],
    ['发生时间', formatWhDate(occurredTime)],
  ] as const
}
