import type { DiyItem, DiyStyle } from '@/api/diy'
import { numberOr } from './item'

// Styles and heights that several widgets share. Styles are in px for a screen 375 px wide, as the page's designer
// sets them. Heights are in rpx.

export const CARD: DiyStyle = { background: '#ffffff', marginSides: 12, radius: 8 }

export function padded(top: number, bottom: number, left?: number, right?: number): DiyStyle {
  return { paddingTop: top, paddingBottom: bottom, paddingLeft: left, paddingRight: right }
}

/** For the cards of the "mine" tab. */
export const MINE_CARD: DiyStyle = { ...CARD, ...padded(16, 12, 12, 12), marginTop: 12 }

/** For the cards with a merchant's own trade figures. */
export const STAT_CARD: DiyStyle = {
  ...padded(16, 12, 12),
  background: '#ffffff',
  radius: 12,
  marginTop: 12,
  marginLeft: 12,
  marginRight: 12,
}

/** For the cards with the statistics of the transport service. */
export const DASHBOARD_CARD: DiyStyle = {
  ...padded(16, 16, 16, 16),
  background: '#ffffff',
  radius: 12,
  marginTop: 0,
  marginBottom: 12,
  marginLeft: 12,
  marginRight: 12,
}

/** The height of a `card-head`, with the space below it. */
export const HEAD_HEIGHT = 60

/** Returns a `DiyWidget.height` for widgets whose height the page's designer can set. `fallback` is in px, not rpx. */
export function chosenHeight(fallback: number) {
  return ({ style }: DiyItem): number => 2 * numberOr(style?.height, fallback)
}
