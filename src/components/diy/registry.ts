import { type Component, shallowReactive } from 'vue'
import type { DiyItem, DiyStyle } from '@/api/diy'
import { lazily } from '@/platform/import-retry'

/** How the items of a type are drawn. Each widget has a file of its own in `widgets/`. */
export interface DiyWidget {
  /** Of its items. */
  type: string
  /** Of what the home tab shows at first; the others are fetched when a page needs them, from `widget-files.ts`. */
  component?: Component
  /** What its box is like, as far as a designer leaves it open. */
  box?: DiyStyle
  /** A margin, padding or corner that its designer has emptied is none, not the usual one. */
  emptyIsNone?: boolean
  /** Of its content, in rpx. So much room is kept while it is on the way: the closer, the calmer the page. */
  height?: number | ((item: DiyItem) => number)
  /** Left out when the back end found nothing to show in it. */
  skipEmpty?: boolean
  /** Nothing would be seen of it: it has no words for that. */
  isEmpty?(item: DiyItem): boolean
  /** The type of the widget that continues its card when it comes next. */
  joins?: string
}

const files = import.meta.glob<DiyWidget>('./widgets/*.ts', { eager: true, import: 'default' })
const widgets = new Map(Object.values(files).map((widget) => [widget.type, widget]))

/** Items of other types are left out. */
export function diyWidgetOf({ type = '' }: DiyItem): DiyWidget | undefined {
  return widgets.get(type)
}

/** Those that are fetched, by their types; null: it did not come. */
const fetched = shallowReactive<Record<string, Component | null>>({})

/** Undefined while it is on the way. */
export function diyComponentOf(item: DiyItem): Component | null | undefined {
  return diyWidgetOf(item)?.component ?? fetched[item.type!]
}

export const loadWidgetFiles = lazily(() => import('./widget-files'))

const fetchComponent = lazily(async (type: string) => {
  const { widgetFiles } = await loadWidgetFiles()
  return (await widgetFiles[type]!()).default
})

/** Fetches the widgets of these items. One that did not come is asked for again. */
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
