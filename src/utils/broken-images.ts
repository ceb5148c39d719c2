import { reactive } from 'vue'

const broken = reactive(new Set<string>())

/**
 * Call this when a picture has failed to load. Until the app restarts, pages then show a placeholder or nothing in its
 * place.
 */
export function markImgBroken(address: string): void {
  broken.add(address)
}

export function isImgBroken(address: string): boolean {
  return broken.has(address)
}
