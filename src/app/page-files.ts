import type { Component } from 'vue'

/** The pages by their files, each a chunk of its own. */
export const pageFiles = import.meta.glob<{ default: Component }>('../pages*/**/*.page.vue')
