import { readonly, ref } from 'vue'
import { getStored, setStored } from '@/platform/storage'
import { markSession } from './current-user'

const BUMP_PAUSE_MS = 300

const storedEpoch = Number(getStored('dataEpoch'))
const epoch = ref(storedEpoch > 0 && storedEpoch < Infinity ? storedEpoch : 1)
let lastBump = { at: -Infinity, isSameSession: () => false }

/** Grows when the user, the company or the user's rights change. Watch it to load their data again. */
export const dataEpoch = readonly(epoch)

/**
 * Call this after a change of the user, the company or the user's rights. Several places report the same change, so
 * calls in quick succession count as one, unless the user or the company has changed again.
 */
export function bumpDataEpoch(): void {
  const now = performance.now()
  if (now - lastBump.at < BUMP_PAUSE_MS && lastBump.isSameSession()) return
  lastBump = { at: now, isSameSession: markSession() }
  epoch.value++
  setStored('dataEpoch', epoch.value)
}
