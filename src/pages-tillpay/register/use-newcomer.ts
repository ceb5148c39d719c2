import { fetchTillpayStatus } from '@/api/tillpay'
import { type LoadedRecord, useRecord } from '@/core/data/use-record'
import { whileOnTop } from '@/core/page/top-page'
import { isRegistered } from '@/domain/tillpay'
import { removeLocalDraft } from '@/store/tillpay-drafts'
import { redirectPage } from '@/utils/router'

/** The phone number of somebody who registers; it is that of his account. Whoever has registered already is led on. */
export function useNewcomer(): LoadedRecord<{ phone: string }> {
  const isHere = whileOnTop()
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

/** In whichever role it was typed; an earlier version kept it without one. */
export async function forgetIdentity(): Promise<void> {
  await Promise.all((['default', 'FARMER', 'BROKER'] as const).map((role) => removeLocalDraft('register', role)))
}
