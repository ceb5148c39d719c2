import { trimNumberText } from '@/core/format/numbers'

/** The units in which users can type a weight. */
export const WEIGHT_UNITS = [
  { value: '斤', label: '斤', kilograms: 0.5 },
  { value: '公斤', label: '公斤', kilograms: 1 },
]

function kilogramsIn(unit: string): number {
  return WEIGHT_UNITS.find(({ value }) => value === unit)?.kilograms ?? 1
}

/**
 * The unit in which to show what one sales unit weighs: 斤 if that gives a whole number, else 公斤. Always 公斤 if the sales
 * unit is 斤 or 吨.
 */
export function shownWeightUnit(kilograms: string, unitName: string): string {
  const jin = Number(kilograms) / kilogramsIn('斤')
  const isWhole = Math.abs(jin - Math.round(jin)) < 1e-9
  return isWhole && !['斤', '吨'].includes(unitName.trim()) ? '斤' : '公斤'
}

/** '' if the text is not a positive number. */
export function toKilograms(text: string, unit: string): string {
  const weight = Number(text) * kilogramsIn(unit)
  return weight > 0 && weight < Infinity ? trimNumberText(weight.toFixed(6)) : ''
}

export function toWeightText(kilograms: string, unit: string): string {
  const weight = Number(kilograms) / kilogramsIn(unit)
  return weight > 0 ? trimNumberText(weight.toFixed(6)) : ''
}

export function missingRatioText(unitName: string): string {
  return `请填写「1 ${unitName || '单位'} = 多少公斤/斤」`
}
