import { appWidth } from '@/platform/system'

const DESIGN_WIDTH = 750
const RPX_IN_REM = 100
const RPX = /(-?\d*\.?\d+)rpx/g

/**
 * Converts rpx (750rpx are the app's width) into units that browsers know. A number becomes px. In a style string or
 * object, each length becomes rem, as in style sheets after the build. Use it for all rpx lengths in `:style`.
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

/** The space that sheets on tab pages leave free for the tab bar. */
export const TABBAR_AVOID_BOTTOM = '160rpx'
