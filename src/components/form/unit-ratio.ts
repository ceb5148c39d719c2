import { trimNumberText } from '@/core/format/numbers'

/** What a weight is typed in. */
export const WEIGHT_UNITS = [
  { value: '斤', label: '斤', kilograms: 0.5 },
  { value: '公斤', label: '公斤', kilograms: 1 },
]

function kilogramsIn(unit: string): number {
  return WEIGHT_UNITS.find(({ value }) => value === unit)?.kilograms ?? 1
}

/** In 斤, where that comes out even. */
export function shownWeightUnit(kilograms: string, unitName: string): string {
  const jin = Number(kilograms) / kilogramsIn('斤')
  const isEven = Math.abs(jin - Math.round(jin)) < 1e-9
  return isEven && !['斤', '吨'].includes(unitName.trim()) ? '斤' : '公斤'
}

/** '' for what is no weight. */
export function toKilograms(text: string, unit: string): string {
  const weight = Number(text) * kilogramsIn(unit)
  return weight > 0 && weight < Infinity ? trimNumberText(weight.toFixed(6)) : ''
}

export function toWeightText(kilograms: string, unit: string): string {
  const weight = Number(kilograms) / kilogramsIn(unit)
  return weight > 0 ? trimNumberText(weight.toFixed(6)) : ''
}

/** Told when a weight is missing. */
export function ratioRequest(unitName: string): string {
  return `请填写「1 ${unitName || '单位'} = 多少公斤/斤」`
}
