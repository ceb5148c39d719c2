import { type Numeric, toNumberOrNull } from '@/core/format/numbers'

/** The length of a chart's bar, in percent of the longest one. At least `min`, so that small values are visible. */
export function barLength(quantity: Numeric, all: readonly Numeric[], min = 0): number {
  const [own, ...others] = [quantity, ...all].map((one) => toNumberOrNull(one) ?? 0)
  return Math.max(min, Math.round((own! / Math.max(1, ...others)) * 100))
}
