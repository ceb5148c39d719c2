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
  writeFormDrafts(readFormDrafts().filter((draft) => draft.user !== user))
  writeUnsaved(readUnsaved().filter((draft) => draft.user !== user))
}

/** Whether one of the user's submissions may have arrived although no answer came. */
export function hasLostAnswer(): boolean {
  const user = currentStoredUserId()
  const stored = [...readFormDrafts(), ...readUnsaved().filter(({ at }) => isRecent(at))]
  return stored.some((draft) => draft.user === user && draft.attempt)
}

export function readFormDrafts(): FormDraft[] {
  const drafts = getStored('formDrafts') as FormDraft[] | ''
  return Array.isArray(drafts) ? drafts.filter(({ at }) => isRecent(at)) : []
}

export const writeFormDrafts = (drafts: FormDraft[]) => write('formDrafts', drafts)

function write(key: 'formDrafts' | 'unsavedDrafts', drafts: StoredValues[typeof key]): void {
  if (drafts.length) setStored(key, drafts)
  else if (getStored(key)) removeStored(key)
}

// ---- drafts of the back end (草稿): what was not saved to them

interface UnsavedPart {
  /** The newest content of the draft. Undefined if the back end has it. */
  payload?: object
  /** An unanswered attempt to publish the draft. */
  attempt?: Attempt
}

const MAX_UNSAVED = 10

/** The content of a draft is kept for one day, an unanswered attempt for longer. */
function readUnsaved() {
  const drafts = (getStored('unsavedDrafts') || []) as (UnsavedPart & { user: string; id: Id; at: number })[]
  return drafts.map((draft) => (isRecent(draft.at) ? draft : { ...draft, payload: undefined }))
}
const writeUnsaved = (drafts: ReturnType<typeof readUnsaved>) => write('unsavedDrafts', drafts)

/** The signed-in user. Once the session has expired, still the same one: their form stays open until they sign in. */
const lastUser = () => currentStoredUserId(getStored('lastUserId'))

/** Whether the user has discarded the values of this attempt, `words`. Only its errand is still remembered. */
export const isGivenUp = (attempt?: Attempt): boolean => Boolean(attempt && !attempt.words)

export function unsavedPartOf(draftId: Id): UnsavedPart {
  const user = lastUser()
  return { ...readUnsaved().find((draft) => draft.user === user && isSameId(draft.id, draftId)) }
}

/** Without a second argument, the phone forgets the draft. */
export function storeUnsavedPart(draftId: Id, { payload, attempt }: UnsavedPart = {}, user = lastUser()): void {
  const others = readUnsaved().filter(({ id }) => !isSameId(id, draftId))
  const own = payload || attempt ? [{ user, id: draftId, payload, attempt, at: Date.now() }] : []
  writeUnsaved([...own, ...others].slice(0, MAX_UNSAVED))
}

/** Forgets what was typed since the last save. An unanswered attempt to publish the draft is still in doubt. */
export function forgetUnsavedChanges(draftId: Id): void {
  storeUnsavedPart(draftId, { attempt: unsavedPartOf(draftId).attempt })
}

/**
 * Call this once a form is published: its attempts are no longer in doubt. Also removes them from stored forms that the
 * user has given up. The published form itself is removed by `useForm`, once the user has seen the message.
 */
export function forgetAttempts(...settled: (Attempt | undefined)[]): void {
  const errands = settled.map((attempt) => attempt?.errand.id)
  const isSettled = (attempt?: Attempt) => Boolean(attempt) && errands.includes(attempt!.errand.id)
  const forget = <T extends object>(stored: T) => ({ ...stored, attempt: undefined })
  writeUnsaved(readUnsaved().map((draft) => (isSettled(draft.attempt) ? forget(draft) : draft)))
  writeFormDrafts(
    readFormDrafts().map((form) => (isSettled(form.attempt) && isGivenUp(form.attempt) ? forget(form) : form)),
  )
}
