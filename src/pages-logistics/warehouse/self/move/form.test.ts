/*
 * Checks the move form without a page: its rules, the text for what arrives, the change of source
 * and the request body. The lines come from moveLineOf, as in the form itself, with 12.5 available
 * and 10 to be moved.
 */
import { expect, it } from 'vitest'
import type { Place } from '@/components/warehouse/places'
import { validate } from '@/core/form/validators'
import {
  patchForSource,
  isWithinWarehouse,
  MOVE_RULES,
  type MoveForm,
  moveItems,
  moveLineOf,
  moveLineTargetText,
} from './form'

const ROOM: Place = { locationId: 6101, whId: 1, label: '1号冷藏库 · A01仓' }
const SLOT: Place = { ...ROOM, locationId: 6105 }
const BATCH = { stockId: 1, cargoName: '洛川红富士', locationId: 6102, availQuantity: '12.5' }
const LINE = { ...moveLineOf(BATCH), qty: '10' }
const FORM: MoveForm = { from: ROOM, to: SLOT, lines: [LINE], remark: '' }

// Cases with two errors fix the order of the checks: in the line with 13 and 13, the available
// quantity is reported before the loss.
it.each<[string, Partial<MoveForm>]>([
  ['', {}],
  ['请选择源仓库', { from: null, to: null }],
  ['请选择目标位置', { to: null, lines: [] }],
  ['请先添加要移动的货物', { lines: [] }],
  ['「洛川红富士」的移动数量需大于 0', { lines: [LINE, { ...LINE, qty: '' }] }],
  ['「洛川红富士」最多可移动 12.5', { lines: [{ ...LINE, qty: '13', loss: '13' }] }],
  ['损耗数量不能为负数', { lines: [{ ...LINE, loss: '-1' }] }],
  ['「洛川红富士」的损耗必须小于移动数量', { lines: [{ ...LINE, loss: '10' }] }],
])('checks the form: "%s"', (message, change) => {
  expect(validate({ ...FORM, ...change }, MOVE_RULES).message).toBe(message)
})

// A loss equal to the quantity still shows 0 斤 here, although the rules above refuse it; only a
// larger loss gives the error text.
it.each([
  ['10', '0.1', '9.9 斤'],
  ['10', '10', '0 斤'],
  ['10', '11', '损耗不能大于移动量'],
  ['', '', '0 斤'],
])('shows what arrives of %s with a loss of %s: %s', (qty, loss, text) => {
  expect(moveLineTargetText({ ...LINE, qty, loss })).toBe(text)
})

it('keeps the target, unless it is the new source', () => {
  expect(patchForSource(ROOM, FORM)).toEqual({ from: ROOM, to: SLOT, lines: [] })
  // The id is text here and a number in the form, and must still count as the same place.
  expect(patchForSource({ ...SLOT, locationId: '6105' }, FORM).to).toBeNull()
})

it('treats a place without a warehouse as being in the same one', () => {
  expect(isWithinWarehouse(ROOM, { whId: '1' })).toBe(true)
  expect(isWithinWarehouse(ROOM, { whId: '' })).toBe(true)
  expect(isWithinWarehouse(ROOM, { whId: 2 })).toBe(false)
})

it('sends an empty loss as 0', () => {
  expect(moveItems(FORM)).toEqual([{ stockId: 1, toLocationId: 6105, moveQuantity: 10, lossQuantity: 0 }])
})
