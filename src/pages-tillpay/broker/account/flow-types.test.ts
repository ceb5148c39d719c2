/*
 * Checks that a label sent with the payment beats the one in the table, while the tone depends on
 * `flowType` alone.
 */
import { expect, it } from 'vitest'
import { flowTypeOf } from './flow-types'

it.each([
  [{ flowType: 2 }, '出账', 'bad'],
  [{ flowType: 4, flowTypeLabel: '企业拨款' }, '企业拨款', 'wait'],
  [{ flowType: 9, flowTypeLabel: '' }, '其他', ''],
  [{}, '其他', ''],
])('finds label and colour for %o', (flow, label, tone) => {
  expect(flowTypeOf({ flowNo: 1, ...flow })).toEqual({ label, tone })
})
