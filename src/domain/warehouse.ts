import { dayOf } from '@/core/format/days'
import { groupBy } from '@/core/format/group-by'
import { type Numeric, isEmptyValue, toNumberOrNull } from '@/core/format/numbers'
import { trimSeconds } from '@/core/format/text'
import { QUALITY_LEVEL } from './warehouse-const'

// ---- quantities and units. Quantities are rounded to three decimals, so that 10.3 - 10.1 is 0.2.

export function roundQuantity(quantity: number): number {
  return Math.round(Number((quantity * 1000).toFixed(3))) / 1000 || 0
}

/** Values that are not numbers count as 0. */
export function sumQuantities(quantities: readonly Numeric[]): number {
  return roundQuantity(quantities.reduce<number>((sum, quantity) => sum + (toNumberOrNull(quantity) ?? 0), 0))
}

export function multiplyRatio(quantity: Numeric, ratio: Numeric): number {
  return roundQuantity((toNumberOrNull(quantity) ?? 0) * (toNumberOrNull(ratio) ?? 0))
}

export function formatWhQty(quantity: Numeric): string {
  if (isEmptyValue(quantity)) return '—'
  const number = toNumberOrNull(quantity)
  return number === null ? String(quantity) : String(roundQuantity(number))
}

/** +0.2, -2 or 0 */
export function formatDifference(quantity: Numeric): string {
  const number = sumQuantities([quantity])
  return `${number > 0 ? '+' : ''}${number}`
}

/** Removes empty and repeated values. */
export function distinct(values: readonly (string | null | undefined)[]): string[] {
  return [...new Set(values.filter((value) => value))] as string[]
}

interface Measured {
  unitName?: string | null
}

/** The unit that the rows have in common, '' if there is none. Rows without a unit are ignored. */
export function sharedUnit(rows: readonly Measured[]): string {
  const units = distinct(rows.map(({ unitName }) => unitName))
  return units.length === 1 ? units[0]! : ''
}

interface Batch extends Measured {
  cargoName?: string | null
  productNo?: string | null
  specText?: string | null
  qualityLevel?: Numeric
  availQuantity?: Numeric
}

/** The total quantity that is available. undefined if the batches have no unit in common, or if nothing is left. */
export function availableTotal(batches: readonly Batch[]): { quantity: number; unit: string } | undefined {
  const unit = sharedUnit(batches)
  const quantity = sumQuantities(batches.map(({ availQuantity }) => availQuantity))
  return unit && quantity > 0 ? { quantity, unit } : undefined
}

// ---- goods: batches of the same name, spec and grade

function goodsName({ cargoName, productNo }: Batch): string {
  return cargoName || productNo || '—'
}

export function goodsGroupKey(batch: Batch): string {
  return [goodsName(batch), batch.specText || '', batch.qualityLevel ?? ''].join('|')
}

export function goodsGroupTitle(batch: Batch): string {
  return [goodsName(batch), batch.specText, QUALITY_LEVEL[String(batch.qualityLevel)]].filter(Boolean).join(' · ')
}

export interface GoodsGroup<Row> {
  key: string
  title: string
  batches: Row[]
  /** The available total, such as "1250斤". If there is none, what `otherwise` of `groupGoods` returns. */
  qtyText: string
}

/** Groups batches of the same goods. The group with the largest number in its `qtyText` comes first. */
export function groupGoods<Row extends Batch>(
  batches: readonly Row[],
  otherwise: (batches: readonly Row[]) => string,
): GoodsGroup<Row>[] {
  return groupBy(batches, goodsGroupKey)
    .map(([key, batches]) => {
      const total = availableTotal(batches)
      const qtyText = total ? `${total.quantity}${total.unit}` : otherwise(batches)
      return { key, title: goodsGroupTitle(batches[0]!), batches, qtyText }
    })
    .sort((a, b) => (parseFloat(b.qtyText) || 0) - (parseFloat(a.qtyText) || 0))
}

// ---- places: rented rooms, and the slots that their tenants have made in them

export interface PlaceNames {
  whName?: string | null
  locationNo?: string | null
}

/** 1号冷藏库 · A01仓 */
export function siteLabel(site: PlaceNames | null | undefined): string {
  if (!site) return '—'
  const room = site.locationNo || '—'
  return `${site.whName || '仓库'} · ${room.endsWith('仓') ? room : `${room}仓`}`
}

/** 1号冷藏库 · A01仓 · A01-4 */
export function siteSlotLabel(site: PlaceNames | null | undefined, slot?: PlaceNames | null): string {
  return [siteLabel(site), slot?.locationNo].filter(Boolean).join(' · ')
}

// ---- times, cut from the text that the back end sends

export function formatWhDateTime(time: string | null | undefined): string {
  return trimSeconds(time) || '—'
}

export function formatWhDate(time: string | null | undefined): string {
  return dayOf(time) || '—'
}
