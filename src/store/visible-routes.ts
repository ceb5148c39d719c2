import { ref, shallowRef } from 'vue'
import { fetchBootstrap, fetchVisibleRoutes, type BootstrapInfo, type VisibleRoute } from '@/api/home'
import { createCachedFetch } from '@/core/request/cached-fetch'
import { createRequestTicket } from '@/core/request/request-ticket'

type RouteSet = ReadonlySet<string>

const bootstrap = createCachedFetch(fetchBootstrap)

/** Loads the visible routes, the tab bar and the theme in one request. null after a failure. */
export function loadBootstrap(): Promise<BootstrapInfo | null> {
  return bootstrap.load().catch(() => null)
}

export function resetBootstrapCache(): void {
  bootstrap.forget()
}

const loads = createRequestTicket()
let pending: Promise<RouteSet | null> | undefined
const visible = shallowRef<RouteSet | null>(null)
const loginState = ref<boolean | null>(null)

/** The pages that the back end lets this user open. null after a failure. */
export async function loadVisibleRoutes(force = false): Promise<RouteSet | null> {
  if (force) resetVisibleRoutes()
  if (visible.value) return visible.value
  pending ??= requestVisibleRoutes()
  return pending
}

/**
 * Call this when the session has changed. Requests that are still running answer their callers, but the result is not
 * cached.
 */
export function resetVisibleRoutes(): void {
  resetBootstrapCache()
  loads.invalidate()
  pending = undefined
  visible.value = null
  loginState.value = null
}

async function requestVisibleRoutes(): Promise<RouteSet | null> {
  const ticket = loads.begin()
  const answer = await loadBootstrap()
  const routes = answer ? routeSet(answer.routes) : await fetchVisibleRoutes().then(routeSet, () => null)
  if (loads.isCurrent(ticket)) {
    pending = undefined
    visible.value = routes
    loginState.value = answer?.loggedIn == null ? null : /^(true|1)$/.test(String(answer.loggedIn))
  }
  return routes
}

/** An answer without rows means that nothing is visible. */
function routeSet(rows: VisibleRoute[] | null | undefined): RouteSet {
  const list = Array.isArray(rows) ? rows : []
  return new Set(list.map(({ routePath }) => (routePath ?? '').trim()).filter(Boolean))
}

/** Whether the user is signed in according to the back end. null if it did not say. */
export function serverLoginState(): boolean | null {
  return loginState.value
}

/** Everything is visible until the back end has said otherwise. */
export function isRouteVisible(address: string): boolean {
  return visible.value?.has(address) ?? true
}
