import type { Component } from 'vue'
import HomePage from '@/pages/index.page.vue'
import type { PageQuery } from '@/platform/pages'
import { restoreBackup } from '@/platform/storage-backup'
import { pageFileOf, type RoutePath } from '@/routes'

/**
 * What guests see instead of a page. By default, the title comes from `routes.ts` and the text from `utils/router.ts`.
 */
interface GuestTexts {
  title?: (query: PageQuery) => string
  text?: string
  hint?: string
}

declare module 'vue' {
  interface ComponentCustomOptions {
    /** Makes this a page for signed-in users, even if its route is open to guests. Guests see these texts instead. */
    guest?: GuestTexts
    /**
     * For a public page that also shows the user's own data, such as the home tab. It is set up again when the user or
     * the company changes.
     */
    followsSession?: boolean
  }
}

export type PageComponent = Component & { guest?: GuestTexts; followsSession?: boolean }

/** All pages except the home tab wait for this, because forms read their stored drafts in their setup. */
const backupRestored = restoreBackup()

/** Loads a page. The home tab is part of the main bundle. All other pages are fetched when they are needed. */
export async function loadPage(route: RoutePath): Promise<PageComponent> {
  if (route === 'pages/index/index') return HomePage
  const [{ pageFiles }] = await Promise.all([import('./page-files'), import('./globals'), backupRestored])
  if (import.meta.env.DEV && route.startsWith('dev/')) return (await import('@/dev/parts.vue')).default
  const load = pageFiles[`../${pageFileOf(route)}`] ?? pageFiles['../pages/not-found.page.vue']!
  return (await load()).default
}
