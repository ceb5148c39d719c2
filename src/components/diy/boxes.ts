/*
 * Default box styles for the widgets, looked up by widget type. They are put together from a
 * common white card and a helper for paddings, and the tab's own cards share one object.
 */
import type { DiyStyle } from '@/api/diy'
import { primaryGradient } from '@/core/theme'

/**
 * As a default, `marginSides` wins over a designer's `marginLeft`. Entries that spell out
 * `marginLeft` and `marginRight` instead leave the sides adjustable.
 */
const CARD: DiyStyle = { background: '#ffffff', marginSides: 12, radius: 8 }

/**
 * An omitted side becomes an undefined key. `diyBoxStyle` then takes the left padding for the
 * right one, so `padded(16, 16, 24)` gives 24 on both sides.
 */
function padded(top: number, bottom: number, left?: number, right?: number): DiyStyle {
  return { paddingTop: top, paddingBottom: bottom, paddingLeft: left, paddingRight: right }
}

/** What the mine tab is made of. */
export const OWN_CARD: DiyStyle = { ...CARD, ...padded(16, 12, 12, 12), marginTop: 12 }

/** The boxes of the widgets by their types, as far as a designer leaves them open. */
export const BOXES: Readonly<Record<string, DiyStyle>> = {
  notice: { ...CARD, ...padded(0, 0, 12, 12) },
  navBar: { ...CARD, ...padded(16, 16) },
  search: padded(16, 16, 24),
  title: { ...CARD, ...padded(24, 12, 12) },
  richText: { ...CARD, ...padded(16, 16, 24) },
  listing: { ...padded(16, 16), marginTop: 12, marginLeft: 12, marginRight: 12 },
  priceBoard: { ...CARD, ...padded(16, 16, 12) },
  marketStat: {
    ...padded(12, 12, 12),
    background: primaryGradient,
    radius: 12,
    marginTop: 16,
    marginLeft: 24,
    marginRight: 24,
  },
  categoryGrid: { ...CARD, ...padded(20, 20) },
  shop: { ...CARD, ...padded(12, 12, 12) },
  window: padded(10, 10),
  textImage: { ...padded(12, 12, 12, 12), background: '#ffffff' },
  promise: { ...padded(12, 12), background: '#ffffff' },
  guide: { ...padded(10, 0, 10), background: '#f2f2f2' },
  myOrder: OWN_CARD,
  linkList: OWN_CARD,
  inquiryStat: OWN_CARD,
}
