/*
 * Checks the texts and bar lengths for credit usage and loan classes, and the lines that describe
 * a risk event.
 */
import { expect, it } from 'vitest'
import { creditUsages, eventLines, loanClasses } from './risk-texts'

// 89.9 and 90 lie on both sides of the threshold. At 120 the bar stops at 100, but the text still
// shows the true rate.
it.each([
  { usageRate: 89.9, rate: '89.9%', length: 89.9, isPressing: false },
  { usageRate: '90', rate: '90.0%', length: 90, isPressing: true },
  { usageRate: 120, rate: '120.0%', length: 100, isPressing: true },
  { usageRate: null, rate: '0.0%', length: 0, isPressing: false },
])('highlights a credit line with a usage of $rate: $isPressing', ({ usageRate, ...usage }) => {
  expect(creditUsages([{ creditNo: 'SX1', usageRate }])[0]).toMatchObject(usage)
})

it('compares the classes of loans, and shows an unknown one as —', () => {
  // The largest amount fills the bar, so 500 beside 2000 gives 25. A class without count or amount
  // shows zeros.
  const classes = loanClasses([
    { level: 1, cnt: 3, amount: 2000 },
    { level: '5', cnt: '1', amount: '500' },
    { level: 6 },
  ])
  expect(classes.map(({ name, text, length }) => [name, text, length])).toEqual([
    ['正常', '3 笔 · 2,000.00', 100],
    ['损失', '1 笔 · 500.00', 25],
    ['—', '0 笔 · 0.00', 0],
  ])
})

// An empty detail must leave no blank line, and an unknown type gets a general text.
it.each([
  { eventType: 'CREDIT_UTILIZATION', detail: '已用 95%', lines: ['明珂鲜果 · 授信使用率过高', '已用 95%'] },
  { eventType: 'FLOOD', detail: '', lines: ['明珂鲜果 · 风险事件'] },
])('describes an event of the type $eventType', ({ eventType, detail, lines }) => {
  const event = { eventNo: 'FX1', merchant: '明珂鲜果', eventType, detail, occurredTime: '2026-12-17 02:00:10' }
  expect(eventLines(event)).toEqual([...lines, '2026-12-17 02:00'])
})
