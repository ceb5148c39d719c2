/*
 * Asks the phone for its position and the back end for the address there. `findAddress` does not
 * throw for a failed request: each failure becomes a message that the form can show.
 */
import { reverseGeocodeLocation } from '@/api/tillpay-broker-orders'
import { refusalText } from '@/core/request/request'
import type { PlatformFailure } from '@/platform/failure'
import { currentPosition } from '@/platform/geolocation'

const BY_HAND = '手动输入交易地点'

/** Finds the address where the phone is. If there is none, `error` is the message for the user. */
export async function findAddress(): Promise<{ address: string } | { error: string }> {
  try {
    const position = await currentPosition()
    // The sum is finite only if both numbers are usable: NaN + 115 is NaN.
    if (!Number.isFinite(position.latitude + position.longitude)) return { error: `定位结果无效，请${BY_HAND}` }
    const address = (await reverseGeocodeLocation(position))?.address?.trim()
    return address ? { address } : { error: `未解析到具体地址，请${BY_HAND}` }
  } catch (error) {
    return { error: errorText(error as Partial<PlatformFailure>) }
  }
}

function errorText({ errMsg, ...refusal }: Partial<PlatformFailure>): string {
  // A failure without `errMsg` is a refusal by the back end, whose own message takes precedence.
  if (errMsg === undefined) return refusalText(refusal, `地址解析失败，请${BY_HAND}`)
  return /auth|deny|permission/i.test(errMsg)
    ? `请在浏览器中允许位置权限，或${BY_HAND}`
    : `无法获取定位，请开启定位或${BY_HAND}`
}
