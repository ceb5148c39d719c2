import type { FaceVerificationReturn } from '@/app-events'
import { emit } from '@/platform/events'
import { setStored } from '@/platform/storage'

/**
 * Emits the result of a face verification for the page that waits for it. It is also stored, in case that page opens
 * later.
 */
export function handleFaceResult(returned: object | string): void {
  const { partnerUserId, verifyResult, extra, ...answer } = parsed<FaceVerificationReturn>(returned) ?? {}
  const res = parsed<FaceVerificationReturn['res']>(answer.res)
  if (!res || !partnerUserId) return
  const result = { partnerUserId, verifyResult, extra, res }
  setStored('tpyFaceCallback', result)
  emit('tpy-face-callback', result)
}

/** Some apps return an object, others its JSON text. */
function parsed<T>(value: unknown): Partial<T> | undefined {
  if (typeof value !== 'string') return value as Partial<T>
  try {
    return JSON.parse(value)
  } catch {
    return undefined
  }
}
