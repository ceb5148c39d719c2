import type { NewStockDocItem } from '@/api/stock-docs'
import type { Place } from '@/components/warehouse/places'
import { lineRule, type LineError } from '@/core/form/line-errors'
import type { ValidationRules } from '@/core/form/validators'
import { dayText } from '@/core/format/days'
import type { Id } from '@/core/format/id'
import { multiplyRatio } from '@/domain/warehouse'
import { getStored, setStored } from '@/platform/storage'

export type InboundForm = ReturnType<typeof newInbound>
export type InboundLine = ReturnType<typeof newLine>

export function newInbound() {
  return { date: dayText(), place: null as Place | null, lines: [newLine()], remark: '' }
}

export function newLine() {
  return {
    categoryId: null as Id | null,
    cargoName: '',
    /** All levels of the category, such as "蔬菜 / 叶菜类 / 大白菜". */
    cargoCategory: '',
    specText: '',
    /** Whether the user types the spec, because none of the offered ones fits. */
    typesSpec: false,
    /** Province and city. */
    originName: '',
    quantity: '',
    unitName: '斤',
    /** The weight of one unit in 斤. */
    ratio: '1',
    batchNo: '',
  }
}

/** In 斤. */
export function weightOf({ quantity, ratio }: InboundLine): number {
  return multiplyRatio(quantity, ratio)
}

// ---- what the app remembers for the next time

/**
 * The weight of one unit in 斤, as last entered; '' if it never was. A tonne always weighs 2000 斤, whatever was entered.
 */
export function lastRatio(unitName: string): string {
  return { 斤: '1', 吨: '2000' }[unitName] ?? String(getStored(`wh_ratio_${unitName}`))
}

/** Stores the weight of each unit for the next time, up to the first line with an error. */
export function rememberRatios(lines: readonly InboundLine[]): void {
  for (const line of lines) {
    if (lineError(line)) return
    if (line.unitName !== '斤') setStored(`wh_ratio_${line.unitName}`, Number(line.ratio))
  }
}

/** Typed specs that are not among the offered ones. They are stored, to be offered the next time. */
export function newSpecs(lines: readonly InboundLine[], offered: readonly string[]): string[] {
  return lines.map(({ specText }) => specText.trim()).filter((spec) => spec && !offered.includes(spec))
}

// ---- validation and request body

export function lineError({ cargoName, quantity, unitName, ratio }: InboundLine): LineError<InboundLine> | undefined {
  if (!cargoName) return ['cargoName', '请选择品类']
  if (!(Number(quantity) > 0)) return ['quantity', `「${cargoName}」的数量需大于 0`]
  if (!(Number(ratio) > 0)) return ['ratio', `请填写 1${unitName} 折合多少斤`]
}

export const INBOUND_RULES: ValidationRules<InboundForm> = {
  place: [{ test: Boolean, msg: '请选择入库位置' }],
  lines: [lineRule(lineError)],
}

export function inboundItems({ place, lines }: InboundForm): NewStockDocItem<'inbound'>[] {
  return lines.map((line) => ({
    cargoName: line.cargoName,
    cargoCategory: line.cargoCategory || null,
    specText: line.specText.trim() || null,
    originName: line.originName || null,
    batchNo: line.batchNo.trim() || null,
    quantity: Number(line.quantity),
    unitName: line.unitName,
    ratio: Number(line.ratio),
    baseQuantity: weightOf(line),
    locationId: place!.locationId,
  }))
}
