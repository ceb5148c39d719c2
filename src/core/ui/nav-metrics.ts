import { systemInfo } from '@/platform/system'

export interface NavBarMetrics {
  statusBarHeight: number
  navBarHeight: number
  totalHeight: number
  // Mini programs have a capsule at the top right, a block of system buttons. This app has none: constant values.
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
