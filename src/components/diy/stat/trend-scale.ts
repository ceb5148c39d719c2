import type { ChartLine } from '@/components/display/line-chart.vue'

const STEPS = 4

/** Rounds up to 1, 2, 5 or 10 times a power of ten: 130 becomes 200. */
function niceCeil(value: number): number {
  const size = 10 ** Math.floor(Math.log10(value))
  return size * [1, 2, 5, 10].find((nice) => value <= nice * size)!
}

type Scale = Pick<ChartLine, 'range' | 'ticks'>

/** The axis for freight amounts. If it reaches 1000, its labels are in thousands and `unit` is 'k'. */
export function freightScale(amounts: readonly number[]): Scale & { unit: 'k' | '' } {
  const top = STEPS * niceCeil(Math.max(...amounts, 1) / STEPS)
  if (top < 1000) return { ...scaleTo(top, Math.round), unit: '' }
  return { ...scaleTo(top, (value) => value / 1000), unit: 'k' }
}

export function countScale(counts: readonly number[]): Scale {
  return scaleTo(STEPS * Math.max(1, niceCeil(Math.max(...counts, 1) / STEPS)), Math.round)
}

function scaleTo(top: number, write: (value: number) => number): Scale {
  const ticks = Array.from({ length: STEPS + 1 }, (_, step) => String(write((top * (STEPS - step)) / STEPS)))
  return { range: [0, top], ticks }
}
