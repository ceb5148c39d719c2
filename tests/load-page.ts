import { type Component, h } from 'vue'
import type { RoutePath } from '@/routes'
import '@/app/styles/page-elements.css'

// Replaces app/load-page in browser tests: see vitest.config.ts.

/** The pages that a test is about. Every other page shows its route. */
export const pages: Partial<Record<RoutePath, Component>> = {}

export async function loadPage(route: RoutePath): Promise<Component> {
  return pages[route] ?? (() => h('h1', route))
}
