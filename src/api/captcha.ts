import { get, post } from '@/core/request/request'
import { unnested } from './unnested'
import { withNumbers } from './numbers'

/** A picture with a gap, and the piece that fits it; both in base64, lengths in the picture's own pixels. */
export interface CaptchaPuzzle {
  /** false: nobody has to solve one. */
  captchaEnabled?: boolean | null
  uuid?: string | null
  bg?: string | null
  piece?: string | null
  width?: number | null
  height?: number | null
  pieceWidth?: number | null
  pieceHeight?: number | null
  /** Where the piece lies on the picture, from the top. */
  pieceY?: number | null
}

const NUMBERS = { width: true, height: true, pieceWidth: true, pieceHeight: true, pieceY: true }

export function fetchCaptcha(): Promise<CaptchaPuzzle | null> {
  return withNumbers(unnested<CaptchaPuzzle>(get('app/auth/code')), NUMBERS)
}

/** The token is good for one request; a wrong place gets none. */
export function verifyCaptcha(uuid: string, x: number): Promise<{ captchaToken?: string | null } | null> {
  return unnested<{ captchaToken?: string | null }>(post('app/auth/captcha/verify', { uuid, x }, { errand: null }))
}
