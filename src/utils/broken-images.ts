import { reactive } from 'vue'

const broken = reactive(new Set<string>())

/** After a picture has failed to load, its placeholder is shown everywhere until the app restarts. */
export function markImgBroken(address: string): void {
  broken.add(address)
}

export function isImgBroken(address: string): boolean {
  return broken.has(address)
}
