import type { Id } from '@/core/format/id'
import { currentStoredUserId } from '@/core/session/current-user'
import { getStored, removeStored, setStored } from '@/platform/storage'
import type { StoredValues } from '@/stored-keys'
import type { Attempt } from './submit-guard'

export type FormDraft = StoredValues['formDrafts'][number]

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
  const drafts = getStored('formDrafts')
  return Array.isArray(drafts) ? drafts.filter(({ at }) => isRecent(at)) : []
}

export function writeDrafts(drafts: FormDraft[]): void {
  if (drafts.length) setStored('formDrafts', drafts)
  else if (getStored('formDrafts')) removeStored('formDrafts')
}

// ---- forms with a draft in the back end (草稿): the phone stores what that lacks

interface UnsavedPart {
  /** What the draft would contain if it was saved now. Undefined if it was. */
  payload?: object
  /** An unanswered attempt to publish the draft. */
  attempt?: Attempt
}

const MAX_UNSAVED = 10

const readUnsaved = () => getStored('unsavedDrafts') || []

/** Whether the user has given up what was sent. If they fill in the form again, that is another submission. */
export const isGivenUp = (attempt?: Attempt): boolean => Boolean(attempt && !attempt.words)

const isSameId = (a: Id, b: Id) => String(a) === String(b)

export function unsavedPartOf(draftId: Id): UnsavedPart {
  const { payload, attempt, at = 0 } = readUnsaved().find(({ id }) => isSameId(id, draftId)) ?? {}
  return { payload: isRecent(at) ? payload : undefined, attempt: attempt as Attempt | undefined }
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

/** Call this once a form is published: its attempts are no longer in doubt. Forms that gave them up forget them, too. */
export function forgetAttempts(...settled: (Attempt | undefined)[]): void {
  const errands = settled.flatMap((attempt) => (attempt ? attempt.errand.id : []))
  const isSettled = (attempt?: Attempt) => attempt && errands.includes(attempt.errand.id)
  const unsaved = readUnsaved().map((draft) =>
    isSettled(draft.attempt as Attempt | undefined) ? { ...draft, attempt: undefined } : draft,
  )
  setStored('unsavedDrafts', unsaved)
  const forms = readDrafts().map((draft) => {
    const attempt = draft.attempt as Attempt | undefined
    return isSettled(attempt) && isGivenUp(attempt) ? { ...draft, attempt: undefined } : draft
  })
  writeDrafts(forms)
}
