import type { Component } from 'vue'

/** The import of each page by its file. Each page is a chunk of its own. */
export const pageFiles = import.meta.glob<{ default: Component }>('../pages*/**/*.page.vue')
