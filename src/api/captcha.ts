import { get, post } from '@/core/request/request'
import { withNumbers } from './numbers'
import { unnested } from './unnested'

/**
 * A picture with a gap, and the piece that fits into it. Both are in base64; all lengths are in the picture's own
 * pixels.
 */
export interface CaptchaPuzzle {
  /** false: the back end has switched captchas off. */
  captchaEnabled?: boolean | null
  uuid?: string | null
  bg?: string | null
  piece?: string | null
  width?: number | null
  height?: number | null
  pieceWidth?: number | null
  pieceHeight?: number | null
  /** The distance of the piece from the top of the picture. */
  pieceY?: number | null
}

const NUMBERS = { width: true, height: true, pieceWidth: true, pieceHeight: true, pieceY: true }

export function fetchCaptcha(): Promise<CaptchaPuzzle | null> {
  return withNumbers(unnested<CaptchaPuzzle>(get('app/auth/code')), NUMBERS)
}

/**
 * `x` is where the user has put the piece: its distance from the left, in pixels. If that is wrong, the answer has no
 * `captchaToken`. Each token is valid for one request.
 */
export function verifyCaptcha(uuid: string, x: number): Promise<{ captchaToken?: string | null } | null> {
  return unnested<{ captchaToken?: string | null }>(post('app/auth/captcha/verify', { uuid, x }, { errand: null }))
}
