import type { TabbarConfig, TabbarLink } from '@/api/home'
import { ThemePalette } from '@/core/ui/theme'

export interface TabBar {
  items: TabItem[]
  hasIcons: boolean
  hasTexts: boolean
  background: string
  color: string
  activeColor: string
}

export interface TabItem {
  path: string
  text: string
  /** '' if the configuration has none. */
  iconUrl: string
  selectedIconUrl: string
  /** Opens the publish sheet in place of a page. */
  center: boolean
}

/** The tabs of the app's own bar. `icon` names pictures in /static/tabbar: "home" is home.png or home-on.png. */
const DEFAULT_TAB_ITEMS: (TabbarLink & { icon: string })[] = [
  { linkUrl: '/pages/index/index', text: '首页', icon: 'home' },
  { linkUrl: '/pages/hall/purchase', text: '需求', icon: 'demand' },
  { linkUrl: '/pages/publish/index', text: '发布', icon: 'pub', isCenter: 1 },
  { linkUrl: '/pages/task/index', text: '订单', icon: 'task' },
  { linkUrl: '/pages/mine/index', text: '我的', icon: 'mine' },
]

/** Whether the back end's tab bar replaces the app's own. */
export function isUsable({ isAuto, list }: TabbarConfig): boolean {
  return String(isAuto) !== '0' && Boolean(list?.length)
}

/** The tab bar for a configuration, or the app's own bar if there is none. */
export function tabBarFrom(config: TabbarConfig = {}): TabBar {
  const { type, list } = config
  return {
    items: (list ?? DEFAULT_TAB_ITEMS).flatMap((item) => (String(item.isShow) === '0' ? [] : itemFrom(item))),
    hasIcons: Number(type) !== 3,
    hasTexts: Number(type) !== 2,
    background: config.backgroundColor || '#ffffff',
    color: config.textColor || ThemePalette.textSub,
    activeColor: config.textHoverColor || ThemePalette.primary,
  }
}

function itemFrom({ linkUrl, text, iconUrl, selectedIconUrl, isCenter }: TabbarLink): TabItem {
  return {
    path: linkUrl,
    text: text ?? '',
    iconUrl: iconUrl || '',
    selectedIconUrl: selectedIconUrl || '',
    center: Number(isCenter) === 1,
  }
}

/**
 * The app's own picture for a tab, for use if the back end has configured none. '' if the app's own bar has no such tab.
 */
export function builtInIcon(path: string, active: boolean): string {
  const item = DEFAULT_TAB_ITEMS.find(({ linkUrl }) => linkUrl === path)
  return item ? `/static/tabbar/${item.icon}${active ? '-on' : ''}.png` : ''
}
