import { currentStoredUserId } from '@/core/session/session'
import { getStored, removeStored, setStored } from '@/platform/storage'
import type { StoredValues } from '@/stored-keys'

export type FormDraft = StoredValues['formDrafts'][number]

const DRAFT_LIFE_MS = 24 * 3_600_000

/** The number of sign-outs since the app started. Forms that were open at a sign-out no longer store anything. */
export let signOuts = 0

/** For signing out: removes the user's drafts. */
export function forgetFormDrafts(): void {
  signOuts++
  const user = currentStoredUserId()
  writeDrafts(readDrafts().filter((draft) => draft.user !== user))
}

/**
 * Removes the stored forms with this `draftExtra` (see `use-form`). Called once the back end has the same values: an
 * old copy on the phone must not replace them.
 */
export function forgetFormsWith(draftExtra: unknown): void {
  writeDrafts(readDrafts().filter(({ along }) => String(along) !== String(draftExtra)))
}

/** Whether one of the user's submissions may have arrived although no answer came. */
export function hasLostAnswer(): boolean {
  const user = currentStoredUserId()
  return getStored('draftAttempts').length > 0 || readDrafts().some((draft) => draft.user === user && draft.attempt)
}

export function readDrafts(): FormDraft[] {
  const drafts = getStored('formDrafts')
  return Array.isArray(drafts) ? drafts.filter(({ at }) => Date.now() - at < DRAFT_LIFE_MS) : []
}

export function writeDrafts(drafts: FormDraft[]): void {
  if (drafts.length) setStored('formDrafts', drafts)
  else if (getStored('formDrafts')) removeStored('formDrafts')
}
