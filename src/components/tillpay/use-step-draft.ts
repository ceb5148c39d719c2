import { onScopeDispose, watch } from 'vue'
import type { TillpayRole } from '@/api/tillpay'
import { getStored } from '@/platform/storage'
import { loadLocalDraft, removeLocalDraft, saveLocalDraft } from '@/store/tillpay-drafts'

/** The role in which the user registers. Once the back end sends a role, use that one instead. */
export function selectedRole(): TillpayRole {
  return getStored('tpySelectedRole') || 'FARMER'
}

/**
 * Stores what the user types into a step of the registration, and restores it after the app was closed. The numbers of
 * identity and bank cards go into the phone's key store. List these fields as `secrets` of the form, which keeps them
 * out of the form's own draft:
 *
 *     const draft = useStepDraft('bank', () => form)
 *     Object.assign(form, await draft.restore(role)) // stores every change from now on
 *     await draft.forget()                           // after the form was sent
 */
export function useStepDraft<Content extends object>(
  name: 'register' | 'bank' | 'qualification',
  content: () => Content,
) {
  let stop = () => {}
  let role: TillpayRole = 'FARMER'
  onScopeDispose(() => stop())

  async function restore(ofRole: TillpayRole): Promise<Partial<Content> | null> {
    stop()
    role = ofRole
    const draft = (await loadLocalDraft<Partial<Content>>(name, role)) ?? (await loadLocalDraft<Partial<Content>>(name))
    void removeLocalDraft(name) // earlier versions stored it without the role
    stop = watch(content, store, { deep: true })
    return draft
  }

  function store(typed: Content) {
    const isEmpty = Object.values(typed).every((value) => !value || (Array.isArray(value) && !value.length))
    void (isEmpty ? removeLocalDraft(name, role) : saveLocalDraft(name, typed, role))
  }

  async function forget(): Promise<void> {
    stop()
    await removeLocalDraft(name, role)
  }

  return { restore, forget }
}
