import type { Component } from 'vue'
import HomePage from '@/pages/index.page.vue'
import { bringBackLasting } from '@/platform/storage-backup'
import type { PageQuery } from '@/platform/pages'
import { pageFileOf, type RoutePath } from '@/routes'

/** What guests see in the place of a page: its own words, or those of the router's question. */
interface GuestTexts {
  title?: (query: PageQuery) => string
  text?: string
  hint?: string
}

declare module 'vue' {
  interface ComponentCustomOptions {
    /** Of a page: it is for signed-in users, also where its route is open to all. */
    guest?: GuestTexts
    /** Of a page: it holds nothing but the user's own, and starts anew with each session. */
    followsSession?: boolean
  }
}

export type PageComponent = Component & { guest?: GuestTexts; followsSession?: boolean }

/** A form reads what is kept as it is set up. */
const isBroughtBack = bringBackLasting()

/** The home tab is at hand; the others, and the list of them, are fetched when they are needed. */
export async function loadPage(route: RoutePath): Promise<PageComponent> {
  if (route === 'pages/index/index') return HomePage
  const [{ pageFiles }] = await Promise.all([import('./page-files'), import('./globals'), isBroughtBack])
  if (import.meta.env.DEV && route.startsWith('dev/')) return (await import('@/dev/parts.vue')).default
  const load = pageFiles[`../${pageFileOf(route)}`] ?? pageFiles['../pages/not-found.page.vue']!
  return (await load()).default
}
