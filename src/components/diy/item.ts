import type { CSSProperties } from 'vue'
import type { DiyItem, DiyLinkEntry, DiyStyle } from '@/api/diy'
import { linkFrom } from '@/routes'
import { openPage } from '@/utils/router'

/** The props of every widget: `defineProps<DiyWidgetProps<{ title?: string }, ShopRow>>()`. */
export interface DiyWidgetProps<Params extends object = object, Row = unknown> {
  itemData: DiyItem<Params, Row>
  /** The index of the item among those shown. */
  index?: number
  box?: CSSProperties
  /** The height of the page's tab bar: the widget's sheets stay clear of it. */
  avoidBottom?: string
}

/** An item whose links come from the page's designer (`params.items`) or from the back end (`data`). */
export type EntryItem = DiyItem<{ items?: readonly DiyLinkEntry[] }, DiyLinkEntry>

// ---- rows, settings and links. Any setting may be missing, empty, or a number written as text.

/** The rows that the back end has added to the item. */
export function diyRows<Row>({ data }: { data?: readonly Row[] | null }): readonly Row[] {
  return Array.isArray(data) ? data : []
}

/** The entries that the page's designer has typed in, or else those from the back end. */
export function diyEntries<Row>(item: DiyItem<{ items?: readonly Row[] | null }, Row>): readonly Row[] {
  return item.params?.items?.length ? item.params.items : diyRows(item)
}

function isPresent(value: unknown) {
  return value !== undefined && value !== null && value !== ''
}

/** For settings where 0 is a valid value: only a missing or empty value is replaced by the fallback. */
export function givenOr<T>(value: T | null | undefined, fallback: T): T {
  return isPresent(value) ? value! : fallback
}

/** For settings where 0 makes no sense: it is replaced by the fallback, like a missing value. */
export function numberOr(value: unknown, fallback: number): number {
  return Number(value) || fallback
}

export function columnCount(value: unknown, fallback: number, [least, most]: readonly [number, number]): number {
  return Math.min(most, Math.max(least, Math.trunc(numberOr(value, fallback))))
}

/** Opens the page that a link leads to. Does nothing without a link. */
export function openDiyLink(link: string | null | undefined): void {
  if (link) void openPage(linkFrom(link))
}

// ---- lengths and boxes

/** Converts a page designer's px to rpx. Designers work on a canvas 375 px wide; the screen has 750 rpx. */
export function designPxToRpx(value: unknown, fallback = 0): string {
  const length = Number(value)
  return `${2 * (Number.isFinite(length) ? length : fallback)}rpx`
}

/**
 * A font size that grows with the text size in the phone's settings. Prices and figures use `designPxToRpx`: they are
 * large enough.
 */
export function designTextSize(px: unknown): string {
  return `calc(${designPxToRpx(px)} * var(--text-scale, 1))`
}

/** The corner radius of the cards or pictures inside a widget. */
export function diyCardRadius(style: DiyStyle | null | undefined, fallback = 12): string {
  const { radius = fallback, cardRadio = radius } = style ?? {}
  return designPxToRpx(cardRadio)
}

type StyleValue = DiyStyle[string]

/** Whether the designer has set a valid length. Otherwise, the default applies. */
function isLength(value: unknown) {
  return isPresent(value) && Number.isFinite(Number(value))
}

function firstStyleValue(style: DiyStyle, key: string, otherKey: string, fallback: StyleValue): StyleValue {
  return [style[key], style[otherKey]].find(isLength) ?? fallback
}

function lengthOf(value: StyleValue) {
  return isLength(value) ? designPxToRpx(value) : undefined
}

/**
 * The style of a widget's box, in rpx. `defaults` apply to what the page's designer has not set. But a default
 * `marginSides` also replaces the left and right margins that the designer has set by `margin` or `marginLeft`.
 */
export function diyBoxStyle(given?: DiyStyle | null, defaults: DiyStyle = {}): CSSProperties {
  const style = given ?? {}
  const side = (kind: 'padding' | 'margin', name: string) =>
    lengthOf(firstStyleValue(style, kind, kind + name, defaults[kind + name]))
  const sides = lengthOf(firstStyleValue(style, 'marginSides', 'marginX', defaults.marginSides))

  const box = {
    background: style.background || defaults.background,
    paddingTop: side('padding', 'Top'),
    paddingBottom: side('padding', 'Bottom'),
    paddingLeft: side('padding', 'Left'),
    paddingRight: side('padding', 'Right') ?? side('padding', 'Left'),
    marginTop: side('margin', 'Top'),
    marginBottom: side('margin', 'Bottom'),
    marginLeft: sides ?? side('margin', 'Left'),
    marginRight: sides ?? side('margin', 'Right'),
    borderRadius: cornersOf(style) ?? lengthOf(defaults.radius),
    color: style.textColor,
    fontSize: isPresent(style.fontSize) ? designTextSize(style.fontSize) : undefined,
    fontWeight: style.fontWeight,
    textAlign: style.textAlign,
    lineHeight: lengthOf(style.lineHeight),
    height: lengthOf(style.height),
    minHeight: defaults.minHeight,
    width: lengthOf(style.width),
    border: borderOf(style, defaults),
    boxShadow: shadowOf(style),
  }
  return Object.fromEntries(Object.entries(box).filter(([, value]) => value)) as CSSProperties
}

function cornersOf({ radius, topRadio, bottomRadio }: DiyStyle) {
  if (isLength(radius)) return designPxToRpx(radius)
  if (topRadio === undefined && bottomRadio === undefined) return undefined
  const [top, bottom] = [designPxToRpx(topRadio), designPxToRpx(bottomRadio)]
  return `${top} ${top} ${bottom} ${bottom}`
}

function borderOf(style: DiyStyle, defaults: DiyStyle) {
  const width = isPresent(style.borderWidth) ? style.borderWidth : defaults.borderWidth
  if (width === undefined && !style.borderColor) return undefined
  return `${designPxToRpx(width)} ${style.borderStyle || 'solid'} ${style.borderColor || 'transparent'}`
}

function shadowOf({ shadowColor, shadowSize }: DiyStyle) {
  if (!shadowColor && shadowSize === undefined) return undefined
  const size = designPxToRpx(shadowSize || 8)
  return `0 ${size} ${size} ${shadowColor || 'rgba(0,0,0,0.06)'}`
}
