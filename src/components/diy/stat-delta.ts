import { type Numeric, toNumberOrNull } from '@/core/format/numbers'

/** The change from the previous period, such as "▲12.5% 环比"; '' if unknown. */
export function deltaText(delta: Numeric): string {
  const change = toNumberOrNull(delta)
  if (change === null) return ''
  return change ? `${change > 0 ? '▲' : '▼'}${Math.abs(change)}% 环比` : '持平'
}

export function deltaTone(delta: Numeric): 'up' | 'down' | '' {
  const change = toNumberOrNull(delta) ?? 0
  if (!change) return ''
  return change > 0 ? 'up' : 'down'
}
