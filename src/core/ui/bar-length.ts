import { type Figure, toNumberOrNull } from '@/core/format/numbers'

/** The length of a bar, in percent of the longest one in `all`. At least `least`, so that small values are visible. */
export function barLength(quantity: Figure, all: readonly Figure[], least = 0): number {
  const [own, ...others] = [quantity, ...all].map((one) => toNumberOrNull(one) ?? 0)
  return Math.max(least, Math.round((own! / Math.max(1, ...others)) * 100))
}
