import { currentStoredUserId } from '@/core/session/session'
import { getStored, removeStored, setStored } from '@/platform/storage'
import type { StoredValues } from '@/stored-keys'

export type FormDraft = StoredValues['formDrafts'][number]

const KEPT_MS = 24 * 3_600_000

/** Forms that were open when their user signed out keep nothing any more. */
export let signOuts = 0

/** For a user who signs out. */
export function forgetFormDrafts(): void {
  signOuts++
  const user = currentStoredUserId()
  writeDrafts(readDrafts().filter((draft) => draft.user !== user))
}

/** Whether something that the user has sent may have arrived without an answer. */
export function hasLostAnswer(): boolean {
  const user = currentStoredUserId()
  return getStored('draftAttempts').length > 0 || readDrafts().some((draft) => draft.user === user && draft.attempt)
}

export function readDrafts(): FormDraft[] {
  const drafts = getStored('formDrafts')
  return Array.isArray(drafts) ? drafts.filter(({ at }) => Date.now() - at < KEPT_MS) : []
}

export function writeDrafts(drafts: FormDraft[]): void {
  if (drafts.length) setStored('formDrafts', drafts)
  else if (getStored('formDrafts')) removeStored('formDrafts')
}
