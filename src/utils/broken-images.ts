import { reactive } from 'vue'

const broken = reactive(new Set<string>())

/** Call this when a picture has failed to load. Its placeholder is then shown everywhere until the app restarts. */
export function markImgBroken(address: string): void {
  broken.add(address)
}

export function isImgBroken(address: string): boolean {
  return broken.has(address)
}
