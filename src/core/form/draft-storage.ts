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
 * Removes the stored forms with this `draftExtra` (see `use-form`). Call this once the back end has saved or deleted
 * their values: an old copy on the phone must not bring others back. With `keepAttempts`, submissions that may have
 * arrived are still remembered.
 */
export function forgetFormsWith(draftExtra: unknown, { keepAttempts = false } = {}): void {
  const left = readDrafts().flatMap((draft) => {
    if (!draft.along || String(draft.along) !== String(draftExtra)) return draft
    return keepAttempts && draft.attempt ? { ...draft, fields: undefined, along: undefined } : []
  })
  writeDrafts(left)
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
