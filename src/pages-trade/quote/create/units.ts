import type { TradeUnit } from '@/api/catalogue'
import type { DemandDetail } from '@/api/purchases'
import { isUnlimited } from '@/components/trade/demand-quantity'
import type { Id } from '@/core/format/id'
import { type Numeric, toNumberOrNull, trimNumberText } from '@/core/format/numbers'
import { unitOf } from '@/domain/sales-units'

/** A purchase demand, and the units in which it can be quoted. */
export interface Wanted {
  demand: DemandDetail
  units: readonly TradeUnit[]
}

/** The unit and the quantity of a quote. Numbers are text, as typed. */
export interface Measure {
  unitId: Id | null
  /** Kilograms in one unit; '' if unknown. */
  unitRatio: string
  /**
   * If the demand has a fixed quantity: that quantity, in the unit of the demand. If the demand is unlimited (不限量):
   * what the supplier offers, in the unit of the quote.
   */
  quantity: string
}

/** The name of a unit. The unit of the demand has one even if it is no longer offered. */
export function unitNameOf(wanted: Wanted, unitId: Id | null | undefined): string {
  const { demand, units } = wanted
  return unitOf(units, unitId)?.unitName ?? (String(unitId) === String(demand.unitId) ? demand.unit : '') ?? ''
}

/**
 * The kilograms in one unit; '' if unknown. For boxes and bags, a listing can say what one weighs (`listedRatio`). A 1
 * then stands for an unknown weight.
 */
export function kilogramsOf(unit: TradeUnit | undefined, listedRatio: Numeric = unit?.ratio): string {
  const isWeight = unit?.isWeight === 1
  const kilograms = toNumberOrNull(isWeight ? unit.ratio : listedRatio) ?? 0
  return kilograms > 0 && (isWeight || kilograms !== 1) ? String(kilograms) : ''
}

function demandKilograms({ demand, units }: Wanted): string {
  return kilogramsOf(unitOf(units, demand.unitId))
}

/**
 * Converts a quantity to another unit. `from` and `to` are the kilograms in one unit. null if one of them is unknown.
 */
function convertQuantity(quantity: Numeric, from: Numeric, to: Numeric): number | null {
  const [count, kilograms, others] = [quantity, from, to].map(toNumberOrNull)
  return count != null && kilograms && others ? Number(((count * kilograms) / others).toFixed(3)) : null
}

export function isOtherUnit({ demand }: Wanted, unitId: Id | null): boolean {
  return Boolean(demand.unitId) && String(unitId) !== String(demand.unitId)
}

/** The offered quantity in the unit of the quote; null if it can't be converted, because a weight is unknown. */
export function quotedQuantity({ unitId, unitRatio, quantity }: Measure, wanted: Wanted): number | null {
  if (isUnlimited(wanted.demand) || !isOtherUnit(wanted, unitId)) return toNumberOrNull(quantity)
  return convertQuantity(quantity, demandKilograms(wanted), unitRatio)
}

/** The quantity that is still needed, for demands with a fixed quantity. */
export function wantedQuantity({ remainingQuantity, quantity }: DemandDetail): string {
  return trimNumberText(remainingQuantity ?? quantity, 3)
}

/** The quantity that is still needed, with its unit; '' if it is unlimited. */
export function wantedText(demand: DemandDetail): string {
  return isUnlimited(demand) ? '' : wantedQuantity(demand) + (demand.unit ?? '')
}

/** The reverse of `quotedQuantity`: the quantity that the form shows for an existing quote. */
export function quantityOf(quote: { unitId: Id | null; unitRatio: string; quantity: Numeric }, wanted: Wanted): string {
  const offered = trimNumberText(quote.quantity)
  if (isUnlimited(wanted.demand) || !isOtherUnit(wanted, quote.unitId)) return offered
  // First check whether the quote is for all that the demand needs. Converting it back would give another quantity,
  // because of rounding: 250 kg are 20.833 boxes of 12 kg, but these are only 249.996 kg.
  const all = wantedQuantity(wanted.demand)
  if (String(quotedQuantity({ ...quote, quantity: all }, wanted)) === offered) return all
  return String(convertQuantity(offered, quote.unitRatio, demandKilograms(wanted)) ?? all)
}

/**
 * Why a quote can't be in this unit; '' if it can. If the demand is for 50 boxes and nobody knows what a box weighs,
 * the quote must be in boxes, too.
 */
export function unitRefusal(wanted: Wanted, unitId: Id | null): string {
  const { demand } = wanted
  if (isUnlimited(demand) || !isOtherUnit(wanted, unitId) || demandKilograms(wanted)) return ''
  const own = unitNameOf(wanted, demand.unitId)
  return `这条需求按「${own}」采购，只能用「${own}」报价`
}
