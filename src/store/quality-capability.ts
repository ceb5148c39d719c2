import { readonly, ref } from 'vue'
import { fetchQualityCapabilities } from '@/api/auth'
import { isLoggedIn, markSession } from '@/core/session/current-user'
import { on } from '@/platform/events'

/** Capabilities that users outside the quality staff have too. */
const QUALITY_VIEW_ONLY_CAPABILITIES = ['trace', 'bookingMy']

const hasCapability = ref(true)
let load = Promise.resolve()
let isSameSession = () => false

on('fyw:auth:change', () => {
  hasCapability.value = true
  isSameSession = () => false // so that the next refresh fetches the capabilities again
})

/** Whether the user belongs to the quality staff. True until their capabilities are known. */
export const hasQualityCapability = readonly(hasCapability)

/** Fetches the user's capabilities once per session. Never rejects. */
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
