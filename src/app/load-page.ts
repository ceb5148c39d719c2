import type { Component } from 'vue'
import HomePage from '@/pages/index/index.vue'
import type { RoutePath } from '@/routes'

/** The home tab is at hand; the others, and the list of them, are fetched when they are needed. */
export async function loadPage(route: RoutePath): Promise<Component> {
  if (route === 'pages/index/index') return HomePage
  if (import.meta.env.DEV && route.startsWith('dev/')) return (await import('@/dev/parts.vue')).default
  const [{ pageFiles }] = await Promise.all([import('./page-files'), import('./globals')])
  const load = pageFiles[`../${route}.vue`] ?? pageFiles['../pages/not-found/index.vue']!
  return (await load()).default
}
