import { type Figure, kgToTonText, toNumberOrNull } from '@/core/format'

/** 1.5 reads "↑1.50%". Judged by the decimals that are shown. */
export function changeText(rate: number): string {
  const size = Math.abs(rate).toFixed(2)
  if (!Number(size)) return '持平'
  return `${rate > 0 ? '↑' : '↓'}${size}%`
}

/** '' for none. */
export function onSaleText(kilograms: Figure): string {
  return (toNumberOrNull(kilograms) ?? 0) > 0 ? `在售 ${kgToTonText(kilograms)} 吨` : ''
}
