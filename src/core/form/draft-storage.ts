import { type Id, isSameId } from '@/core/format/id'
import { currentStoredUserId } from '@/core/session/current-user'
import { getStored, removeStored, setStored } from '@/platform/storage'
import type { StoredValues } from '@/stored-keys'
import type { StoredFields } from './form-fields'
import type { Attempt } from './submit-guard'

/** A stored form, with the types that `stored-keys.ts` can't import. */
export type FormDraft = StoredValues['formDrafts'][number] & { fields?: StoredFields; attempt?: Attempt }

const DRAFT_LIFE_MS = 24 * 3_600_000
const isRecent = (at: number) => Date.now() - at < DRAFT_LIFE_MS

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
  return (
    readUnsaved().some(({ attempt }) => attempt) || readDrafts().some((draft) => draft.user === user && draft.attempt)
  )
}

export function readDrafts(): FormDraft[] {
  const drafts = getStored('formDrafts') as FormDraft[] | ''
  return Array.isArray(drafts) ? drafts.filter(({ at }) => isRecent(at)) : []
}

export function writeDrafts(drafts: FormDraft[]): void {
  if (drafts.length) setStored('formDrafts', drafts)
  else if (getStored('formDrafts')) removeStored('formDrafts')
}

// ---- what the back end lacks of its drafts (草稿)

interface UnsavedPart {
  /** The newest content of the draft. Undefined if the back end has it. */
  payload?: object
  /** An unanswered attempt to publish the draft. */
  attempt?: Attempt
}

const MAX_UNSAVED = 10

const readUnsaved = () => (getStored('unsavedDrafts') || []) as (UnsavedPart & { id: Id; at: number })[]

/** Whether the user has discarded the values that were sent. Only the errand is still remembered. */
export const isGivenUp = (attempt?: Attempt): boolean => Boolean(attempt && !attempt.words)

export function unsavedPartOf(draftId: Id): UnsavedPart {
  const found = readUnsaved().find(({ id }) => isSameId(id, draftId))
  return found && !isRecent(found.at) ? { attempt: found.attempt } : { ...found }
}

/** Without a second argument, the phone forgets the draft. */
export function storeUnsavedPart(draftId: Id, { payload, attempt }: UnsavedPart = {}): void {
  const others = readUnsaved().filter(({ id }) => !isSameId(id, draftId))
  const own = payload || attempt ? [{ id: draftId, payload, attempt, at: Date.now() }] : []
  setStored('unsavedDrafts', [...own, ...others].slice(0, MAX_UNSAVED))
}

/** Forgets what was typed since the last save. An unanswered attempt to publish the draft is still in doubt. */
export function forgetUnsavedChanges(draftId: Id): void {
  storeUnsavedPart(draftId, { attempt: unsavedPartOf(draftId).attempt })
}

/**
 * Call this once a form is published: its attempts are no longer in doubt. Also removes them from stored forms that the
 * user has given up.
 */
export function forgetAttempts(...settled: (Attempt | undefined)[]): void {
  const errands = settled.map((attempt) => attempt?.errand.id)
  const isSettled = (attempt?: Attempt) => Boolean(attempt) && errands.includes(attempt!.errand.id)
  const forget = <T extends object>(stored: T) => ({ ...stored, attempt: undefined })
  setStored(
    'unsavedDrafts',
    readUnsaved().map((draft) => (isSettled(draft.attempt) ? forget(draft) : draft)),
  )
  writeDrafts(readDrafts().map((form) => (isSettled(form.attempt) && isGivenUp(form.attempt) ? forget(form) : form)))
}
