import { readonly, ref } from 'vue'
import { fetchQualityCapabilities } from '@/api/auth'
import { isLoggedIn, markSession } from '@/core/session/session'
import { on } from '@/platform/events'

/** What everybody may do who has a reason to: it opens no archives. */
const QUALITY_VIEW_ONLY_CAPABILITIES = ['trace', 'bookingMy']

const hasCapability = ref(true)
let load = Promise.resolve()
let isSameSession = () => false

on('fyw:auth:change', () => {
  hasCapability.value = true
  isSameSession = () => false // the former one holds the token
})

/** False only when the user's rights are known and none of them is of quality staff. */
export const hasQualityCapability = readonly(hasCapability)

/** Asks once for each session; never rejects. */
export function refreshQualityCapability(): Promise<void> {
  if (isSameSession()) return load
  isSameSession = markSession()
  hasCapability.value = true
  load = isLoggedIn() ? loadCapabilities() : Promise.resolve()
  return load
}

async function loadCapabilities() {
  const isForSession = isSameSession
  const capabilities = await fetchQualityCapabilities().catch(() => null)
  if (!isForSession() || !Array.isArray(capabilities)) return
  hasCapability.value = capabilities.some((capability) => !QUALITY_VIEW_ONLY_CAPABILITIES.includes(capability))
}
