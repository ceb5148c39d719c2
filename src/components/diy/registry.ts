import { type Component, shallowReactive } from 'vue'
import type { DiyItem, DiyStyle } from '@/api/diy'
import { withImportRetry } from '@/platform/import-retry'

/** How to draw the items of a type. Each widget has a file of its own in `widgets/`. */
export interface DiyWidget {
  /** The `type` of the items that this widget draws. */
  type: string
  /**
   * Only for widgets that the home tab shows first: they are loaded with the app. The components of all others are in
   * `widget-files.ts`, and are loaded when a page needs them.
   */
  component?: Component
  /** The default style of the box. The page's designer can override each value except `minHeight`. */
  box?: DiyStyle
  /** A margin, padding or radius that the designer has cleared counts as 0. Without this flag, the default applies. */
  emptyIsNone?: boolean
  /**
   * The height of the content, in rpx. A placeholder of this height is shown while the widget loads: the closer it is,
   * the less the page jumps. Default: 180.
   */
  height?: number | ((item: DiyItem) => number)
  /** Hides the widget if the back end has found no data for it. */
  skipEmpty?: boolean
  /** Whether the widget would be blank, because it has no text for an empty state. Then it is hidden. */
  isEmpty?(item: DiyItem): boolean
  /** If the next item has this type, both are drawn as one card. */
  joins?: string
}

const files = import.meta.glob<DiyWidget>('./widgets/*.ts', { eager: true, import: 'default' })
const widgets = new Map(Object.values(files).map((widget) => [widget.type, widget]))

/** undefined for unknown types. Their items are not shown. */
export function diyWidgetOf({ type = '' }: DiyItem): DiyWidget | undefined {
  return widgets.get(type)
}

/** Components that have been fetched, by type; null if that failed. */
const fetched = shallowReactive<Record<string, Component | null>>({})

/** The component that draws the item: undefined while it is loading, null if that failed. */
export function diyComponentOf(item: DiyItem): Component | null | undefined {
  return diyWidgetOf(item)?.component ?? fetched[item.type!]
}

export const loadWidgetFiles = withImportRetry(() => import('./widget-files'))

const fetchComponent = withImportRetry(async (type: string) => {
  const { widgetFiles } = await loadWidgetFiles()
  return (await widgetFiles[type]!()).default
})

/** Fetches the components that these items need. Those that have failed before are tried again. */
export function loadDiyWidgets(items: readonly DiyItem[]): void {
  for (const type of new Set(items.map((item) => item.type ?? ''))) {
    const widget = diyWidgetOf({ type })
    if (!widget || widget.component || fetched[type]) continue
    fetchComponent(type)
      .then((component) => (fetched[type] = component))
      .catch((error) => {
        console.warn(`[diy] 组件 ${type} 加载失败：`, error)
        fetched[type] = null
      })
  }
}
