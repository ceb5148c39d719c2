import type { DiyItem, DiyStyle } from '@/api/diy'
import { numberOr } from './item'

// What several widgets have in common. Boxes are as designers give them, heights in rpx.

export const CARD: DiyStyle = { background: '#ffffff', marginSides: 12, radius: 8 }

export function padded(top: number, bottom: number, left?: number, right?: number): DiyStyle {
  return { paddingTop: top, paddingBottom: bottom, paddingLeft: left, paddingRight: right }
}

/** What the mine tab is made of. */
export const OWN_CARD: DiyStyle = { ...CARD, ...padded(16, 12, 12, 12), marginTop: 12 }

/** What shows a merchant how his trade is going. */
export const STAT_CARD: DiyStyle = {
  ...padded(16, 12, 12),
  background: '#ffffff',
  radius: 12,
  marginTop: 12,
  marginLeft: 12,
  marginRight: 12,
}

/** What the transport service's figures are made of. */
export const DASHBOARD_CARD: DiyStyle = {
  ...padded(16, 16, 16, 16),
  background: '#ffffff',
  radius: 12,
  marginTop: 0,
  marginBottom: 12,
  marginLeft: 12,
  marginRight: 12,
}

/** Of a `card-head` and the room below it. */
export const HEAD_HEIGHT = 60

export function chosenHeight(usual: number) {
  return ({ style }: DiyItem): number => 2 * numberOr(style?.height, usual)
}
