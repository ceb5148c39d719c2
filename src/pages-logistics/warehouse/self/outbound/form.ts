/*
 * Holds the state, the rules and the request items of the form for outgoing goods. A form starts
 * with newOutbound and gets lines of existing stock; OUTBOUND_RULES must pass before outboundItems
 * builds the items, which does no checks of its own.
 */
import type { NewStockDocItem } from '@/api/stock-docs'
import type { Place } from '@/components/warehouse/places'
import type { StockLine } from '@/components/warehouse/stock-lines'
import { lineRule, type LineError } from '@/core/form/line-errors'
import type { ValidationRules } from '@/core/form/validators'
import { dayText } from '@/core/format/days'

export type OutboundForm = ReturnType<typeof newOutbound>

export function newOutbound() {
  return {
    date: dayText(),
    place: null as Place | null,
    /** Province and city. */
    receiveAddr: '',
    lines: [] as StockLine[],
    remark: '',
  }
}

export function lineError({ cargoName, qty, avail }: StockLine): LineError<StockLine> | undefined {
  // Written as a negated `>` so that text which is not a number is refused too: NaN > 0 is false.
  if (!(Number(qty) > 0)) return ['qty', `「${cargoName}」的出库数量需大于 0`]
  if (Number(qty) > avail) return ['qty', `「${cargoName}」最多可出 ${avail}`]
}

export const OUTBOUND_RULES: ValidationRules<OutboundForm> = {
  place: [{ test: Boolean, msg: '请选择出库位置' }],
  receiveAddr: [{ test: Boolean, msg: '请选择销地' }],
  lines: [{ test: (lines) => lines.length, msg: '请先添加出库货物' }, lineRule(lineError)],
}

export function outboundItems({ lines }: OutboundForm): NewStockDocItem<'outbound'>[] {
  return lines.map(({ stockId, cargoName, specText, batchNo, unitName, locationId, qty }) => {
    const quantity = Number(qty)
    const goods = { stockId, cargoName, specText: specText || null, batchNo, unitName, locationId }
    // Quantities are in the unit of the stock, so nothing is converted: 12.5 is sent as both
    // quantity and baseQuantity.
    return { ...goods, quantity, ratio: 1, baseQuantity: quantity }
  })
}
