/*
 * Checks the labels of a risk report, above all for codes that are unknown or missing.
 */
import { expect, it } from 'vitest'
import { reportRows, reportStatus } from './report-texts'

it.each([
  ['OVERDUE', '3', '逾期未还 · 严重'],
  ['经营异常', 1, '经营异常 · 提示'],
  ['overdue', 7, 'overdue · 重要'],
  [null, null, '风险事件 · 重要'],
])('shows the type %s and the level %s as %s', (eventType, eventLevel, text) => {
  // Index 1 is the row with type and level, so the order of the rows matters here.
  expect(reportRows({ eventId: 1, eventType, eventLevel })[1]).toEqual(['类型 / 等级', text])
})

it.each([
  [20, '处理中'],
  ['30', '已关闭'],
  [null, '待处理'],
])('shows the status %s as %s', (code, text) => {
  expect(reportStatus(code).text).toBe(text)
})
