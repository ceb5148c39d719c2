import type { Numeric } from '@/core/format/numbers'
import { get } from '@/core/request/request'
import { getList } from './lists'

export interface VisibleRoute {
  routePath?: string | null
}

/** What the app needs from the back end when it starts. One request loads it all. */
export interface BootstrapInfo {
  /** Whether the back end accepts the session. Missing: unknown. */
  loggedIn?: boolean | Numeric
  /** The pages that the back end lets this user open. */
  routes?: VisibleRoute[] | null
  tabbar?: TabbarConfig | null
  theme?: ThemeAnswer | null
}

export interface ThemeAnswer {
  /** A value of `themeColorOptions`. */
  theme?: number | string | null
}

export interface TabbarConfig {
  /** 1: icons and texts, 2: only icons, 3: only texts. */
  type?: Numeric
  backgroundColor?: string | null
  textColor?: string | null
  /** The text colour of the current tab, and the colour of the button in the middle. */
  textHoverColor?: string | null
  /** 0: the app shows its own tab bar instead of this one. */
  isAuto?: Numeric
  list?: TabbarLink[] | null
}

export interface TabbarLink {
  linkUrl: string
  text?: string | null
  iconUrl?: string | null
  selectedIconUrl?: string | null
  /** 0: hidden. */
  isShow?: Numeric
  /** 1: the button in the middle, which opens the publish sheet. */
  isCenter?: Numeric
}

export function fetchBootstrap(): Promise<BootstrapInfo | null> {
  return get('app/home/bootstrap', {}, { showError: false })
}

export function fetchTheme(): Promise<ThemeAnswer | null> {
  return get('app/home/theme', {}, { showError: false })
}

export function fetchTabbar(): Promise<TabbarConfig | null> {
  return get('app/home/tabbar', {}, { showError: false })
}

export function fetchVisibleRoutes(): Promise<VisibleRoute[]> {
  return getList('app/route/visible', {}, { showError: false })
}
