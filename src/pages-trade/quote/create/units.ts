import type { TradeUnit } from '@/api/catalogue'
import type { DemandDetail } from '@/api/purchases'
import { isUnlimited } from '@/components/trade/demand-quantity'
import { type Figure, toNumberOrNull, trimNumberText } from '@/core/format/numbers'
import type { Id } from '@/core/format/id'
import { unitOf } from '@/domain/sales-units'

/** What is asked for, and the units that it can be offered in. */
export interface Wanted {
  demand: DemandDetail
  units: readonly TradeUnit[]
}

/** What a quote is measured by, as it is typed. */
export interface Measure {
  unitId: Id | null
  /** Kilograms in the unit; '' while nobody knows. */
  unitRatio: string
  /** Of a limited demand all that it asks for, in the demand's own unit; else in the quote's. */
  quantity: string
}

/** Also of a unit that is not offered any more. */
export function unitNameOf(wanted: Wanted, unitId: Id | null | undefined): string {
  const { demand, units } = wanted
  return unitOf(units, unitId)?.unitName ?? (String(unitId) === String(demand.unitId) ? demand.unit : '') ?? ''
}

/**
 * What one weighs, as the list or a listing says; '' where that is not known. Both say 1 of boxes and bags whose weight
 * nobody has told.
 */
export function kilogramsOf(unit: TradeUnit | undefined, told: Figure = unit?.ratio): string {
  const isWeight = unit?.isWeight === 1
  const kilograms = toNumberOrNull(isWeight ? unit.ratio : told) ?? 0
  return kilograms > 0 && (isWeight || kilograms !== 1) ? String(kilograms) : ''
}

function demandKilograms({ demand, units }: Wanted): string {
  return kilogramsOf(unitOf(units, demand.unitId))
}

/** So many units of one weight, in units of another one; null where a weight is not known. */
function convertQuantity(quantity: Figure, from: Figure, to: Figure): number | null {
  const [count, kilograms, others] = [quantity, from, to].map(toNumberOrNull)
  return count != null && kilograms && others ? Number(((count * kilograms) / others).toFixed(3)) : null
}

export function isOtherUnit({ demand }: Wanted, unitId: Id | null): boolean {
  return Boolean(demand.unitId) && String(unitId) !== String(demand.unitId)
}

/** How much is offered, in the quote's own unit; null while that cannot be told. */
export function quotedQuantity({ unitId, unitRatio, quantity }: Measure, wanted: Wanted): number | null {
  if (isUnlimited(wanted.demand) || !isOtherUnit(wanted, unitId)) return toNumberOrNull(quantity)
  return convertQuantity(quantity, demandKilograms(wanted), unitRatio)
}

/** What a limited demand asks for. */
export function wantedQuantity({ remainingQuantity, quantity }: DemandDetail): string {
  return trimNumberText(remainingQuantity ?? quantity, 3)
}

/** What a quote that stands has offered, as the form has it. */
export function quantityOf(quote: { unitId: Id | null; unitRatio: string; quantity: Figure }, wanted: Wanted): string {
  const offered = trimNumberText(quote.quantity)
  if (isUnlimited(wanted.demand) || !isOtherUnit(wanted, quote.unitId)) return offered
  // 250 kg are 20.833 boxes, and these are no 250 kg any more
  const all = wantedQuantity(wanted.demand)
  if (String(quotedQuantity({ ...quote, quantity: all }, wanted)) === offered) return all
  return String(convertQuantity(offered, quote.unitRatio, demandKilograms(wanted)) ?? all)
}

/** Why a quote cannot be in this unit; '' when it can. A limited demand for boxes says nowhere what they weigh. */
export function unitRefusal(wanted: Wanted, unitId: Id | null): string {
  const { demand } = wanted
  if (isUnlimited(demand) || !isOtherUnit(wanted, unitId) || demandKilograms(wanted)) return ''
  const own = unitNameOf(wanted, demand.unitId)
  return `这条需求按「${own}」采购，只能用「${own}」报价`
}
