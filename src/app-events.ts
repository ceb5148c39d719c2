import type { RoutePath } from '@/routes'

type Id = string | number

/** Everything that is told app-wide, with what comes along. Types only, so that any folder may import it. */
export interface AppEvents {
  /** A sign-in, a change of rights, or the end of a session. */
  'fyw:auth:change': { isLogin: boolean }
  /** The back end no longer knows the session. */
  'fyw:auth:expired': undefined
  /** The mine tab is on screen again: its widgets count anew. */
  'fyw:mine:show': undefined
  /** This page will probably be opened next. */
  'fyw:page:likely': RoutePath
  /** In the draft box; the form that holds it may stand below. */
  'draft:deleted': Id
  'tpy-face-callback': FaceVerificationReturn
  /** A page that was opened from a form has something for it: utils/handed-back. */
  'form:handed-back': undefined
}

/** The result that another app handed back after a face verification. */
export interface FaceVerificationReturn {
  partnerUserId: string
  verifyResult?: unknown
  extra?: unknown
  res: object
}
