import { currentStoredUserId } from '@/core/session/current-user'
import { getSecret, removeSecret, setSecret } from '@/platform/secure-storage'
import { getStored, removeStored, setStored, storedKeys } from '@/platform/storage'

// The drafts of the forms in the farmer payment service, and the invoice titles that the user has used. No function
// here rejects: without a draft, a form is simply empty.

const FORMS = ['role', 'register', 'bank', 'qualification', 'titles'] as const
type DraftForm = (typeof FORMS)[number]
type DraftKey = `tpyDraft:${string}`

/** The role that a form was filled in for. "default" if the form is the same for both. */
const ROLES = ['default', 'FARMER', 'BROKER'] as const
type DraftRole = (typeof ROLES)[number]

/** Drafts with identity card numbers or bank accounts are in the phone's key store. */
const isSecret = (key: DraftKey) => /^tpyDraft:.*:(register|bank|titles):\w+$/.test(key)

/** Drafts that the key store could not take. They last until the app is closed. */
const memory = new Map<DraftKey, object>()

function draftKey(form: DraftForm, role: DraftRole): DraftKey {
  return `tpyDraft:${currentStoredUserId('anonymous')}:${form}:${role}`
}

export async function loadLocalDraft<T extends object>(
  form: DraftForm,
  role: DraftRole = 'default',
): Promise<T | null> {
  const key = draftKey(form, role)
  const draft = memory.get(key) ?? (await read(key).catch(() => null))
  return typeof draft === 'object' ? (draft as T) : null
}

async function read(key: DraftKey): Promise<unknown> {
  if (!isSecret(key)) return getStored(key)
  await secureOldDrafts()
  return JSON.parse((await getSecret(key)) || 'null')
}

export async function saveLocalDraft(form: DraftForm, draft: object, role: DraftRole = 'default'): Promise<void> {
  const key = draftKey(form, role)
  memory.delete(key)
  await write(key, draft).catch(() => memory.set(key, { ...draft }))
}

async function write(key: DraftKey, draft: object): Promise<void> {
  if (isSecret(key)) await setSecret(key, JSON.stringify(draft))
  else setStored(key, draft)
}

export async function removeLocalDraft(form: DraftForm, role: DraftRole = 'default'): Promise<void> {
  await remove(draftKey(form, role))
}

async function remove(key: DraftKey): Promise<void> {
  memory.delete(key)
  removeStored(key)
  if (isSecret(key)) await removeSecret(key).catch(() => {})
}

/** Deletes the drafts of a user who signs out. When a session only expires, they stay. */
export async function forgetLocalDrafts(): Promise<void> {
  const keys = FORMS.flatMap((form) => ROLES.map((role) => draftKey(form, role)))
  await secureOldDrafts()
  await Promise.all(keys.map(remove))
}

let securing: Promise<unknown> | undefined

/** Moves secret drafts to the key store. Earlier versions of the app had all drafts in plain storage. */
export function secureOldDrafts(): Promise<unknown> {
  securing ??= Promise.all((storedKeys() as DraftKey[]).filter(isSecret).map(secure))
  return securing
}

async function secure(key: DraftKey): Promise<void> {
  try {
    await setSecret(key, JSON.stringify(getStored(key)))
    removeStored(key)
  } catch {
    // tried again at the next start
  }
}
