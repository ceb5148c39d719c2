import type { FaceContext, FaceResult } from '@/api/tillpay'
import type { FaceVerificationReturn } from '@/app-events'
import { getStored } from '@/platform/storage'

/**
 * The stored result of a face verification, which the back end has yet to confirm. null if there is none for this user.
 */
export function resultOf({ partnerUserId }: FaceContext): FaceResult | null {
  const result = getStored('tpyFaceCallback')
  return result && String(result.partnerUserId) === String(partnerUserId) ? result.res : null
}

/** A made-up result of a face verification, for test systems that accept it. */
export function mockResult({ partnerUserId }: FaceContext): FaceVerificationReturn {
  const now = Date.now()
  const res: FaceResult = {
    code: '0000',
    msg: '本地模拟认证通过',
    verifyResult: 'true',
    sim: '1',
    errMsg: '',
    isVerifyIntention: '1',
    requestId: `MOCK_FACE_${now}`,
    randomStr: `MOCK_RANDOM_${now}`,
    sign: 'MOCK_SIGN',
  }
  return { partnerUserId, res }
}
