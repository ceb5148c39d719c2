import { type Numeric, formatAmount, toNumberOrNull } from '@/core/format/numbers'

/** The change since yesterday, from a rate in percent. The text has no sign: colour and arrow show the direction. */
export function dailyChange(rate: Numeric): { text: string; tone?: 'up' | 'down'; icon?: string } {
  const number = toNumberOrNull(rate)
  if (number === null) return { text: '' }
  const text = formatAmount(Math.abs(number))
  if (text === '0.00') return { text: '持平' }
  return number > 0
    ? { text: `${text}%`, tone: 'up', icon: 'hall/trend-up.png' }
    : { text: `${text}%`, tone: 'down', icon: 'hall/trend-down.png' }
}
