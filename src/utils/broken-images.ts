import { reactive } from 'vue'

const broken = reactive(new Set<string>())

/** A picture that failed once gives way to its placeholder everywhere, until the app starts anew. */
export function markImgBroken(address: string): void {
  broken.add(address)
}

export function isImgBroken(address: string): boolean {
  return broken.has(address)
}
