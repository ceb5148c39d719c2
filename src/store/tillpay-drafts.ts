import { currentStoredUserId } from '@/core/session/session'
import { getSecret, removeSecret, setSecret } from '@/platform/secure-storage'
import { getStored, removeStored, setStored, storedKeys } from '@/platform/storage'

// What a user has typed into the forms of the farmer payment service, until it is sent, and the invoice titles that he
// has used. No call rejects: without its draft a form is merely empty.

const FORMS = ['role', 'register', 'bank', 'qualification', 'titles'] as const
type DraftForm = (typeof FORMS)[number]
type DraftKey = `tpyDraft:${string}`

/** For which role the form was filled in, where that makes a difference. */
const ROLES = ['default', 'FARMER', 'BROKER'] as const
type DraftRole = (typeof ROLES)[number]

/** Some hold the numbers of identity and bank cards, so their drafts lie in the phone's key store. */
const isSecret = (key: DraftKey) => /^tpyDraft:.*:(register|bank|titles):\w+$/.test(key)

/** What a broken key store has not taken lasts until the app is closed. */
const unkept = new Map<DraftKey, object>()

function draftKey(form: DraftForm, role: DraftRole): DraftKey {
  return `tpyDraft:${currentStoredUserId('anonymous')}:${form}:${role}`
}

export async function loadLocalDraft<T extends object>(
  form: DraftForm,
  role: DraftRole = 'default',
): Promise<T | null> {
  const key = draftKey(form, role)
  const draft = unkept.get(key) ?? (await read(key).catch(() => null))
  return typeof draft === 'object' ? (draft as T) : null
}

async function read(key: DraftKey): Promise<unknown> {
  if (!isSecret(key)) return getStored(key)
  await secureOldDrafts()
  return JSON.parse((await getSecret(key)) || 'null')
}

export async function saveLocalDraft(form: DraftForm, draft: object, role: DraftRole = 'default'): Promise<void> {
  const key = draftKey(form, role)
  unkept.delete(key)
  await write(key, draft).catch(() => unkept.set(key, { ...draft }))
}

async function write(key: DraftKey, draft: object): Promise<void> {
  if (isSecret(key)) await setSecret(key, JSON.stringify(draft))
  else setStored(key, draft)
}

export async function removeLocalDraft(form: DraftForm, role: DraftRole = 'default'): Promise<void> {
  await remove(draftKey(form, role))
}

async function remove(key: DraftKey): Promise<void> {
  unkept.delete(key)
  removeStored(key)
  if (isSecret(key)) await removeSecret(key).catch(() => {})
}

/** For a user who signs out. A session that has merely expired leaves him his drafts. */
export async function forgetLocalDrafts(): Promise<void> {
  const keys = FORMS.flatMap((form) => ROLES.map((role) => draftKey(form, role)))
  await secureOldDrafts()
  await Promise.all(keys.map(remove))
}

let securing: Promise<unknown> | undefined

/** Earlier versions of the app kept all drafts in plain storage. */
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
