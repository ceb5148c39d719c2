import { appWidth } from '@/platform/system'

const DESIGN_WIDTH = 750
const RPX_IN_REM = 100
const RPX = /(-?\d*\.?\d+)rpx/g

/**
 * Turns rpx into what browsers know: a number into px, every length in a style text or style record into rem, as the
 * build does for style sheets. All lengths bound by `:style` pass through it.
 */
export function rpxToPx(rpx: number): number
export function rpxToPx(style: string): string
export function rpxToPx<T extends object>(style: T): T
export function rpxToPx(value: number | string | object): unknown {
  if (typeof value === 'number') return (value * appWidth()) / DESIGN_WIDTH
  if (typeof value === 'string') return value.replace(RPX, (_, rpx) => `${Number(rpx) / RPX_IN_REM}rem`)
  return Object.fromEntries(
    Object.entries(value).map(([name, part]) => [name, typeof part === 'string' ? rpxToPx(part) : part]),
  )
}

/** What the sheets and the content of tab pages leave free for the tab bar. */
export const TABBAR_AVOID_BOTTOM = '160rpx'
