import { fetchTillpayStatus } from '@/api/tillpay'
import { type LoadedRecord, useRecord } from '@/core/data/use-record'
import { markTopPage } from '@/core/page/top-page'
import { isRegistered } from '@/domain/tillpay'
import { removeLocalDraft } from '@/store/tillpay-drafts'
import { redirectPage } from '@/utils/router'

/**
 * Loads the phone number for the registration, which is that of the user's account. Redirects users who have already
 * registered.
 */
export function useNewcomer(): LoadedRecord<{ phone: string }> {
  const isHere = markTopPage()
  const newcomer = useRecord(async () => {
    const status = await fetchTillpayStatus()
    if (isRegistered(status)) {
      await forgetIdentity()
      if (isHere()) await redirectPage('/pages-tillpay/entry/index')
    }
    return { phone: status?.phone || status?.phoneMasked || '' }
  })
  void newcomer.load()
  return newcomer
}

/** Removes the stored identity data, for all roles. Earlier versions stored it without a role. */
export async function forgetIdentity(): Promise<void> {
  await Promise.all((['default', 'FARMER', 'BROKER'] as const).map((role) => removeLocalDraft('register', role)))
}
