/*
 * Checks the rules of the outbound form and the items it sends. The valid form takes out the whole
 * batch, 12.5 of 12.5, so the upper limit itself is allowed.
 */
import { expect, it } from 'vitest'
import { stockLineOf } from '@/components/warehouse/stock-lines'
import { validate } from '@/core/form/validators'
import { newOutbound, OUTBOUND_RULES, type OutboundForm, outboundItems } from './form'

const BATCH = { stockId: 1, cargoName: '皇冠梨', batchNo: 'KC1', locationId: 6103, availQuantity: 12.5 }
const LINE = { ...stockLineOf(BATCH), qty: '12.5' }
const FORM: OutboundForm = {
  ...newOutbound(),
  place: { locationId: 6101, whId: 1, label: '1号冷藏库 · A01仓' },
  receiveAddr: '北京市北京市',
  lines: [LINE],
}

// Cases with two errors show the order of the checks: place, destination, then lines.
it.each<[string, Partial<OutboundForm>]>([
  ['', {}],
  ['请选择出库位置', { place: null, receiveAddr: '' }],
  ['请选择销地', { receiveAddr: '', lines: [] }],
  ['请先添加出库货物', { lines: [] }],
  ['「皇冠梨」的出库数量需大于 0', { lines: [LINE, { ...LINE, qty: '' }] }],
  ['「皇冠梨」最多可出 12.5', { lines: [{ ...LINE, qty: '13' }] }],
])('checks the form: "%s"', (message, change) => {
  expect(validate({ ...FORM, ...change }, OUTBOUND_RULES).message).toBe(message)
})

it('sends quantities in the unit of the stock', () => {
  // The location is that of the batch, 6103, and not the place chosen in the form, 6101.
  expect(outboundItems(FORM)).toEqual([
    {
      stockId: 1,
      cargoName: '皇冠梨',
      specText: null,
      batchNo: 'KC1',
      unitName: '斤',
      quantity: 12.5,
      ratio: 1,
      baseQuantity: 12.5,
      locationId: 6103,
    },
  ])
})
