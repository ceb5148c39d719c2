import { onScopeDispose, watch } from 'vue'
import type { TillpayRole } from '@/api/tillpay'
import { getStored } from '@/platform/storage'
import { loadLocalDraft, removeLocalDraft, saveLocalDraft } from '@/store/tillpay-drafts'

/** What the user registers as. The back end's answers know better, once there are any. */
export function selectedRole(): TillpayRole {
  return getStored('tpySelectedRole') || 'FARMER'
}

/**
 * What was typed into a step of the registration is there again after the app was closed. Numbers of identity and bank
 * cards lie in the phone's key store, so the form names them as its `secrets`:
 *
 *     const draft = useStepDraft('bank', () => form)
 *     Object.assign(form, await draft.restore(role)) // from then on every change is kept
 *     await draft.forget()                           // sent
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
    void removeLocalDraft(name) // an earlier version kept it without its role
    stop = watch(content, keep, { deep: true })
    return draft
  }

  function keep(typed: Content) {
    const isEmpty = Object.values(typed).every((value) => !value || (Array.isArray(value) && !value.length))
    void (isEmpty ? removeLocalDraft(name, role) : saveLocalDraft(name, typed, role))
  }

  async function forget(): Promise<void> {
    stop()
    await removeLocalDraft(name, role)
  }

  return { restore, forget }
}
