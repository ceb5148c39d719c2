import type { Numeric } from '@/core/format/numbers'
import { get } from '@/core/request/request'
import { getList } from './lists'

export interface VisibleRoute {
  routePath?: string | null
}

/** What the back end decides before any page opens. */
export interface BootstrapInfo {
  /** Missing if the back end does not say. */
  loggedIn?: boolean | Numeric
  routes?: VisibleRoute[] | null
  tabbar?: TabbarConfig | null
  theme?: ThemeAnswer | null
}

/** The theme's index in the app's list of colours. */
export interface ThemeAnswer {
  theme?: number | string | null
}

export interface TabbarConfig {
  /** 1 icons and texts, 2 icons only, 3 texts only. */
  type?: Numeric
  backgroundColor?: string | null
  textColor?: string | null
  /** For the tab of the current page, and for the button in the middle. */
  textHoverColor?: string | null
  /** 0: the app keeps its own tab bar. */
  isAuto?: Numeric
  list?: TabbarLink[] | null
}

export interface TabbarLink {
  linkUrl: string
  text?: string | null
  iconUrl?: string | null
  selectedIconUrl?: string | null
  isShow?: Numeric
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
