/*
 * Turns a stock document into label and value pairs for display, in a fixed order; a row without
 * data stays in the list with an empty value.
 */
import type { StockDoc } from '@/api/stock-docs'
import type { TextByCode } from '@/core/format/options'
import { formatWhDateTime, formatWhQty } from '@/domain/warehouse'

/**
 * Looked up with String(moveType), so 2 and '2' both give 托盘移库.
 */
const MOVE_TYPE: TextByCode = { 1: '库位移库', 2: '托盘移库', 3: '整批移库' }

/** The time when the goods came, left or were moved. Before that, the planned time, except for moves. */
function timeRow(doc: StockDoc): readonly [label: string, time?: string | null] {
  // `||` also skips an empty string, so an exitTime of '' falls through to outTime.
  if (doc.type === 'inbound') return ['到货时间', doc.entryTime || doc.arriveTime || doc.planTime]
  if (doc.type === 'outbound') return ['出库时间', doc.exitTime || doc.outTime || doc.planTime]
  return ['执行时间', doc.moveTime]
}

export function progressRows(doc: StockDoc) {
  const [timeLabel, time] = timeRow(doc)
  return [
    ['仓库', doc.whName || '—'],
    ['货主', doc.traderName || doc.ownerName || '—'],
    ['移库类型', doc.type === 'move' ? MOVE_TYPE[String(doc.moveType)] : ''],
    ['数量', Number(doc.totalQuantity) ? formatWhQty(doc.totalQuantity) : ''],
    [timeLabel, time && formatWhDateTime(time)],
    ['备注', doc.remark],
  ] as const
}
