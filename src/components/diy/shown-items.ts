import type { CSSProperties } from 'vue'
import type { DiyItem, DiyStyle } from '@/api/diy'
import { rpxToPx } from '@/core/ui/rpx'
import { diyBoxStyle } from './item'
import { diyWidgetOf } from './registry'
import { isDiyItemVisible } from './visibility'

export interface ShownItem {
  item: DiyItem
  /** The index among all items of the page, used as key. It stays the same when an item above is hidden. */
  itemIndex: number
  box: CSSProperties
}

/** The items of a page that the user can see. Reactive, like `filterVisibleDiyItems`. */
export function shownDiyItems(items: readonly (DiyItem | null)[], skipEmpty = true): ShownItem[] {
  return items
    .flatMap((item, itemIndex) =>
      item && isDiyItemVisible(item) && isDrawn(item, skipEmpty) ? [{ item, itemIndex }] : [],
    )
    .map(({ item, itemIndex }, index, shown) => ({
      item,
      itemIndex,
      box: boxOf(item, shown[index - 1]?.item, shown[index + 1]?.item),
    }))
}

function isDrawn(item: DiyItem, skipEmpty: boolean) {
  const widget = diyWidgetOf(item)
  if (!widget) return false
  if (item.__pending || item.__failed) return true
  const isSkipped = skipEmpty && widget.skipEmpty && Array.isArray(item.data) && !item.data.length
  return !isSkipped && !widget.isEmpty?.(item)
}

/**
 * The style of the box. Widgets that join (see `DiyWidget.joins`) look like one card: no gap between them, and rounded
 * corners only at the ends.
 */
function boxOf(item: DiyItem, above?: DiyItem, below?: DiyItem): CSSProperties {
  const { box: defaults, emptyIsNone } = diyWidgetOf(item)!
  const box = diyBoxStyle(emptyIsNone ? clearedAsZero(item.style) : item.style, defaults)
  const joinsAbove = above && joins(above, item)
  const joinsBelow = below && joins(item, below)
  if (joinsAbove) box.marginTop = 0
  if (joinsBelow) {
    box.marginBottom = box.paddingBottom = 0
    box.overflow = 'hidden' // otherwise the margin of the last line would show as a gap
  }
  if (joinsAbove || joinsBelow)
    box.borderRadius = `${joinsAbove ? '0 0' : '24rpx 24rpx'} ${joinsBelow ? '0 0' : '24rpx 24rpx'}`
  return rpxToPx(box)
}

function clearedAsZero(style: DiyStyle | null = {}): DiyStyle {
  const isLength = (key: string) => /^(margin|padding|radius)/.test(key)
  return Object.fromEntries(
    Object.entries(style ?? {}).map(([key, value]) => [key, isLength(key) && value !== undefined ? value || 0 : value]),
  )
}

function joins(above: DiyItem, below: DiyItem) {
  return diyWidgetOf(above)?.joins === below.type
}
