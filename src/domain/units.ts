import { type Numeric, formatAmount, toNumberOrNull } from '@/core/format/numbers'

/** Kilograms in a sales unit. */
export const UNIT_KG_RATIOS: Readonly<Record<string, number>> = {
  公斤: 1,
  千克: 1,
  kg: 1,
  斤: 0.5,
  市斤: 0.5,
  吨: 1000,
  t: 1000,
}

/** The weight of a unit by its name. undefined for a box, a bag or a piece, whose weight differs. */
export function kilogramsPer(unitName?: string | null): number | undefined {
  return UNIT_KG_RATIOS[unitName?.trim().toLowerCase() ?? '']
}

/**
 * The price of a jin, 0 if it is not known. `baseUnitRatio` is the weight in kilograms of the listing's box, bag or
 * piece.
 */
export function pricePerJin(price: Numeric, baseUnitRatio: Numeric, unitName?: string | null): number {
  return jinPrice(price, kilogramsPer(unitName) ?? toNumberOrNull(baseUnitRatio) ?? 0)
}

/** "≈1.50 元/斤" beside a price in another unit. */
export function jinPriceHint(price: Numeric, baseUnitRatio: Numeric, unitName?: string | null): string {
  const perJin = pricePerJin(price, baseUnitRatio, unitName)
  return perJin && unitName?.trim() !== '斤' ? `≈${formatAmount(perJin)} 元/斤` : ''
}

/** The price of a jin as text. `kilograms` is the weight of the unit, 1 if it is not known. */
export function pricePerJinByRatio(price: Numeric, kilograms: Numeric): string {
  const ratio = toNumberOrNull(kilograms) ?? 0
  const perJin = jinPrice(price, ratio > 0 ? ratio : 1)
  return perJin ? formatAmount(perJin) : ''
}

/** Rounds half a cent up, like `money.ts`. Importing that file would make the home tab's bundle too large. */
function jinPrice(price: Numeric, kilograms: number): number {
  const number = toNumberOrNull(price) ?? 0
  return number > 0 && kilograms > 0 ? Math.round(Math.round((number / kilograms) * 500_000) / 10_000) / 100 : 0
}
