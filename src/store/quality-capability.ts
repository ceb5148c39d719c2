import { readonly, ref } from 'vue'
import { fetchQualityCapabilities } from '@/api/quality'
import { readStoredToken } from '@/core/session'

/** What everybody may do who has a reason to: it opens no archives. */
const QUALITY_VIEW_ONLY_CAPABILITIES = ['trace', 'bookingMy']

const hasCapability = ref(true)
let load = Promise.resolve()
let loadedFor = ''

/** False only when the user's rights are known and none of them is of quality staff. */
export const hasQualityCapability = readonly(hasCapability)

/** Asks once for each session; never rejects. */
export function refreshQualityCapability(): Promise<void> {
  const token = readStoredToken()
  if (token === loadedFor) return load
  loadedFor = token
  hasCapability.value = true
  load = token ? loadCapabilities() : Promise.resolve()
  return load
}

async function loadCapabilities() {
  const token = loadedFor
  const capabilities = await fetchQualityCapabilities().catch(() => null)
  if (token !== loadedFor || !Array.isArray(capabilities)) return
  hasCapability.value = capabilities.some((capability) => !QUALITY_VIEW_ONLY_CAPABILITIES.includes(capability))
}
