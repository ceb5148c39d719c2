import type { Id } from '@/core/format/id'
import { type Numeric, toNumberOrNull, trimNumberText } from '@/core/format/numbers'
import { multiplyPrice } from './money'
import { kilogramsPer } from './units'

interface SoldByUnits {
  /** The price of the base unit. */
  listPrice?: Numeric
  /** Kilograms in the base unit. */
  baseUnitRatio?: Numeric
}

/**
 * The price of a unit. If it has none of its own, it is calculated by weight from the base unit's price. null if it is
 * not known.
 */
export function unitPriceOf(
  { listPrice, baseUnitRatio }: SoldByUnits,
  unit: { isBase?: Numeric; ratio?: Numeric; price?: Numeric },
): number | null {
  const own = toNumberOrNull(unit.price)
  if (own !== null) return own
  if (Number(unit.isBase) === 1) return toNumberOrNull(listPrice)
  const [kilograms, baseKilograms] = [Number(unit.ratio), Number(baseUnitRatio)]
  return kilograms > 0 && baseKilograms > 0 ? multiplyPrice(listPrice, kilograms / baseKilograms) || null : null
}

/**
 * The weight of a unit in kilograms, '' if it is not known. `stored` is the weight that the seller has entered. For
 * units of weight, a stored 1 is ignored: old records contain it even for a jin, which weighs 0.5 kg.
 */
export function kilogramsIn(
  unit: { unitName?: string; isWeight?: number | null; ratio?: Numeric } | undefined,
  stored?: Numeric,
): string {
  const entered = toNumberOrNull(stored) || 0
  const isWeight = unit?.isWeight === 1 || kilogramsPer(unit?.unitName) !== undefined
  const isIgnored = isWeight && (entered === 1 || entered <= 0)
  const kilograms = isIgnored ? Number(unit?.ratio) : entered
  return kilograms > 0 ? trimNumberText(kilograms.toFixed(6)) : ''
}

export function unitOf<Unit extends { unitId: Id }>(
  units: readonly Unit[],
  id: Id | null | undefined,
): Unit | undefined {
  return units.find(({ unitId }) => String(unitId) === String(id))
}

interface SalesUnit {
  unitName: string
  unitCode?: string | null
  isDefault?: number | null
}

/** The unit that a new form starts with. */
export function defaultUnitOf<Unit extends SalesUnit>(units: readonly Unit[]): Unit | null {
  return (
    units.find(({ unitCode }) => unitCode?.toUpperCase() === 'JIN') ??
    units.find(({ unitName }) => unitName === '斤') ??
    units.find(({ isDefault }) => isDefault === 1) ??
    units[0] ??
    null
  )
}
