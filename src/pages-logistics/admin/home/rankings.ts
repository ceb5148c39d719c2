/*
 * Turns the rankings in the logistics statistics into rows of a name and a figure, with
 * substitutes for missing data.
 */
import type { LogisticsStat } from '@/api/logistics-admin'
import { amountText } from '@/components/diy/stat/figures'
import { formatPlateNumber } from '@/domain/plate'

/**
 * `||` also passes over an empty name. The id 2 then serves as the name '2'.
 */
export function merchantRows({ merchantTop }: LogisticsStat) {
  return (merchantTop ?? []).map(({ name, merchantId, amount }) => ({
    name: name || String(merchantId || '未知商户'),
    figure: amountText(amount),
  }))
}

/**
 * The trim removes the space that is left over if there is no plate.
 */
export function driverRows({ driverTop }: LogisticsStat) {
  return (driverTop ?? []).map(({ name, plate, count }) => ({
    name: `${name || '未知司机'} ${formatPlateNumber(plate)}`.trim(),
    figure: count || 0,
  }))
}
