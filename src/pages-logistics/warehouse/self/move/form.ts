import type { StockBatch } from '@/api/stock'
import type { NewStockDocItem } from '@/api/stock-docs'
import { isSamePlace, type Place } from '@/components/warehouse/places'
import { type StockLine, stockLineOf } from '@/components/warehouse/stock-lines'
import { lineRule, type LineError } from '@/core/form/line-errors'
import type { ValidationRules } from '@/core/form/validators'
import { sumQuantities } from '@/domain/warehouse'

export type MoveForm = ReturnType<typeof newMove>

export interface MoveLine extends StockLine {
  /** The part of the quantity that gets lost on the way. */
  loss: string
}

export function newMove() {
  return {
    /** Always a whole room, never one of its slots. */
    from: null as Place | null,
    to: null as Place | null,
    lines: [] as MoveLine[],
    remark: '',
  }
}

export function moveLineOf(batch: StockBatch): MoveLine {
  return { ...stockLineOf(batch), loss: '' }
}

/** Changes the room that the goods leave. The lines are removed, because their goods are in the former room. */
export function patchForSource(from: Place, { to }: MoveForm): Partial<MoveForm> {
  return { from, to: isSamePlace(from, to) ? null : to, lines: [] }
}

/** Whether both places are in the same warehouse. Also true if the warehouse of one of them is unknown. */
export function isWithinWarehouse(a: Pick<Place, 'whId'> | null, b: Pick<Place, 'whId'> | null): boolean {
  return !a?.whId || !b?.whId || String(a.whId) === String(b.whId)
}

/** The quantity that arrives, or an error message if more gets lost than is moved. */
export function moveLineTargetText({ qty, loss, unitName }: MoveLine): string {
  const arrives = sumQuantities([qty, -Number(loss)])
  return arrives < 0 ? '损耗不能大于移动量' : `${arrives} ${unitName}`
}

export function lineError({ cargoName, qty, avail, loss }: MoveLine): LineError<MoveLine> | undefined {
  if (!(Number(qty) > 0)) return ['qty', `「${cargoName}」的移动数量需大于 0`]
  if (Number(qty) > avail) return ['qty', `「${cargoName}」最多可移动 ${avail}`]
  if (!(Number(loss) >= 0)) return ['loss', '损耗数量不能为负数']
  if (Number(loss) >= Number(qty)) return ['loss', `「${cargoName}」的损耗必须小于移动数量`]
}

export const MOVE_RULES: ValidationRules<MoveForm> = {
  from: [{ test: Boolean, msg: '请选择源仓库' }],
  to: [{ test: Boolean, msg: '请选择目标位置' }],
  lines: [{ test: (lines) => lines.length, msg: '请先添加要移动的货物' }, lineRule(lineError)],
}

export function moveItems({ to, lines }: MoveForm): NewStockDocItem<'move'>[] {
  return lines.map(({ stockId, qty, loss }) => {
    return { stockId, toLocationId: to!.locationId, moveQuantity: Number(qty), lossQuantity: Number(loss) }
  })
}
