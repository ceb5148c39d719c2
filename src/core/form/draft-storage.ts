import type { Id } from '@/core/format/id'
import { currentStoredUserId } from '@/core/session/current-user'
import { getStored, removeStored, setStored } from '@/platform/storage'
import type { StoredValues } from '@/stored-keys'
import type { StoredFields } from './form-fields'
import type { Attempt } from './submit-guard'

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

/** Whether one of the user's submissions may have arrived although no answer came. */
export function hasLostAnswer(): boolean {
  const user = currentStoredUserId()
  return readAttempts().length > 0 || readDrafts().some((draft) => draft.user === user && draft.attempt)
}

export function readDrafts(): FormDraft[] {
  const drafts = getStored('formDrafts')
  return Array.isArray(drafts) ? drafts.filter(({ at }) => Date.now() - at < DRAFT_LIFE_MS) : []
}

export function writeDrafts(drafts: FormDraft[]): void {
  if (drafts.length) setStored('formDrafts', drafts)
  else if (getStored('formDrafts')) removeStored('formDrafts')
}

// ---- forms with a draft in the back end (草稿)

const MAX_ATTEMPTS = 10
const readAttempts = () => getStored('draftAttempts') || []
const isSameId = (a: unknown, b: Id) => String(a) === String(b)

/** The unanswered attempt to publish this draft. */
export function attemptOf(draftId: Id): Attempt | undefined {
  return readAttempts().find(({ id }) => isSameId(id, draftId))?.attempt as Attempt | undefined
}

export function storeAttempt(draftId: Id, attempt?: Attempt): void {
  const others = readAttempts().filter(({ id }) => !isSameId(id, draftId))
  setStored('draftAttempts', attempt ? [{ id: draftId, attempt }, ...others].slice(0, MAX_ATTEMPTS) : others)
}

/** Call this once a form is published: its attempts are no longer in doubt. Given-up forms forget them, too. */
export function forgetAttempts(...settled: (Attempt | undefined)[]): void {
  const errands = settled.map((attempt) => attempt?.errand.id)
  const isSettled = (attempt?: object) => errands.includes((attempt as Attempt | undefined)?.errand.id)
  const others = readAttempts().filter(({ attempt }) => !isSettled(attempt))
  setStored('draftAttempts', others)
  const isGivenUp = ({ attempt }: FormDraft) => isSettled(attempt) && !(attempt as Attempt | undefined)?.words
  writeDrafts(readDrafts().map((draft) => (isGivenUp(draft) ? { ...draft, attempt: undefined } : draft)))
}

/**
 * Removes the forms that are stored with this draft, and returns their unsaved values. Call this when the draft is
 * opened, published or deleted: old values must not come back later. While an attempt to publish the draft is in doubt,
 * the phone still stores the id for these forms, so that they can warn the user.
 */
export function takeStoredValues(draftId: Id): object | undefined {
  const drafts = readDrafts()
  const isInDoubt = Boolean(attemptOf(draftId))
  const hasDraft = ({ along }: FormDraft) => isSameId(along, draftId)
  const strip = (draft: FormDraft) => (isInDoubt ? { ...draft, fields: undefined, attempt: undefined } : [])
  writeDrafts(drafts.flatMap((draft) => (hasDraft(draft) ? strip(draft) : draft)))
  const found = drafts.find((draft) => draft.fields && hasDraft(draft))
  return (found?.fields as StoredFields | undefined)?.typed
}
