import type { RoutePath } from '@/routes'

/** All events of the app, with the data that their listeners receive. */
export interface AppEvents {
  /** A sign-in, a change of rights, or the end of a session. */
  'fyw:auth:change': { isLogin: boolean }
  /** The back end no longer knows the session. */
  'fyw:auth:expired': undefined
  /** The "mine" tab is on screen again: its widgets refresh their counts. */
  'fyw:mine:show': undefined
  /** The user will probably open this page next, so its code is loaded in advance. */
  'fyw:page:likely': RoutePath
  'tpy-face-callback': FaceVerificationReturn
  /** A page that was opened from a form returns a result to it: utils/page-result. */
  'form:handed-back': undefined
}

/** What another app returns after a face verification. */
export interface FaceVerificationReturn {
  partnerUserId: string
  verifyResult?: unknown
  extra?: unknown
  res: object
}
