import type { QualityTestQuery } from '@/api/quality'

const ALL = { value: '', label: '全部' }

export const MERCHANT_TABS = [
  ALL,
  { value: 'wait', label: '待检测' },
  { value: 'done', label: '检测中' },
  { value: 'finish', label: '已完成' },
] as const

export const MANAGER_TABS = [
  ALL,
  { value: 'wait', label: '待检测' },
  { value: 'done', label: '已检测' },
  { value: 'failed', label: '不合格' },
  { value: 'closed', label: '已完结' },
] as const

export const TAB_QUERIES: Readonly<Record<string, Partial<QualityTestQuery>>> = {
  wait: { testStatus: '10' },
  done: { testStatusIn: '15,20', issued: false },
  finish: { issued: true },
  failed: { testResult: '2' },
  closed: { testStatusIn: '90,95' },
}
