import type { FaceVerificationReturn } from '@/app-events'
import { emit } from '@/platform/events'
import { setStored } from '@/platform/storage'

/** The page that waits for a face verification takes its result from the event, or later from storage. */
export function takeFaceResult(handedBack: object | string): void {
  const { partnerUserId, verifyResult, extra, ...answer } = parsed<FaceVerificationReturn>(handedBack) ?? {}
  const res = parsed<FaceVerificationReturn['res']>(answer.res)
  if (!res || !partnerUserId) return
  const result = { partnerUserId, verifyResult, extra, res }
  setStored('tpyFaceCallback', result)
  emit('tpy-face-callback', result)
}

/** Other apps hand over records or their JSON text. */
function parsed<T>(value: unknown): Partial<T> | undefined {
  if (typeof value !== 'string') return value as Partial<T>
  try {
    return JSON.parse(value)
  } catch {
    return undefined
  }
}
