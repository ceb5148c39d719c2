import { reactive, readonly } from 'vue'
import { createCachedFetch } from '@/core/request/cached-fetch'
import { get } from '@/core/request/request'

export interface SmsPolicy {
  codeLength: number
  resendIntervalSeconds: number
  expireSeconds: number
}

const policy = reactive<SmsPolicy>({ codeLength: 6, resendIntervalSeconds: 60, expireSeconds: 600 })

/** The back end's rules for SMS codes. Until they have been loaded, these are the usual values. */
export const smsPolicy: Readonly<SmsPolicy> = readonly(policy)

const shared = createCachedFetch(async () => {
  const answer = await get<Partial<SmsPolicy> | null>('app/auth/sms-policy', {}, { showError: false })
  for (const key of Object.keys(policy) as (keyof SmsPolicy)[]) {
    const value = answer?.[key]
    if (typeof value === 'number' && value > 0) policy[key] = value
  }
})

/** Loads the rules once for the whole app. After a failure, the next call tries again. Never rejects. */
export function loadSmsPolicy(): Promise<void> {
  return shared.load().catch(() => {})
}
