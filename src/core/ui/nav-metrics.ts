import { systemInfo } from '@/platform/system'

export interface NavBarMetrics {
  statusBarHeight: number
  navBarHeight: number
  totalHeight: number
  // For the capsule, a block of system buttons that mini programs have at the top right. This app has none, so these
  // values never change.
  capsuleRight: number
  capsuleWidth: number
  capsuleBottomOffset: number
  hasCapsule: boolean
}

export const navBodyHeight = 44

let metrics: NavBarMetrics | undefined

/** The heights of the status bar and the navigation bar, in px. */
export function getNavBarMetrics(): NavBarMetrics {
  return (metrics ??= measure())
}

/** The top offset of sticky bars under the navigation bar. */
export function navBarBottomPx(): string {
  return `${getNavBarMetrics().totalHeight}px`
}

function measure(): NavBarMetrics {
  const statusBarHeight = readStatusBarHeight()
  return {
    statusBarHeight,
    navBarHeight: navBodyHeight,
    totalHeight: statusBarHeight + navBodyHeight,
    capsuleRight: 0,
    capsuleWidth: 0,
    capsuleBottomOffset: navBodyHeight,
    hasCapsule: false,
  }
}

function readStatusBarHeight(): number {
  try {
    return Number(systemInfo().statusBarHeight) || 0
  } catch {
    return 0
  }
}
