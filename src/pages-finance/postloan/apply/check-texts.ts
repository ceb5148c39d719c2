/*
 * Holds the choices of the self-check form, and turns a submitted check into a status tag and
 * labelled rows.
 */
import type { PostloanCheck } from '@/api/finance-support'
import type { Numeric } from '@/core/format/numbers'
import type { StatusTag } from '@/domain/finance-const'

/**
 * The text serves as both value and label, so rewording an option also changes the value that is
 * chosen. The type parameter keeps each field name as a literal type.
 */
const choice = <Field extends string>(field: Field, label: string, texts: readonly string[]) => ({
  field,
  label,
  options: texts.map((text) => ({ value: text, label: text })),
})

export const CHOICES = [
  choice('checkType', '检查类型', ['经营检查', '库存检查', '回款检查', '押品检查']),
  choice('checkMethod', '检查方式', ['App 自查', '电话访谈', '现场核查']),
  choice('checkResult', '检查结果', ['正常', '关注', '异常']),
  choice('riskLevel', '风险等级', ['低', '中', '高']),
]

export function checkStatus(code: Numeric): StatusTag {
  if (String(code) === '20') return { text: '已确认', tone: 'go' }
  // Codes other than 20 and 30, null included, read 待处理.
  return String(code) === '30' ? { text: '已关闭', tone: '' } : { text: '待处理', tone: 'wait' }
}

export function checkRows({ checkDate, checkResult, riskLevel, content }: PostloanCheck) {
  return [
    ['检查日期', checkDate],
    ['结果', `${checkResult || '—'} · ${riskLevel || '—'}`],
    ['内容', content],
  ] as const
}
