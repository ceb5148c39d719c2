import { type Figure, toNumberOrNull } from '@/core/format/numbers'

/** How long a bar is among others, in per cent; at `least` so much, where some of it is always to be seen. */
export function barLength(quantity: Figure, all: readonly Figure[], least = 0): number {
  const [own, ...others] = [quantity, ...all].map((one) => toNumberOrNull(one) ?? 0)
  return Math.max(least, Math.round((own! / Math.max(1, ...others)) * 100))
}
