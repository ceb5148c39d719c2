import { type Numeric, toNumberOrNull } from '@/core/format/numbers'

/**
 * The length of a chart's bar, in percent of the longest one. If all values are below 1, it is in percent of 1. At
 * least `min`, so that small values are visible: even 0 gets a bar then.
 */
export function barLength(quantity: Numeric, all: readonly Numeric[], min = 0): number {
  const [own, ...others] = [quantity, ...all].map((one) => toNumberOrNull(one) ?? 0)
  return Math.max(min, Math.round((own! / Math.max(1, ...others)) * 100))
}
