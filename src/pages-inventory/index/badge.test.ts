/*
 * Checks the order of the badge rules: 盘点回冲 contains both 盘 and 回 and must get the tone for 回.
 * Without a text, the sign is 记 and the direction decides the tone.
 */
import { expect, it } from 'vitest'
import { movementBadge } from './badge'

it.each([
  { bizTypeText: '进货', direction: 'in', sign: '进', tone: 'go' },
  { bizTypeText: '销售', direction: 'out', sign: '销', tone: 'hot' },
  { bizTypeText: '盘亏', direction: 'out', sign: '盘', tone: '' },
  { bizTypeText: '盘点回冲', direction: 'in', sign: '盘', tone: 'note' },
  { bizTypeText: '', direction: 'in', sign: '记', tone: 'go' },
  { bizTypeText: null, direction: null, sign: '记', tone: 'hot' },
])('marks $bizTypeText $direction with $sign', ({ sign, tone, ...entry }) => {
  expect(movementBadge({ id: 1, ...entry })).toEqual({ sign, tone })
})
